import { computed } from '@angular/core';
import { pickOne } from '#services/dialogs/pickers';
import { orderDictionaries } from '#services/orderDictionaries';
import { isComplete, isUnit, type Sale } from '../order/actualSalesInfo/sale';
import { SaleForm } from '../order/actualSalesInfo/saleForm';
import { hasIdCard, isChecked, type LabelledSale } from './record';

/** The form for a sale that already exists. */
export class RecordForm extends SaleForm {
  readonly record = computed<LabelledSale>(() => ({ sale: this.sale(), labels: this.labels() }));
  private loaded: Sale = {};
  /** The buyer's identity has been checked. */
  private readonly checked: boolean;

  constructor(checked: boolean) {
    super();
    this.checked = checked;
  }

  open({ sale, labels }: LabelledSale): void {
    this.labels.set(labels);
    this.sale.set(sale);
    this.verify();
  }

  /** What the sale holds now counts as checked, unlike what is typed later. */
  keep(): void {
    this.loaded = this.sale();
  }

  /** The birthday is required unless the buyer is a company, even if its row is hidden because of a business licence. */
  override verify(): void {
    this.complete.set(isComplete(this.sale(), !isUnit(this.sale())));
  }

  readonly locked = (field: keyof Sale) => this.checked && isChecked(field, this.loaded, this.sale());

  async pickCertificate(): Promise<void> {
    const { checked } = this;
    const types = orderDictionaries.certificateTypeList.filter(({ id: ctCode }) => !checked || !hasIdCard({ ctCode }));
    const chosen = await pickOne(types, ({ value }) => value, types.find(({ id }) => id === String(this.sale().ctCode)));
    if (chosen) {
      this.set({ ctCode: chosen.id });
    }
  }
}
