/*
 * Lists the free cars of a store, gives an order one of them and later exchanges it. The first
 * match locks the car, moves the order from tab '0' to '1' and adds a sale that waits for audit;
 * an exchange frees the old car and updates the order, its sale and, if there is one, its delivery
 * sheet. Order, car and sale are joined by VIN and order number, so both routes have to keep these
 * in step.
 */
import type { VehicleInfo } from '#api/delivery';
import { OrderStatus, VehicleLock } from '#services/codes';
import { refuse, textsOf, type Api } from '../api.ts';
import { daysBetween, now } from '../clock.ts';
import { headOf, storedSheet } from '../deliveries.ts';
import { tellManagers } from '../messages.ts';
import { openOrderOf, orderRow } from '../orders.ts';
import type { Car, Order } from '../records.ts';
import { checkedSale, vehicleInfoOf } from '../sales.ts';
import { ownStore } from '../stockScope.ts';
import type { World } from '../world.ts';

/** Matching cars with orders, which turns the orders into sales. */
export function matching(api: Api, world: World) {
  // The VIN is matched by its ending, in upper case, so its last characters are enough and an
  // empty VIN matches each car.
  api.post('/api/v1/vehicle/getStorageInfo', ask => {
    const { promotionNaming, vin = '' } = textsOf(ask.body);
    const dealerCode = ownStore(ask, ask.body.dealerCode);
    const model = world.models.find(({ name }) => name === promotionNaming)?.id;
    // The position in the filtered list decides which cars lack a warehouse: rows 4, 9, 14 and so
    // on answer with a null name and an empty code.
    return world.cars
      .filter(car => car.store === dealerCode && car.lock === VehicleLock.free && car.model === model && car.vin.endsWith(vin.toUpperCase()))
      .map(({ vin, warehouse, arrivedAt }, row) => ({
        vin, dealerCode, warehouseName: row % 5 === 4 ? null : warehouse, warehouseCode: row % 5 === 4 ? '' : dealerCode,
        days: daysBetween(arrivedAt, now()), storeAt: `${arrivedAt}T02:30:00.000+0000`,
      }));
  });

  api.get('/api/v1/vehicle/getVehicleInfo', ({ person, query }): VehicleInfo => {
    // A car in a store where the user has no role gets the same 404 as an unknown VIN.
    const car = world.cars.find(({ vin, store }) => vin === query.vin && person.roles[store]) ?? refuse(404, '没有找到该车辆');
    return vehicleInfoOf(world, car);
  });

  // The car must belong to the order's own store and be free. The car already matched with the
  // order counts as taken too, so it can't be chosen again in an exchange.
  function freeCarOf({ store }: Order, vin: unknown): Car {
    const car = world.cars.find(car => car.vin === vin) ?? refuse(404, '没有找到该车辆');
    if (car.store !== store) {
      return refuse(409, '该车辆不在本店');
    }
    return car.lock === VehicleLock.free ? car : refuse(409, '该车辆已被占用，请重新选择');
  }

  // Overwrites the order's VIN without freeing an earlier car, which is left to the caller. Other
  // fields of the order's record are kept.
  function match(order: Order, car: Car, color: unknown): void {
    car.lock = VehicleLock.sold;
    Object.assign(order, { vin: car.vin, record: { ...order.record, color, colorId: car.color } });
  }

  api.post('/api/v1/actualSales/combine/newInputActual', ask => {
    const order = openOrderOf(world, ask, ask.body.orderNo);
    if (order.tab !== '0') {
      return refuse(409, '该订单已配车');
    }
    if (orderRow(world, order).orderStatus !== OrderStatus.toMatch) {
      return refuse(409, '请先完善订单信息');
    }
    if (!order.paid && world.stores.some(({ code, directStore }) => code === order.store && directStore)) {
      return refuse(409, '请先支付后配车');
    }
    // The car and the sale form are both checked before match changes anything, so a refusal
    // leaves the car free and the order in tab '0'.
    const car = freeCarOf(order, ask.body.vin);
    const record = checkedSale(ask);
    match(order, car, record.color);
    Object.assign(order, { tab: '1', invoiced: !!record.dateOfIssue });
    const { orderNo, store, consultant, customer } = order;
    // The sale takes the order number as its actualNo, by which changeCarByOrder finds it again.
    world.sales.push({ actualNo: orderNo, store, consultant, customer, vin: car.vin, audit: 'waiting', createdAt: now(), record });
    tellManagers(world, store, 5, { customerName: record.cusName, customerTel: record.phone, consultantName: ask.person.name });
  });

  api.post('/api/v1/combine/changeCarByOrder', ask => {
    const order = openOrderOf(world, ask, ask.body.orderNo);
    if (order.tab !== '1') {
      return refuse(409, '该订单还没有配车');
    }
    const car = freeCarOf(order, ask.body.vin);
    // Has to be looked up before match, which overwrites order.vin. The new car has passed its
    // checks by now, so a refused exchange doesn't free the old one.
    const former = world.cars.find(({ vin }) => vin === order.vin);
    if (former) {
      former.lock = VehicleLock.free;
    }
    match(order, car, ask.body.color);
    const sale = world.sales.find(({ actualNo }) => actualNo === order.orderNo);
    if (sale) {
      // The request's fields are laid over the sale's record only if it has one; the VIN is
      // replaced either way.
      Object.assign(sale, { vin: car.vin, ...(sale.record && { record: { ...sale.record, ...ask.body } }) });
    }
    // Comes after match, so that headOf works from the order with its new car.
    const sheet = order.sheet === 2 ? storedSheet(world, order) : undefined;
    if (sheet) {
      Object.assign(sheet, headOf(world, order));
    }
  });
}
