import { signal } from '@angular/core';
import { getDict } from '#api/lookups';
import type { OrderRecord } from '#api/orders';
import { type RegionNames, regionText } from '#components/regionRow';
import { type Code, labelOf } from '#services/codeDictionaries';
import { pickDate } from '#services/dialogs/pickers';
import { orderDictionaries } from '#services/orderDictionaries';
import { storedStore, storedUserInfo, storedUnionId } from '#services/session/sessionStore';
import { dictionary } from '../orderForm/dictionary';
import { isFilled } from '../orderForm/rules';
import { isComplete, type Sale, saleOf } from './sale';
import type { CodeEntry, DateEntry, RegionEntry, SaleRow, ShownRow } from './saleRows';

/** The fields of a sale that say who saves it, and where. */
export function senderOf({ latitude, longitude }: { latitude: number | null; longitude: number | null }) {
  const user = storedUnionId();
  return {
    dealerCode: storedStore()?.code ?? '', unionId: user, operatorId: user, operatorName: storedUserInfo()?.name ?? '',
    latitude: latitude ?? 0, longitude: longitude ?? 0,
  };
}

/** The record of a sale while the user edits it, and the texts of its rows. */
export class SaleForm {
  readonly sale = signal<Sale>({});
  /** Whether all required fields were filled after the last change. */
  readonly complete = signal(false);
  /** Labels of the codes that the user has chosen in this form. For codes from the order there are none. */
  readonly labels = signal<Partial<Record<keyof Sale, string>>>({});

  private readonly choose = dictionary(() => getDict('0'));

  show(order: OrderRecord): void {
    this.sale.set(saleOf(order));
    this.labels.set({ province: regionText(order), nowProvince: regionText(order) });
  }

  set(values: Sale): void {
    this.sale.update(sale => ({ ...sale, ...values }));
    this.verify();
  }

  verify(): void {
    this.complete.set(isComplete(this.sale()));
  }

  /** The text of a row without a text field. The hint isn't part of it. */
  textOf(row: SaleRow): string {
    const value = this.sale()[row.field];
    if (row.kind === 'code' || row.kind === 'region') {
      return this.labels()[row.field] ?? '';
    }
    if (row.field === 'ctCode') {
      return labelOf(orderDictionaries.certificateTypeList, this.sale().ctCode) ?? '';
    }
    return row.kind === 'date' ? String(value ?? '').slice(0, 10) : String(value ?? '');
  }

  hintOf({ field, hint = '', hintBy = field }: ShownRow): string {
    return isFilled(this.sale()[hintBy]) ? '' : hint;
  }

  enter(row: SaleRow, value: Code): void {
    const isNumber = row.kind === 'text' && row.type === 'number';
    this.set({ [row.field]: isNumber ? (value ? Number(value) : null) : value });
  }

  async pickCode({ field }: CodeEntry): Promise<void> {
    const chosen = await this.choose(field, this.labels()[field]);
    if (chosen) {
      this.labels.update(labels => ({ ...labels, [field]: chosen.codeCnDesc }));
      this.set({ [field]: chosen.codeId });
    }
  }

  async pickDay(row: DateEntry): Promise<void> {
    const date = await pickDate({ value: this.textOf(row), min: row.min(), max: row.max() });
    if (date) {
      this.set({ [row.field]: date });
    }
  }

  setRegion({ field, parts }: RegionEntry, names: RegionNames): void {
    const [province, city, county] = parts;
    this.labels.update(labels => ({ ...labels, [field]: Object.values(names).join(' ').trim() }));
    this.set({ [province]: names.province, [city]: names.city, [county]: names.county });
  }
}
