import { Component, input, output } from '@angular/core';
import type { WorkOrder } from '#api/workOrders';
import { CustomerRow } from '#components/customer/customerRow';

/** A work order in a list. A tap below the customer's name opens it; the page adds its buttons. */
@Component({
  selector: 'work-order-row',
  template: `
    @let order = row();
    <customer-row [name]="order.contacts_name || order.contacts" [phone]="order.contacts_tel" [gender]="order.gender" still>
      <section>
        <aside><ng-content /></aside>
        <button type="button" [attr.aria-label]="order.code ? null : '查看工单'" (click)="open.emit()">{{ order.code }}</button>
        <p>{{ order.title }}</p>
        @if (order.workTypes) {
          <p><em>{{ order.workTypes }}</em></p>
        }
        <footer>创建时间：{{ order.create_time }}</footer>
      </section>
    </customer-row>
  `,
  styles: `
    :host { display: block; }
    section { position: relative; }
    button { min-height: 1.6rem; overflow-wrap: anywhere; text-align: start; }
    button::after { position: absolute; inset: 0; content: ''; }
    aside { z-index: 1; display: grid; gap: var(--gap-small); }
    aside:empty { display: none; }
    p { overflow-wrap: anywhere; }
    em { padding: 0 var(--gap-small); border-radius: var(--radius-small); background: var(--ground); color: var(--text-soft); font-style: normal; }
  `,
  imports: [CustomerRow],
})
export class WorkOrderRow {
  readonly row = input.required<WorkOrder>();
  readonly open = output();
}
