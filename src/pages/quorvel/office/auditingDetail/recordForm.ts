import { computed } from '@angular/core';
import { orderDictionaries } from '#services/codeDictionaries';
import { pickOption } from '#services/dialogs/pickers';
import { isComplete, isUnit, type Sale } from '../order/actualSalesInfo/sale';
import { SaleForm } from '../order/actualSalesInfo/saleForm';
import { hasIdCard, isChecked } from './record';

/** The form for a sale that already exists. */
export class RecordForm extends SaleForm {
  override readonly exists = true;
  /** The birthday is required unless the buyer is a company, even if its row is hidden because of a business licence. */
  override readonly complete = computed(() => isComplete(this.sale(), !isUnit(this.sale())));
  override readonly locked = (field: keyof Sale) => this.checked && isChecked(field, this.loaded, this.sale());

  private loaded: Sale = {};
  /** The buyer's identity has been checked. */
  private readonly checked: boolean;

  constructor(checked: boolean) {
    super();
    this.checked = checked;
  }

  /** What the sale holds now counts as checked, unlike what is typed later. */
  keep(): void {
    this.loaded = this.sale();
  }

  async pickCertificate(): Promise<void> {
    const types = orderDictionaries.certificateTypeList.filter(({ id: ctCode }) => !this.checked || !hasIdCard({ ctCode }));
    const type = await pickOption(types, this.sale().ctCode);
    if (type) {
      this.set({ ctCode: type.id });
    }
  }
}
