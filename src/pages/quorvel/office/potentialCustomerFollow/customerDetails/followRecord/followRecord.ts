import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';

const call = { day: '03-12', time: '10:20', contact: '电话（通话65秒）', subject: '邀约到店看车', note: '客户周末有空，届时再确认' };

/** A sample of a customer's history. */
@Component({
  selector: 'page-followRecord',
  template: `
    <ion-header><sales-toolbar title="跟进记录" backButton="true" /></ion-header>
    <ion-content>
      <ol class="card">
        @for (entry of entries; track $index) {
          <li class="follow-up-record-dt" [class.first]="$first" [class.active]="$first" [class.stop]="$last">
            <time>{{ entry.day }}<small>{{ entry.time }}</small></time>
            <div>
              {{ entry.contact }}
              @if (entry.subject) {
                <small>{{ entry.subject }}</small>
              }
              <p>{{ entry.note }}</p>
            </div>
          </li>
        }
      </ol>
    </ion-content>
  `,
  styleUrl: './followRecord.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class FollowRecord {
  protected readonly entries = [
    { day: '03-20', time: '15:40', contact: '到店接待', subject: '', note: '客户已试驾，对空间满意' },
    { day: '03-15', time: '14:05', contact: '到店接待', subject: '看车', note: '带家人一起看车，约定下次试驾' },
    ...Array.from({ length: 5 }, () => call),
  ];
}
