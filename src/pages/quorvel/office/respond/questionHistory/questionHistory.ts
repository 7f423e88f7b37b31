import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { dropEmptyFields } from '#api/records';
import { getWorkOrderSaleList, type WorkOrder } from '#api/workOrders';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { WorkOrderRow } from '../workOrderRow';

/** All work orders of the store, whatever their state. */
@Component({
  selector: 'page-question-history',
  templateUrl: './questionHistory.html',
  imports: [IonContent, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar, WorkOrderRow],
})
export class QuestionHistoryPage {
  private readonly sale_code = storedStore()?.code;
  protected readonly list = pagedList<WorkOrder>(
    (page, keyword) => getWorkOrderSaleList(dropEmptyFields({ page, size: 20, sale_code: this.sale_code, keyword })),
    { refusal: 'error' },
  );
  protected readonly search = wireSearch(this.list);

  private readonly stack = inject(PageStack);

  constructor() {
    this.list.reload();
  }

  protected toDetails({ id, isNeedReplenish }: WorkOrder): void {
    void this.stack.push('QuestionDetailsPage', { id, isNeedReplenish });
  }
}
