import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getManageQueryClueInfo, type MonthClue } from '#api/month';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { type FilterResult, leadFilterOf } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { monthFilter } from '../monthFilter';
import { whoseClues } from '../whose';
import { progressOf, tagsOf } from './clueLabels';

/** The leads of this month. They can only be viewed. */
@Component({
  selector: 'mp_clue',
  templateUrl: './mpClue.html',
  styleUrls: ['../list.scss', './mpClue.scss'],
  imports: [CustomerRow, IonContent, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar],
})
export class MpCluePage {
  private readonly stack = inject(PageStack);
  protected readonly filter = monthFilter({
    dateName: '日期', consultant: true, consultantLabel: '线索认领人', carModel: true, platformList: true, clueStatus: true,
  }, () => this.data.reload());
  protected readonly data = pagedList<MonthClue, FilterResult | undefined>(
    (offset, contentQry, filter) => getManageQueryClueInfo({ ...queryOf(filter), contentQry, offset }, !!contentQry && !offset),
    { step: 10, ends: 'empty', filter: this.filter.chosen },
  );
  protected readonly search = wireSearch(this.data);
  protected readonly tagsOf = tagsOf;
  protected readonly progressOf = progressOf;

  constructor() {
    this.data.reload();
  }

  protected toDetails({ id, tel }: MonthClue): void {
    void this.stack.push('ClueWashPage', { id, detail: true, tel });
  }
}

function queryOf(filter: Partial<FilterResult> = {}) {
  const { screenData } = filter;
  return {
    ...leadFilterOf(filter),
    platForm: String(screenData?.platformArr ?? ''),
    consultant: whoseClues(screenData?.consultantArr),
    clueStatusStr: String(screenData?.clueStatusCheckArr ?? ''),
  };
}
