import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getReceptions, type ReceptionRecord } from '#api/reception';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { ReceptionRow } from '#components/reception/receptionRow';
import { isInvalid, isOpen, resultLabel, visitLines } from '#components/reception/visits';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams } from '#services/navigation/pageStack';

/** The latest ten visits that match the search. */
@Component({
  selector: 'page-history-passenger',
  templateUrl: './historyPassenger.html',
  imports: [IonContent, IonHeader, ListBody, PullRefresh, ReceptionRow, SalesSearch, SalesToolbar],
})
export class HistoryPassengerPage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '历史客流');
  protected readonly visits = pagedList<ReceptionRecord>(
    (pageNo, keyword) => getReceptions({ keyword, unionId: this.view.unionId, pageNo, pageSize: 10, listType: 3, queryCount: false }),
    { ends: 'first', read: data => ({ rows: (data as { list?: ReceptionRecord[] } | null)?.list ?? [] }) },
  );
  protected readonly search = wireSearch(this.visits);
  protected readonly visitLines = visitLines;
  protected readonly resultLabel = resultLabel;

  constructor() {
    this.visits.reload();
  }

  protected waits(visit: ReceptionRecord): boolean {
    return isOpen(visit) && !isInvalid(visit);
  }
}
