import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { decisionCount } from '#api/client';
import { type ClueRecord, getCluesToWash, getCompletedClues, getOverdueClues, getPendingClues } from '#api/leads';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList, readPage } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { clueTypeLabel } from '#services/codeDictionaries';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { distributionOf, isValid } from './clue';

/** The leads that a consultant washes, and those that are done. */
@Component({
  selector: 'page-clues-into',
  templateUrl: './cluesInto.html',
  styleUrl: './cluesInto.scss',
  imports: [CustomerRow, IonContent, IonHeader, ListBody, ListTabs, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class CluesIntoPage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '线索转化');
  protected readonly rightText = this.view.salesManagerFlg ? '' : '自建';
  protected readonly cleanClueList = this.listOf(getCluesToWash);
  protected readonly completeClueList = this.listOf(getCompletedClues);
  protected readonly lists = tabbedLists([
    { label: '待清洗', list: this.cleanClueList },
    { label: '待定', list: this.listOf(getPendingClues) },
    { label: '逾期', list: this.listOf(getOverdueClues) },
    { label: '完成', list: this.completeClueList, fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);
  protected readonly clueTypeLabel = clueTypeLabel;
  protected readonly isValid = isValid;
  protected readonly distributionOf = distributionOf;

  private readonly stack = inject(PageStack);

  private loadedAt = decisionCount();

  constructor() {
    this.lists.reloadAll();
  }

  /** Reloads if the user has washed a lead meanwhile, since that lead is now in another tab. */
  ionViewWillEnter(): void {
    this.search.enter();
    if (this.loadedAt !== decisionCount()) {
      this.loadedAt = decisionCount();
      this.lists.reload();
    }
  }

  protected wach({ id, tel }: ClueRecord, activation = false): void {
    void this.stack.push('ClueWashPage', { id, tel, activation });
  }

  protected toDetail({ id, tel }: ClueRecord): void {
    void this.stack.push('ClueWashPage', { id, detail: true, tel });
  }

  protected toCreateClue(): void {
    void this.stack.push('CreateCluePage');
  }

  private listOf(request: typeof getCluesToWash) {
    const { unionId } = this.view;
    return pagedList<ClueRecord>(
      (offset, contentQry) => request(offset, 10, contentQry, unionId), { step: 10, read: readPage<ClueRecord> },
    );
  }
}
