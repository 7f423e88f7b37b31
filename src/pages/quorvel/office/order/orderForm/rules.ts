import type { ActivityOfferItem, Amount, OptionalItem, OrderRecord, ServicePackageItem } from '#api/orders';
import { birthdayFromIdNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { CertificateType, PaymentChannel, PurchaseMode } from '#services/codes';

/** The form of an existing order, that of a new one, or the agreement. */
export type FormKind = 'order' | 'newOrder' | 'agreement';

const required: (keyof OrderRecord)[] = [
  'ctCode', 'identity', 'positivePicture', 'address', 'model', 'payMode', 'vehicleUse', 'subsPay', 'buyTotal', 'deliveringDate',
];

export const isFilled = (value: unknown) => value !== undefined && value !== null && value !== '' && value !== 'undefined';

/** What is typed into a number field. */
export const amountOf = (text: string): Amount => (text ? Number(text) : null);

/** Whether all required fields are filled, except for the region. */
export function hasRequired(order: OrderRecord, kind: FormKind, directStore: boolean): boolean {
  const besides: Record<FormKind, (keyof OrderRecord)[]> = {
    order: directStore ? ['isDownPayment'] : [],
    newOrder: ['cusName', 'phone', 'resource'],
    agreement: isPaidOffline(order) ? ['subscription', 'paymentIcons'] : ['subscription'],
  };
  return [...required, ...besides[kind]].every(field => isFilled(order[field]));
}

export const hasRegion = ({ province, city, county }: OrderRecord) => !!(province && city && county);

export const isPaidInFull = ({ payMode }: OrderRecord) => sameCode(payMode, PurchaseMode.inFull);
export const isPaidOffline = ({ subsPay }: OrderRecord) => sameCode(subsPay, PaymentChannel.offline);

/** Once a car is matched, it counts, and not what was chosen before. */
export const withMatchedCar = (edited: OrderRecord, { vin, model, modelName, color, colorId }: OrderRecord): OrderRecord =>
  (vin ? { ...edited, model, modelName, color, colorId } : edited);

/** The order as it is sent, with the birthday of the ID card that it has now. In direct stores only orders that are paid in full have extras. */
export function sentOrder(order: OrderRecord, directStore: boolean): OrderRecord {
  const { cusBirthday, identity, ctCode, resource } = order;
  return {
    ...order,
    resource: resource || '其他',
    ...(cusBirthday && sameCode(ctCode, CertificateType.idCard) && { cusBirthday: birthdayFromIdNumber(identity) || cusBirthday }),
    ...(directStore && !isPaidInFull(order) && { optionalList: [], activityOffersList: [], servicePackageList: [], otherOffers: 0 }),
  };
}

export type Extra = Partial<OptionalItem & ActivityOfferItem & ServicePackageItem>;

export interface ExtraList {
  field: 'optionalList' | 'activityOffersList' | 'servicePackageList';
  title: string;
  boxTitle: string;
  total: string;
  name: 'optionalName' | 'activityName' | 'packageName';
  price: 'optionalPrice' | 'activityPrice' | 'packagePrice';
}

export const extraLists: ExtraList[] = [
  { field: 'optionalList', title: '选装件', boxTitle: '装件', total: '选装价格合计', name: 'optionalName', price: 'optionalPrice' },
  { field: 'activityOffersList', title: '优惠活动', boxTitle: '优惠活动', total: '优惠活动合计', name: 'activityName', price: 'activityPrice' },
  { field: 'servicePackageList', title: '附加服务', boxTitle: '附加服务', total: '附加服务合计', name: 'packageName', price: 'packagePrice' },
];

/** Summed up in cents, so that there are no rounding errors. */
export const totalOf = (extras: Extra[], { price }: ExtraList) =>
  extras.reduce((cents, extra) => cents + Math.round(Number(extra[price] ?? 0) * 100), 0) / 100;
