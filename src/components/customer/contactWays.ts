import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { PotentialCustomerDetail } from '#api/potential';
import { clueSourceLabel } from '#services/codeDictionaries';
import { contact, type Person } from '#services/contact/contact';

/** A customer's record as the call card shows it. */
export const personOf = (customer: Partial<PotentialCustomerDetail> = {}): Person => ({
  customerName: customer.CUSTOMER_NAME,
  mobilePhone: customer.MOBILE_PHONE,
  age: customer.age,
  gender: customer.GENDER,
  consultantName: customer.CONSULTANT_NAME,
  source: clueSourceLabel(customer.CUSTOMER_FROM),
  createdTime: String(customer.PLAN_ACTION_DATE ?? ''),
  intentLevel: customer.INTENT_LEVEL_NAME,
  modelName: customer.MODEL_NAME,
});

/** The ways to reach a customer: enterprise chat, or one in the customers' own app, text message and phone. */
@Component({
  selector: 'contact-ways',
  template: `
    @if (appChat()) {
      <button type="button" aria-label="聊天" (click)="chat.emit()">
        <img [src]="chatId() ? 'assets/sales-icon/icon-chat.png' : 'assets/sales-icon/icon-chat1.png'" alt="" />
      </button>
    } @else {
      <button type="button" aria-label="企业微信" (click)="contact.workChat(tel())">
        <img [src]="chatId() ? 'assets/sales-icon/wechat.png' : 'assets/sales-icon/wechat2.png'" alt="" />
      </button>
    }
    <button type="button" aria-label="短信" (click)="contact.sms(tel())"><img src="assets/sales-icon/email.png" alt="" /></button>
    <button type="button" aria-label="电话" (click)="contact.call(person(), tel())"><img src="assets/sales-icon/phone.png" alt="" /></button>
  `,
  styles: `
    :host { display: flex; margin-left: auto; }
    button { width: var(--touch); height: var(--touch); }
    img { display: block; width: 2.72rem; height: 2.72rem; margin: auto; }
  `,
})
export class ContactWays {
  readonly person = input.required<Person>();
  /** The customer's chat account, if it is known. */
  readonly chatId = input<string | null>();
  /** What is called, where the call card has a number of its own. */
  readonly number = input<string>();
  readonly appChat = input(false, { transform: booleanAttribute });
  readonly chat = output();

  protected readonly tel = computed(() => this.number() ?? this.person().mobilePhone);
  protected readonly contact = contact;
}
