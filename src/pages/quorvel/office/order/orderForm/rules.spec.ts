import type { OrderRecord } from '#api/orders';
import { createKind, detailsKind, extraLists, hasRequired, sentOrder, totalOf, withEdits } from './rules';

const order: OrderRecord = {
  ctCode: 20051000, identity: '1', positivePicture: 'a', address: 'b', model: '3', payMode: '20121001', vehicleUse: '15111002',
  subsPay: '14101001', buyTotal: 0, deliveringDate: '2027-01-01',
};

it('a price of 0 is a price, while "undefined" and null are nothing', () => {
  expect(hasRequired(order, detailsKind.required)).toBe(true);
  expect(hasRequired(order, createKind.required)).toBe(false);
  expect(hasRequired({ ...order, identity: 'undefined' }, detailsKind.required)).toBe(false);
  expect(hasRequired({ ...order, buyTotal: null }, detailsKind.required)).toBe(false);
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

it('what was changed stays over a record that is loaded again', () => {
  const earlier = { ...order, remark: 'old', isSignOrderDeal: '0' };
  const served = { ...earlier, isSignOrderDeal: '1', address: 'new' };
  expect(withEdits(served, earlier, { ...earlier, remark: 'mine' })).toEqual({ ...served, remark: 'mine' });
});
