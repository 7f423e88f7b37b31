import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { MessageRecord } from '#api/messages';
import { Academy } from '#components/academy';
import { ListBody } from '#components/listBody';
import { SalesToolbar } from '#components/salesToolbar';
import { MessageType } from '#services/codes';
import { openPage } from '#services/navigation/openPage';
import { storedStore, storedUserInfo, storedUnionId } from '#services/session/sessionStore';
import { MessageCard } from '../messageCard';
import { isPhotoOrder, noticeCard } from '../messageCards';
import { messageRecords } from '../messageRecords';
import { workOrderAddress } from './workOrderAddress';

/** Notices about work orders, which open as outside pages, and about how the maker rates the user's work. */
@Component({
  selector: 'page-business-notice',
  template: `
    <ion-header><sales-toolbar title="业务通知" backButton="true" rightIcon="assets/sales-icon/three-point.png" rightName="菜单" /></ion-header>
    <ion-content>
      <list-body [list]="messages.list" empty="暂无通知~">
        @for (row of messages.rows(); track $index) {
          <message-card [card]="row.card" [time]="row.time" (open)="open(row.record)" />
        }
      </list-body>
    </ion-content>
  `,
  imports: [IonContent, IonHeader, ListBody, MessageCard, SalesToolbar],
})
export class BusinessNoticePage {
  protected readonly messages = messageRecords(MessageType.business, noticeCard);

  private readonly academy = inject(Academy);
  private readonly userName = storedUserInfo()?.name;
  private readonly dealerCode = storedStore()?.code;
  private readonly dealerName = storedStore()?.name;
  private readonly unionId = storedUnionId();

  protected open(record: MessageRecord): void {
    if (Number(record.messageFormat) === 1) {
      this.openH5(record);
    } else {
      void this.academy.toRanking();
    }
  }

  private openH5(record: MessageRecord): void {
    const { userName, dealerCode, dealerName, unionId } = this;
    const url = record.options?.url;
    if (url && isPhotoOrder(record)) {
      openPage(workOrderAddress(url, { userName, dealerCode, unionId, app: 'vrqd' }), { bridge: 'camera' });
    } else if (url) {
      openPage(workOrderAddress(url, { userName, roleName: '经销商', dealerCode, dealerName }));
    }
  }
}
