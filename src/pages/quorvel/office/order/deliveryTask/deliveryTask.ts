import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import {
  cancelDeliveryMissionAfterReceive, type DeliveryMission, getDeliveryMissionList, receiveDeliveryMission, updateDeliveryMissionTime,
} from '#api/delivery';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { ask, askText } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { storedUnionId } from '#services/session/sessionStore';

/** The cars that the user has to deliver. */
@Component({
  selector: 'page-delivery-task',
  templateUrl: './deliveryTask.html',
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class DeliveryTaskPage {
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly unionId = storedUnionId();

  private readonly toAccept = { id: '3', label: '待确认', list: this.listOf('3') };
  private readonly toDeliver = { id: '0', label: '待交车', list: this.listOf('0') };
  protected readonly lists = tabbedLists([
    this.toAccept,
    this.toDeliver,
    { id: '1', label: '已交车', list: this.listOf('1') },
    { id: '2', label: '已取消', list: this.listOf('2'), uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  /** A page that was opened from here may have changed the state of any task. */
  ionViewWillEnter(): void {
    this.search.enter();
    this.lists.reload();
  }

  protected toDetails(item: DeliveryMission): void {
    void this.stack.push('OrderDetailsPage', { item, tab: this.lists.shown().id, deliveryTask: true });
  }

  protected toBillsDetail(item: DeliveryMission): void {
    void this.stack.push('DeliveryConfirmationPage', { item });
  }

  protected readonly toConfirm = oneAtATime(async ({ consignorCode, consignorId, consignorName, id, vin }: DeliveryMission) => {
    if (await ask('是否确认接受此交车任务？', { no: '否', yes: '是' })) {
      const body = { consignorCode, consignorId, consignorName, reason: '', id, vin };
      await this.send(receiveDeliveryMission(body), this.toDeliver, this.toAccept);
    }
  });

  protected readonly changeUpdateTime = oneAtATime(async ({ consignorCode, id, consignorTime: value }: DeliveryMission) => {
    const consignorTime = await pickDate({ value, min: todayString(), max: lastDayOfNextYear() });
    if (consignorTime) {
      await this.send(updateDeliveryMissionTime({ consignorCode, id, consignorTime }), this.lists.shown());
    }
  });

  protected readonly toCancel = oneAtATime(async ({ consignorCode, id, vin }: DeliveryMission) => {
    const reason = await askText('', { title: '取消原因', placeholder: '请输入取消原因', missing: '请输入原因！' });
    if (reason) {
      await this.send(cancelDeliveryMissionAfterReceive({ consignorCode, reason, id, vin }), this.lists.shown());
    }
  });

  /** The answer's `data` is a text for the user. */
  private async send(request: Promise<ApiResponse<string>>, ...changed: Pick<typeof this.toAccept, 'list'>[]): Promise<void> {
    const answer = await this.submit.send(request, { reload: () => changed.forEach(({ list }) => list.reload()) });
    if (answer) {
      toast.success(answer.data);
    }
  }

  private listOf(consignorCode: string) {
    return pagedList<DeliveryMission>(
      (page, keyword) => getDeliveryMissionList(dropEmptyFields({ consignorCode, unionId: this.unionId, page, pageSize: 20, keyword })),
    );
  }
}
