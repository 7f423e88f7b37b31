import type { ActivityOfferItem, OptionalItem, OrderRecord, ServicePackageItem } from '#api/orders';
import { sameCode } from '#services/codeDictionaries';

/** In what the forms of an order differ. */
export interface FormKind {
  /** Another type of certificate empties what was read off the old one. */
  typeEmptiesPapers: boolean;
  /** A name that differs from the recognised one is replaced only if the user wants it. */
  asksForName: boolean;
  takesGender: boolean;
  takesBirthday: boolean;
  /** Also keeps the region found for the certificate's address. */
  takesRealRegion: boolean;
  /** Paying online drops the proof of an offline payment. */
  onlineDropsProof: boolean;
  takesColorId: boolean;
  required: (keyof OrderRecord)[];
}

const papers: (keyof OrderRecord)[] = ['ctCode', 'identity', 'positivePicture', 'address'];
const purchase: (keyof OrderRecord)[] = ['model', 'payMode', 'vehicleUse', 'subsPay', 'buyTotal', 'deliveringDate'];

export const detailsKind: FormKind = {
  typeEmptiesPapers: true, asksForName: true, takesGender: true, takesBirthday: false, takesRealRegion: true, onlineDropsProof: true,
  takesColorId: true, required: [...papers, ...purchase],
};
export const createKind: FormKind = {
  ...detailsKind, typeEmptiesPapers: false, takesBirthday: true, required: ['cusName', 'phone', 'resource', ...papers, ...purchase],
};
export const agreementKind: FormKind = {
  typeEmptiesPapers: true, asksForName: false, takesGender: false, takesBirthday: false, takesRealRegion: false, onlineDropsProof: false,
  takesColorId: false, required: [...papers, 'province', 'city', 'county', ...purchase, 'subscription'],
};

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== '' && value !== 'undefined';

/** Whether a form tells all that it must, its region aside. */
export const hasRequired = (order: OrderRecord, required: (keyof OrderRecord)[]) => required.every(field => isFilled(order[field]));

export const hasRegion = ({ province, city, county }: OrderRecord) => !!(province && city && county);

export const isPaidInFull = ({ payMode }: OrderRecord) => sameCode(payMode, '20121001');
export const isPaidOffline = ({ subsPay }: OrderRecord) => sameCode(subsPay, '14101002');

export const isBuyerPhone = (phone: string | null | undefined) => /^1[3-9]\d{9}$/.test(phone ?? '');

/** A copy to send: extras go only with orders of direct stores that are paid in full. */
export function sentOrder(order: OrderRecord, directStore: boolean, region = ''): OrderRecord {
  const [province, city, county] = region.split(' ');
  return {
    ...order,
    resource: order.resource || '其他',
    province: order.province || province, city: order.city || city, county: order.county || county,
    ...(directStore && !isPaidInFull(order) && { optionalList: [], activityOffersList: [], servicePackageList: [], otherOffers: 0 }),
  };
}

/** The served record with what the user had changed in the earlier one. */
export function withEdits(served: OrderRecord, earlier: OrderRecord, edited: OrderRecord): OrderRecord {
  const text = (order: OrderRecord, field: string) => JSON.stringify(order[field as keyof OrderRecord]);
  const edits = Object.entries(edited).filter(([field]) => text(edited, field) !== text(earlier, field));
  return { ...served, ...Object.fromEntries(edits) };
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

/** Exact to the cent. */
export const totalOf = (extras: Extra[], { price }: ExtraList) =>
  extras.reduce((cents, extra) => cents + Math.round(Number(extra[price] ?? 0) * 100), 0) / 100;
