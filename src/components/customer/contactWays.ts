import { Component, input } from '@angular/core';
import { contact, type Person } from '#services/contact/contact';

/** The ways to reach a customer: enterprise chat, text message and phone. */
@Component({
  selector: 'contact-ways',
  template: `
    <button type="button" aria-label="企业微信" (click)="contact.workChat(person().mobilePhone)">
      <img [src]="chatId() ? 'assets/sales-icon/wechat.png' : 'assets/sales-icon/wechat2.png'" alt="" />
    </button>
    <button type="button" aria-label="短信" (click)="contact.sms(person().mobilePhone)"><img src="assets/sales-icon/email.png" alt="" /></button>
    <button type="button" aria-label="电话" (click)="contact.call(person())"><img src="assets/sales-icon/phone.png" alt="" /></button>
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
  protected readonly contact = contact;
}
