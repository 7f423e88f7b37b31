import { computed, signal } from '@angular/core';
import { getDict, type SalesDict } from '#api/lookups';
import type { OrderRecord } from '#api/orders';
import { type RegionNames, regionText } from '#components/regionRow';
import { changeIn } from '#data/changeIn';
import { sameDayLastMonth, sameDayNextMonth, todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { storedStore, storedUserInfo, storedUnionId } from '#services/session/sessionStore';
import { dictionary } from '../orderForm/dictionary';
import { isComplete, type Sale, saleOf } from './sale';

/** The fields of a sale that say who saves it, and where. */
export function senderOf({ latitude, longitude }: { latitude: number | null; longitude: number | null }) {
  const user = storedUnionId();
  return {
    dealerCode: storedStore()?.code ?? '', unionId: user, operatorId: user, operatorName: storedUserInfo()?.name ?? '',
    latitude: latitude ?? 0, longitude: longitude ?? 0,
  };
}

/** A sale with the labels of its codes and regions. */
export interface LabelledSale {
  sale: Sale;
  labels: Partial<Record<keyof Sale, string>>;
}

export const readOrder = (order: OrderRecord): LabelledSale =>
  ({ sale: saleOf(order), labels: { province: regionText(order), nowProvince: regionText(order) } });

/** From when to when the form's dates can be chosen. */
const periods = {
  cusBirthday: () => ({ min: '1940-01-01', max: todayString() }),
  dateOfIssue: () => ({ min: sameDayLastMonth(), max: todayString() }),
  confirmedDate: () => ({ min: sameDayLastMonth(), max: sameDayNextMonth() }),
};

/** The record of a sale while the user edits it. */
export class SaleForm {
  /** The sale has been saved before. */
  readonly exists: boolean = false;
  readonly sale = signal<Sale>({});
  /** Labels of the codes that the user has chosen in this form. For codes from the order there are none. */
  readonly labels = signal<LabelledSale['labels']>({});
  readonly record = computed<LabelledSale>(() => ({ sale: this.sale(), labels: this.labels() }));
  readonly complete = computed(() => isComplete(this.sale()));
  /** Says which fields can't be changed. */
  readonly locked: (field: keyof Sale) => boolean = () => false;
  readonly set = changeIn(this.sale);

  private readonly choose = dictionary(() => getDict('0'));

  open({ sale, labels }: LabelledSale): void {
    this.labels.set(labels);
    this.sale.set(sale);
  }

  async pickCode(field: keyof SalesDict): Promise<void> {
    const chosen = await this.choose(field, this.labels()[field]);
    if (chosen) {
      this.labels.update(labels => ({ ...labels, [field]: chosen.codeCnDesc }));
      this.set({ [field]: chosen.codeId });
    }
  }

  async pickDay(field: keyof typeof periods): Promise<void> {
    const day = await pickDate({ value: this.sale()[field], ...periods[field]() });
    if (day) {
      this.set({ [field]: day });
    }
  }

  setRegion(field: 'province' | 'nowProvince', { province, city, county }: RegionNames): void {
    this.labels.update(labels => ({ ...labels, [field]: [province, city, county].join(' ').trim() }));
    this.set(field === 'province' ? { province, city, county } : { nowProvince: province, nowCity: city, nowCounty: county });
  }
}
