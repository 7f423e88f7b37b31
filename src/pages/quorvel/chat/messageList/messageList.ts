import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { ChatRow } from '../chatRow';

/** A sample of a message list. */
@Component({
  selector: 'page-message-list',
  template: `
    <ion-header><sales-toolbar title="消息" backButton="true" /></ion-header>
    <ion-content>
      @for (row of messageList; track row.name) {
        <chat-row picture="assets/sales-icon/avatar.png" [name]="row.name" [text]="row.message" [note]="row.time" [new]="row.newFlag" />
      }
    </ion-content>
  `,
  imports: [ChatRow, IonContent, IonHeader, SalesToolbar],
})
export class MessageListPage {
  protected readonly messageList = [
    { name: '客户反馈', message: '您的客户陈禾完成了对您的评价', time: '9:12', newFlag: true },
    { name: '销售业绩', message: '本月销售业绩单已发放', time: '星期三', newFlag: false },
  ];
}
