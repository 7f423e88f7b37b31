import type { BoutiqueItem, DeliveryCheckItem, DeliverySheet, DeliverySheetBody } from '#api/delivery';
import type { DeliveryChecklists } from '#api/lookups';
import type { OrderListItem, OrderRecord } from '#api/orders';
import { dropEmptyFields } from '#api/records';
import { isSheetDone } from '#components/orderRow';
import { sameCode } from '#services/codeDictionaries';
import { isSigned } from '../signature/signatureCard';

/** An order or a sale from a list. */
export type SheetOrder = Partial<OrderListItem> & { custName?: string };

/** A sheet as the form holds it, with lists of what several people may add or tick. */
export interface Sheet extends Omit<DeliverySheet, 'vehiclePictures'> {
  pictures: string[];
  /** Keys of the checklists' ticked entries. */
  ticked: string[];
  /** Nobody has saved it yet. */
  isNew?: boolean;
}

export const checklistNames: (keyof DeliveryChecklists)[] = [
  'registryMaterials', 'vehicleAccessories', 'vehicleAppearance', 'vehicleInteriors', 'vehicleFunction', 'vehicleWarranty',
  'smartDriving', 'vehicleInternet', 'vehicleExclusive',
];

export const keyOf = (name: keyof DeliveryChecklists, { codeId }: DeliveryCheckItem) => `${name} ${codeId}`;

/** The order with the state of its sheet, which may be further on than in the list that the order comes from. */
export function withState(order: SheetOrder, sheet: Sheet): SheetOrder {
  if (isSheetDone(order)) {
    return order;
  }
  if (isSigned(sheet)) {
    return { ...order, isDeliveryFinish: 3 };
  }
  return sameCode(order.isDeliveryFinish, 0) && !sheet.isNew ? { ...order, isDeliveryFinish: 2 } : order;
}

/** Which parts of a sheet are locked. */
export function locksOf(order: SheetOrder, isManager: boolean, isLookedAt: boolean) {
  const isDone = isSheetDone(order);
  return { accessories: isDone, pictures: isDone || isManager, rest: isDone || isManager || isLookedAt };
}

/** A new sheet, on which everything is ticked. The order may have got another car since the list was loaded that `row` comes from. */
export function newSheet(row: SheetOrder, order: OrderRecord, lists: DeliveryChecklists): DeliverySheet & Pick<Sheet, 'isNew'> {
  const { orderNo, customerId, custName } = row;
  const newest = { ...row, ...dropEmptyFields(order) };
  const { cusName, phone, vin, vehicleConfig, modelName, modelNum: vehicleCode, color, displacement, seating, salesName } = newest;
  const ticked = checklistNames.map(name => [name, lists[name]?.map((entry): DeliveryCheckItem => ({ ...entry, select: true }))]);
  return {
    orderNo, customerId, custName: cusName || custName, phone, vin, vehicleConfig, modelName, vehicleCode, color, displacement, seating,
    salesName, ...Object.fromEntries(ticked), isNew: true,
  };
}

export function readSheet({ vehiclePictures, boutique, ...sheet }: DeliverySheet): Sheet {
  return {
    ...sheet,
    // without the numbers of rows, which the server may give anew at each save: `sharedRecord` compares them
    boutique: boutique?.map(({ name, number, price, type, date }) => ({ name, number: number || 1, price, type, date })),
    pictures: (vehiclePictures ?? '').split(',').map(text => text.trim()).filter(Boolean),
    ticked: checklistNames.flatMap(name => (sheet[name] ?? []).filter(({ select }) => select).map(entry => keyOf(name, entry))),
  };
}

/** A sheet has three pictures at most. The user's own stay, and of the others the first ones: the very first is the invoice's. */
export function withThreePictures(edited: Sheet, { pictures: saved }: Sheet): Sheet {
  const own = edited.pictures.filter(picture => !saved.includes(picture));
  const others = edited.pictures.filter(picture => saved.includes(picture));
  return { ...edited, pictures: [...others.slice(0, 3 - own.length), ...own] };
}

/** Returns a warning if a sheet can't be pushed to the customer's app. */
export function pushProblem({ isDeliveryFinish }: SheetOrder, isPushed: boolean): string | undefined {
  if (sameCode(isDeliveryFinish, 0)) {
    return '请先保存电子交车单';
  }
  return sameCode(isDeliveryFinish, 2) ? '请先在电子交车单上签名' : isPushed ? '电子交车单已推送' : undefined;
}

/** Rounded, since 3 × 19.9 would give 59.699999999999996. */
export const totalOf = ({ price, number }: BoutiqueItem) => Number((Number(price) * number).toPrecision(12));

/** The sheet as it is sent, without empty fields. */
export function sentSheet(sheet: Sheet): Partial<DeliverySheetBody> {
  const codes = checklistNames.map(name =>
    [name, sheet[name]?.filter(entry => sheet.ticked.includes(keyOf(name, entry))).map(({ codeId }) => codeId).join()]);
  const {
    boutique, color, custName, customerId, displacement, modelName, orderNo, phone, remark, salesName, seating, vehicleConfig, pictures,
    vin, counselorLatitude, counselorLongitude, vehicleCode,
  } = sheet;
  return dropEmptyFields({
    boutique, color, custName, customerId, displacement, modelName, orderNo, phone, remark, salesName, seating, vehicleConfig,
    vehiclePictures: pictures.join(), vin, counselorLatitude, counselorLongitude, vehicleCode, ...Object.fromEntries(codes),
  });
}
