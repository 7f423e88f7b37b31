import type { OrderRecord } from '#api/orders';
import { extraLists, type FormKind, hasRequired, sentOrder, totalOf } from './rules';

const order: OrderRecord = {
  ctCode: 20051000, identity: '1', positivePicture: 'a', address: 'b', model: '3', payMode: '20121001', vehicleUse: '15111002',
  subsPay: '14101001', buyTotal: 0, deliveringDate: '2027-01-01',
};

it.each<[string, OrderRecord, FormKind, boolean, boolean]>([
  ['with a price of 0', {}, 'order', false, true],
  ['with an amount that was cleared', { buyTotal: null }, 'order', false, false],
  ['with a number that was never there', { identity: 'undefined' }, 'order', false, false],
  ['of a direct store, no word of a deposit', {}, 'order', true, false],
  ['of a direct store, without a deposit', { isDownPayment: '0' }, 'order', true, true],
  ['new, without a name', { phone: '13800000000', resource: '其他' }, 'newOrder', true, false],
  ['new', { cusName: '林禾', phone: '13800000000', resource: '其他' }, 'newOrder', true, true],
  ['agreed, without the proof of a payment', { subscription: 0, subsPay: 14101002 }, 'agreement', false, false],
  ['agreed', { subscription: 0 }, 'agreement', true, true],
])('an order %s', (_, change, kind, directStore, expected) => {
  expect(hasRequired({ ...order, ...change }, kind, directStore)).toBe(expected);
});

it.each([['910101199205162028', '1992-05-16'], ['91010119920516202', '1990-01-01']])('the ID card %s leads to the birthday %s', (identity, expected) => {
  expect(sentOrder({ ...order, identity, cusBirthday: '1990-01-01' }, false).cusBirthday).toBe(expected);
});

it('totals are exact to the cent', () => {
  expect(totalOf([{ optionalPrice: 19.9 }, { optionalPrice: 19.9 }, { optionalPrice: 19.9 }, {}], extraLists[0])).toBe(59.7);
});

it('extras go only with a full payment, and the form keeps them', () => {
  const full = { ...order, optionalList: [{ optionalId: 1, optionalName: '脚垫', optionalPrice: 1 }], otherOffers: 5 };
  expect(sentOrder(full, true)).toMatchObject({ optionalList: [{ optionalId: 1 }], otherOffers: 5 });
  expect(sentOrder({ ...full, payMode: 20121002 }, true)).toMatchObject({ optionalList: [], otherOffers: 0 });
  expect(sentOrder({ ...full, payMode: 20121002 }, false).otherOffers).toBe(5);
  expect(full.optionalList).toHaveLength(1);
});
