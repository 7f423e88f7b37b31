import type { OrderListItem } from '#api/orders';
import { controlsOf, type OrderView } from './controls';

const view: OrderView = { tab: '0', directStore: false, deliveryRange: '1', isManager: false, isLookedAt: false };

it.each<[string, Partial<OrderListItem>, Partial<OrderView>, string]>([
  ['incomplete', { orderStatus: 14041001 }, {}, 'cancel next:完善'],
  ['ready, as a text', { orderStatus: '14041027' }, {}, 'cancel next:配车'],
  ['unpaid in a direct store', { orderStatus: 14041027, isPayOk: 0 }, { directStore: true }, 'pay cancel next:配车'],
  ['paid in a direct store', { orderStatus: 14041027, isPayOk: 1 }, { directStore: true }, 'cancel next:配车'],
  ['looked at by a manager', { isPayOk: '0' }, { directStore: true, isLookedAt: true }, 'pay'],
  ['matched', { sign: '0' }, { tab: '1' }, 'sheet assign:分配交车 cancel change'],
  ['matched, in the manager view', { sign: '0' }, { tab: '1', isManager: true }, 'sheet cancel change'],
  ['sold, assigned', { sign: 1 }, { tab: '2', deliveryRange: '2' }, 'sheet assign:重新分配'],
  ['sold, in a store that does not deliver', { sign: '1' }, { tab: '2', deliveryRange: '0' }, 'sheet'],
  ['sold, without a state of the delivery', { sign: '' }, { tab: '2' }, 'sheet'],
  ['cancelled', { sign: '0' }, { tab: '3' }, ''],
])('an order that is %s', (_, order, change, expected) => {
  const controls = Object.entries(controlsOf(order as OrderListItem, { ...view, ...change }));
  expect(controls.filter(([, on]) => on).map(([name, on]) => (on === true ? name : `${name}:${on}`)).join(' ')).toBe(expected);
});
