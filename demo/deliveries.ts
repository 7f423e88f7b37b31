import type { DeliverySheet, DeliverySheetBody } from '#api/delivery';
import type { DeliveryChecklists } from '#api/lookups';
import { refuse, type Ask } from './api.ts';
import { day } from './clock.ts';
import { orderOf, orderRow } from './orders.ts';
import type { DeliveryTask, Order, StoredSheet } from './records.ts';
import { signaturePicture } from './seed/customers.ts';
import { checklists } from './seed/deliveries.ts';
import { modelOf, type World } from './world.ts';

const names = Object.keys(checklists) as (keyof DeliveryChecklists)[];

/** The checklists of a delivery sheet. Newer models have more of them. A quotation has no order. */
export function checklistsOf(world: World, order?: Order): DeliveryChecklists {
  const brand = modelOf(world, { model: String(order?.record.model) })?.brandId ?? 0;
  return Object.fromEntries(names.slice(0, brand >= 2000000016 ? 9 : brand === 2000000015 ? 8 : 6).map(name => [name, checklists[name]]));
}

/** The fields of a sheet that come from the order and its car. */
export function headOf(world: World, order: Order): DeliverySheetBody {
  const { orderNo, customerId, cusName: custName, phone, vin, vehicleConfig, modelName, modelNum: vehicleCode, color, displacement, seating, salesName } =
    orderRow(world, order);
  return { orderNo, customerId, custName, phone, vin, vehicleConfig, modelName, vehicleCode, color, displacement, seating, salesName };
}

/** The saved sheet of an order. Those of the seed's orders are created when they are first requested. */
export function storedSheet(world: World, order: Order): StoredSheet | undefined {
  if (!order.sheet) {
    return undefined;
  }
  const isSigned = order.sheet !== 2;
  return (world.deliverySheets[order.orderNo] ??= {
    ...headOf(world, order), ...Object.fromEntries(Object.entries(checklistsOf(world, order)).map(([name, entries]) =>
      [name, entries.slice(isSigned ? 0 : 1).map(({ codeId }) => codeId).join()])),
    boutique: isSigned ? [{ name: '脚垫', number: 3, price: 19.9, type: '购买', date: day(3) }, { name: '车载香薰', number: 1, type: '赠送' }] : [],
    vehiclePictures: '/assets/demo/invoice.jpg,/assets/demo/car.jpg', remark: '客户要求周末交车',
    ...(isSigned && { isSign: '1', signPicture: signaturePicture, confirmTime: day(-1) }),
    ...(order.sheet === 1 && { pdfUrl: `/pictures/${order.orderNo}.pdf`, isPushFlag: '1' }),
  });
}

/** The sheet with its checklists, as the app loads it. */
export function servedSheet(world: World, order: Order): DeliverySheet | null {
  const sheet = storedSheet(world, order);
  const lists = Object.entries(checklistsOf(world, order)).map(([name, entries]) => {
    const ticked = String(sheet?.[name as keyof DeliveryChecklists] ?? '').split(',');
    return [name, entries.map(entry => ({ ...entry, select: ticked.includes(String(entry.codeId)) }))];
  });
  return sheet ? { ...sheet, ...Object.fromEntries(lists) } : null;
}

/** The delivery task of an order that isn't cancelled. */
export const openTaskOf = (world: World, { orderNo }: Order): DeliveryTask | undefined =>
  world.deliveryTasks.find(task => task.orderNo === orderNo && task.state !== '2');

/** Finds an order that has a car. Refuses users who neither sell nor deliver it. */
export function deliveredOrderOf(world: World, ask: Ask, orderNo: unknown): Order {
  const order = orderOf(world, ask, orderNo);
  const { person: { unionId, roles } } = ask;
  const isTheirs = order.consultant === unionId || openTaskOf(world, order)?.consultant === unionId || roles[order.store].includes('sales_manager');
  if (!isTheirs) {
    return refuse(403, '该订单由其他同事负责');
  }
  return order.tab === '1' || order.tab === '2' ? order : refuse(409, '该订单没有车辆可交付');
}
