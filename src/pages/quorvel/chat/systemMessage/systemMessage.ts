import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { MessageRecord } from '#api/messages';
import { ListBody } from '#components/listBody';
import { SalesToolbar } from '#components/salesToolbar';
import { MessageType } from '#services/codes';
import { PageStack, type PlainPage } from '#services/navigation/pageStack';
import { MessageCard } from '../messageCard';
import { systemCard } from '../messageCards';
import { messageRecords } from '../messageRecords';

const ABOUT_CUSTOMER = 4;
/** The pages that the other messages open, by format. */
const PAGES: Record<number, PlainPage | undefined> = { 3: 'FailAuditPage', 5: 'SalesAuditPage', 6: 'ActualSalesPage', 7: 'DeliveryTaskPage' };

/** Messages about the user's customers, sales and deliveries. */
@Component({
  selector: 'page-system-message',
  template: `
    <ion-header><sales-toolbar title="系统消息" backButton="true" rightIcon="assets/sales-icon/three-point.png" rightName="菜单" /></ion-header>
    <ion-content>
      <list-body [list]="messages.list" empty="暂无消息~">
        @for (row of messages.rows(); track $index) {
          <message-card [card]="row.card" [time]="row.time" (open)="goToPage(row.record)" />
        }
      </list-body>
    </ion-content>
  `,
  imports: [IonContent, IonHeader, ListBody, MessageCard, SalesToolbar],
})
export class SystemMessagePage {
  protected readonly messages = messageRecords(MessageType.system, systemCard);
  private readonly stack = inject(PageStack);

  protected goToPage({ messageFormat, options }: MessageRecord): void {
    const page = PAGES[messageFormat];
    const userId = options?.customerId;
    if (page) {
      void this.stack.push(page);
    } else if (Number(messageFormat) === ABOUT_CUSTOMER && userId) {
      void this.stack.push('CustomerDetails', { userId });
    }
  }
}
