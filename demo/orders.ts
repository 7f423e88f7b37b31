import type { OrderListItem, OrderRecord } from '#api/orders';
import { OrderStatus } from '#services/codes';
import { isIn, refuse, type Ask, type Step } from './api.ts';
import type { Whose } from './figures.ts';
import type { Order } from './records.ts';
import { stepAddress } from './pictures.ts';
import { modelOf, nameOf, type World } from './world.ts';

/** The fields that a complete order needs. */
const required: (keyof OrderRecord)[] = [
  'ctCode', 'identity', 'positivePicture', 'province', 'city', 'county', 'address', 'model', 'payMode', 'vehicleUse', 'subsPay', 'buyTotal',
  'deliveringDate',
];

/** The states of matched, sold and cancelled orders. No page depends on these codes. */
const laterStates = { 1: 14041028, 2: 14041029, 3: 14041030 };

function stateOf(world: World, { store, tab, record }: Order): number {
  if (tab !== '0') {
    return laterStates[tab];
  }
  const isDirect = world.stores.find(({ code }) => code === store)?.directStore;
  const fields = isDirect ? [...required, 'isDownPayment' as const] : required;
  return fields.every(field => String(record[field] ?? '').trim()) ? OrderStatus.toMatch : OrderStatus.toComplete;
}

/** The data of a vehicle that depend on its model. */
export function vehicleDataOf(world: World, model?: string) {
  const known = modelOf(world, { model });
  return known && {
    modelNum: `M${known.id}`, vehicleConfig: known.name,
    displacement: /\d\.\dT/.exec(known.name)?.[0] ?? '', seating: known.name.includes('七座') ? 7 : 5,
  };
}

/** An order in a list. */
export function orderRow(world: World, order: Order): OrderListItem {
  const { record } = order;
  return {
    orderNo: order.orderNo, customerId: order.customer, cusName: record.cusName!, phone: record.phone!, gender: record.gender,
    ctCode: record.ctCode, identity: record.identity, resource: record.resource, modelName: record.modelName,
    ...vehicleDataOf(world, String(record.model)), color: record.color, vin: order.vin, orderStatus: stateOf(world, order),
    orderSource: order.channel, isPayOk: order.paid ? '1' : '0', isDeliveryFinish: order.sheet,
    sign: order.tab === '1' || order.tab === '2' ? (order.assigned ? '1' : '0') : '', invoiceCode: order.invoiced ? 1 : 0,
    salesName: nameOf(world, order.consultant)!, createTime: order.createdAt, buyTotal: record.buyTotal as number,
  };
}

/** A step that the buyer of an order takes on their own phone. */
export const orderStep = (world: World, label: string, isOpen: (order: Order) => unknown, happen: (order: Order) => void): Step => ({
  label,
  open: () => world.orders.filter(isOpen).map(({ orderNo: id, record }) => ({ id, text: `${record.cusName} ${id}` })),
  happen: id => happen(world.orders.find(({ orderNo }) => orderNo === id)!),
});

/** The address of the page on which the buyer takes a step. The order moves to the top of the list for that step. */
export function buyerStep(world: World, ask: Ask, name: string, order: Order): string {
  world.orders = [order, ...world.orders.filter(other => other !== order)];
  return stepAddress(ask, name, order.orderNo);
}

/** An order as its form loads it. */
export const orderRecord = (world: World, order: Order): OrderRecord => ({
  ...order.record, orderNo: order.orderNo, orderStatus: stateOf(world, order), dealerCode: order.store, customerId: order.customer,
  salesManId: order.consultant, salesName: nameOf(world, order.consultant), vin: order.vin,
  ...(order.vin && vehicleDataOf(world, String(order.record.model))),
  isSignOrderDeal: order.agreement ? '1' : '0', isSignContract: order.contract ? '1' : '0',
});

/** The orders for a list's query, the newest first. */
export function findOrders(world: World, whose: Whose, query: Record<string, string>): Order[] {
  const { orderStatus = '', keyword = '', consultant, startCreateTime, endCreateTime, customerSource, brandId, model } = query;
  return world.orders.filter(order => {
    const { record, tab, createdAt } = order;
    const buyer = world.customers.find(({ id }) => id === order.customer);
    return whose(order) && tab === orderStatus && isIn(consultant, order.consultant) && isIn(customerSource, buyer?.source)
      && isIn(brandId, record.varietyId) && isIn(model, record.model)
      && (!startCreateTime || createdAt >= startCreateTime) && (!endCreateTime || createdAt <= endCreateTime)
      && [record.cusName, record.phone, order.orderNo, order.vin].some(text => text?.includes(keyword));
  }).sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

/** Finds an order. Refuses users who don't work in its store. */
export function orderOf(world: World, { person }: Ask, orderNo: unknown): Order {
  const found = world.orders.find(order => order.orderNo === orderNo) ?? refuse(404, '没有找到该订单');
  return person.roles[found.store] ? found : refuse(403, '该订单不属于您的门店');
}

/** The same for changes: only the order's consultant and the store's sales managers may make them. */
export function ownOrderOf(world: World, ask: Ask, orderNo: unknown): Order {
  const found = orderOf(world, ask, orderNo);
  if (found.consultant !== ask.person.unionId && !ask.person.roles[found.store].includes('sales_manager')) {
    return refuse(403, '该订单由其他顾问负责');
  }
  return found.tab === '3' ? refuse(409, '该订单已取消') : found;
}

/** The same for changes that aren't possible once the car is sold. */
export function openOrderOf(world: World, ask: Ask, orderNo: unknown): Order {
  const found = ownOrderOf(world, ask, orderNo);
  return found.tab === '2' ? refuse(409, '该订单已实销，不能修改') : found;
}
