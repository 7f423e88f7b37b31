import { FollowUpWay, IntentLevel, VehicleLock } from '#services/codes';
import { day, later } from '../clock.ts';
import type { Order, Owned, Sale } from '../records.ts';
import { customers, openLevels } from './customers.ts';
import { followUps } from './history.ts';
import { detailsOf } from './orders.ts';
import { owners } from './people.ts';
import { randomFrom } from './random.ts';
import { cars, models, newCar, warehouses } from './vehicles.ts';

const random = randomFrom(4);

export const orders: Order[] = [];
export const sales: Sale[] = [];

/** The time of a step's entry in the customer's history. */
const entered = (buyer: string, step: number) => followUps.find(({ customer, way }) => customer === buyer && way === step)?.at;

/** Adds orders for one tab, with buyers of the given levels. Those of the tabs "1" and "2" have a car. */
function addOrders(count: number, tab: Order['tab'], levels: number[]): Order[] {
  const made = owners(count).map((owner, row) => {
    const buyers = customers.filter(buyer =>
      isOwn(owner, buyer) && levels.includes(buyer.level) && buyer.model && !orders.some(({ customer }) => customer === buyer.id));
    const buyer = buyers[row % buyers.length];
    const model = models.find(({ id }) => id === buyer.model)!;
    const car = tab === '1' || tab === '2' ? newCar(owner.store, model, VehicleLock.sold, 5 + random.below(200)) : undefined;
    const details = detailsOf(buyer, model, tab, row);
    if (car) {
      cars.push({ ...car, color: String(details.record.colorId) });
    }
    const orderNo = `SO${String(orders.length + row + 1).padStart(8, '0')}`;
    const createdAt = entered(buyer.id, FollowUpWay.order) ?? random.since(buyer.createdAt, entered(buyer.id, FollowUpWay.sale));
    return { orderNo, ...owner, customer: buyer.id, vin: car?.vin, tab, createdAt, ...details };
  });
  orders.push(...made);
  return made;
}

const isOwn = (owner: Owned, row: Owned) => row.store === owner.store && row.consultant === owner.consultant;

addOrders(40, '0', [IntentLevel.ordered]);
const matched = addOrders(25, '1', [IntentLevel.ordered]);
const sold = addOrders(25, '2', [IntentLevel.delivered]);
addOrders(12, '3', openLevels);

function addSale({ orderNo, store, consultant, customer, vin, createdAt }: Order, audit: Sale['audit']) {
  const at = entered(customer, FollowUpWay.sale) ?? random.since(createdAt);
  sales.push({
    actualNo: orderNo, store, consultant, customer, vin: vin!, audit, createdAt: at,
    auditedAt: audit === 'passed' ? random.since(at, later(at, 24 * 60).slice(0, 10)) : undefined,
  });
}

matched.forEach((order, row) => row % 2 && addSale(order, row % 8 === 7 ? 'rejected' : 'waiting'));
sold.forEach(order => addSale(order, 'passed'));

/** For each order without a delivered car the store has three free cars of the model. Their own VINs leave other cars unchanged. */
let added = 0;
for (const { store, record } of orders.filter(({ tab }) => tab === '0' || tab === '1')) {
  const model = models.find(({ id }) => id === record.model);
  while (model && cars.filter(car => car.store === store && car.lock === VehicleLock.free && car.model === model.id).length < 3) {
    added++;
    cars.push({
      vin: `DEM08${String(added).padStart(12, '0')}`, store, model: model.id, lock: VehicleLock.free, color: model.colors[added % model.colors.length].id,
      warehouse: warehouses[added % warehouses.length], arrivedAt: day(-20 - added),
    });
  }
}

/** Some cars are returned. */
sales.filter(({ audit }) => audit === 'passed').forEach((sale, row) => {
  sale.returned = row % 8 === 5 ? '1' : row % 8 === 6 ? '2' : undefined;
});
