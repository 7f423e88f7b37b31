import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { OrderRecord } from '#api/orders';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { PictureSlot } from '#components/pictureSlot';
import { RegionRow } from '#components/regionRow';
import { TextRow } from '#components/textRow';
import { options, orderDictionaries, sameCode } from '#services/codeDictionaries';
import { CertificateType } from '#services/codes';
import { OrderExtras } from './orderExtras';
import type { OrderForm } from './orderForm';
import { amountOf, isPaidInFull, isPaidOffline } from './rules';

/** The rows that all forms of an order have. */
@Component({
  selector: 'order-rows',
  templateUrl: './orderRows.html',
  styles: `
    :host { display: block; }
    section { margin-bottom: var(--gap); }
    figure { margin: 0; text-align: center; color: var(--text-soft); font-size: var(--size-small); }
    figure img { display: block; width: 9.6rem; height: 6.4rem; object-fit: contain; }
    figure picture-slot { width: 9.6rem; height: 6.4rem; }
  `,
  imports: [ChoiceChips, FormRow, OrderExtras, PickRow, PictureSlot, RegionRow, TextRow],
})
export class OrderRows {
  readonly form = input.required<OrderForm>();
  readonly locked = input(false, { transform: booleanAttribute });
  /** Shows no hints in empty rows. */
  readonly bare = input(false, { transform: booleanAttribute });

  protected readonly lists = orderDictionaries;
  protected readonly yesNo = options(['1', '是'], ['0', '否']);
  protected readonly amountOf = amountOf;
  protected readonly isPaidInFull = isPaidInFull;
  protected readonly isPaidOffline = isPaidOffline;
  protected readonly hasDeposit = ({ isDownPayment }: OrderRecord) => sameCode(isDownPayment, '1');

  private readonly hasIdCard = computed(() => sameCode(this.form().record().ctCode, CertificateType.idCard));
  /** In an agreement the number of an ID card can't be typed: it comes from the picture. */
  protected readonly isReadOff = computed(() => this.form().isAgreement && this.hasIdCard());
  protected readonly numberHint = computed(() => (this.form().kind === 'newOrder' && !this.hasIdCard() ? '添加' : '必填'));

  protected hint(text: string): string {
    return this.bare() ? '' : text;
  }
}
