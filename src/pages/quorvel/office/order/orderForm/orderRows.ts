import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { Amount } from '#api/orders';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { PictureSlot } from '#components/pictureSlot';
import { RegionRow } from '#components/regionRow';
import { TextRow } from '#components/textRow';
import { options, sameCode } from '#services/codeDictionaries';
import { orderDictionaries } from '#services/orderDictionaries';
import { OrderExtras } from './orderExtras';
import type { OrderForm } from './orderForm';
import { isPaidInFull, isPaidOffline } from './rules';

/** The rows of an order's forms. */
@Component({
  selector: 'order-rows',
  templateUrl: './orderRows.html',
  styles: `
    :host { display: block; }
    fieldset { min-width: 0; margin: 0; padding: 0; border: 0; }
    section { margin-bottom: var(--gap); }
    figure { margin: 0; text-align: center; color: var(--text-soft); font-size: var(--size-small); }
    figure img { display: block; width: 9.6rem; height: 6.4rem; object-fit: contain; }
    picture-slot { margin: 0 auto; }
  `,
  imports: [ChoiceChips, FormRow, OrderExtras, PickRow, PictureSlot, RegionRow, TextRow],
})
export class OrderRows {
  readonly form = input.required<OrderForm>();
  readonly locked = input(false, { transform: booleanAttribute });
  /** Nothing invites to fill the empty rows. */
  readonly bare = input(false, { transform: booleanAttribute });

  protected readonly lists = orderDictionaries;
  protected readonly yesNo = options(['1', '是'], ['0', '否']);
  protected readonly isPaidInFull = isPaidInFull;
  protected readonly isPaidOffline = isPaidOffline;

  /** In an agreement an ID card's number comes from its picture alone. */
  protected readonly isReadOff = computed(() => !this.form().kind.takesRealRegion && sameCode(this.form().record().ctCode, '20051000'));

  protected readonly amounts = computed(() => {
    const { kind, directStore, franchiseStore, record } = this.form();
    const isOrder = kind.takesRealRegion;
    const isDirect = isOrder && directStore;
    return [
      ...(!isDirect || sameCode(record().isDownPayment, '1')
        ? [{ field: 'subscription' as const, label: '订金金额', hint: '添加', required: true, fixed: isDirect }] : []),
      { field: 'buyTotal' as const, label: '购车金额', hint: '添加', required: true, fixed: isOrder && franchiseStore },
      { field: 'mgPrice' as const, label: '厂家指导价', hint: '自动录入', required: false, fixed: false },
    ];
  });

  protected hint(text: string): string {
    return this.bare() ? '' : text;
  }

  protected setAmount(field: 'subscription' | 'buyTotal' | 'mgPrice', amount?: string): void {
    this.form().set({ [field]: amount || null });
  }

  protected textOf(amount: Amount | undefined): string {
    return String(amount ?? '');
  }
}
