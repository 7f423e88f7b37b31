import { booleanAttribute, Component, input } from '@angular/core';
import { type Code, sameCode } from '#services/codeDictionaries';

/** Whether the customer has signed a record. */
export const isSigned = ({ isSign }: { isSign?: Code | null }) => sameCode(isSign, '1');

/** The signature on a record, with the consultant and the date. */
@Component({
  selector: 'signature-card',
  template: `
    <b>{{ title() }}@if (required()) {<em>*</em>}</b>
    <div>
      <span>客户签名：@if (record().signPicture; as picture) {<img [src]="picture" alt="客户签名" />}</span>
      <span>销售代表：{{ record().salesName }}</span>
    </div>
    日期：{{ record().confirmTime }}
  `,
  styles: `
    :host { display: block; }
    b { font-size: var(--size-large); }
    em { color: var(--bad); font-style: normal; }
    div { display: flex; flex-wrap: wrap; gap: var(--gap-small) var(--gap); align-items: center; justify-content: space-between; }
    img { height: 4.8rem; vertical-align: middle; }
  `,
  host: { class: 'card' },
})
export class SignatureCard {
  readonly title = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly record = input.required<{ signPicture?: string; salesName?: string; confirmTime?: string }>();
}
