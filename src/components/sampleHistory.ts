import { Component } from '@angular/core';

const call = { day: '03-12', time: '10:20', contact: '电话（通话65秒）', subject: '邀约到店看车', note: '客户周末有空，届时再确认' };

/** A sample of a customer's history. */
@Component({
  selector: 'sample-history',
  template: `
    <ol>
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
  `,
  styleUrl: './sampleHistory.scss',
  host: { class: 'card' },
})
export class SampleHistory {
  protected readonly entries = [
    { day: '03-20', time: '15:40', contact: '到店接待', subject: '', note: '客户已试驾，对空间满意' },
    { day: '03-15', time: '14:05', contact: '到店接待', subject: '看车', note: '带家人一起看车，约定下次试驾' },
    ...Array.from({ length: 5 }, () => call),
  ];
}
