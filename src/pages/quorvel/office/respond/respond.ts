import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { dropEmptyFields } from '#api/records';
import { getWorkOrderTabulation, respondWorkOrder, type WorkOrder } from '#api/workOrders';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { WorkOrderRow } from './workOrderRow';

/** The store's work orders from customers: without a response, in follow-up, closed. */
@Component({
  selector: 'page-respond',
  templateUrl: './respond.html',
  imports: [IonContent, IonHeader, ListBody, ListTabs, PullRefresh, RowButton, SalesSearch, SalesToolbar, WorkOrderRow],
})
export class RespondPage {
  protected readonly waiting = listOf(1);
  protected readonly inFollowUp = listOf(2);
  protected readonly lists = tabbedLists([
    { label: '待处理', list: this.waiting },
    { label: '跟进中', list: this.inFollowUp },
    { label: '已关闭', list: listOf(3) },
  ]);
  protected readonly search = wireSearch(this.lists);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  ionViewWillEnter(): void {
    this.search.enter();
    this.lists.reload();
  }

  protected readonly toResponse = oneAtATime(async (order: WorkOrder) => {
    const responded = await this.submit.send(respondWorkOrder(order.id), { reload: () => this.lists.reload() });
    if (responded && this.stack.onTop && await ask('是否立即跟进处理？', { no: '否', yes: '是' })) {
      this.toFollow(order);
    }
  });

  protected toDetails({ id, isNeedReplenish }: WorkOrder): void {
    void this.stack.push('QuestionDetailsPage', { id, isNeedReplenish });
  }

  protected toFollow({ id, isNeedReplenish }: WorkOrder): void {
    void this.stack.push('QuestionDetailsPage', { id, canFollow: true, isNeedReplenish });
  }
}

function listOf(response_state: number) {
  const sale_code = storedStore()?.code;
  return pagedList<WorkOrder>(
    (page, keyword) => getWorkOrderTabulation(dropEmptyFields({ page, size: 20, response_state, sale_code, keyword })),
    { refusal: 'error' },
  );
}
