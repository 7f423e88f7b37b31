import type { ActualSalesRecord } from '#api/audits';
import { pickOne } from '#services/dialogs/pickers';
import { orderDictionaries } from '#services/orderDictionaries';
import { isComplete, isUnit, type Sale } from '../order/actualSalesInfo/sale';
import { SaleForm } from '../order/actualSalesInfo/saleForm';
import { hasIdCard, isChecked, readRecord } from './record';

/** The form for a sale that already exists. */
export class RecordForm extends SaleForm {
  private loaded: Sale = {};
  /** The buyer's identity has been checked. */
  private readonly checked: boolean;

  constructor(checked: boolean) {
    super();
    this.checked = checked;
  }

  open(record: ActualSalesRecord): void {
    const { sale, labels } = readRecord(record);
    this.loaded = sale;
    this.labels.set(labels);
    this.set(sale);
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
