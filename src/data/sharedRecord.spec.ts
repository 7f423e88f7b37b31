import { withEdits } from './sharedRecord';

interface Order {
  price?: number | null;
  remark?: string;
  extras?: { name: string; price?: number; id?: number }[] | null;
  labels?: Record<string, string>;
}

const mat = { name: '脚垫' };
const film = { name: '贴膜' };
const priced = { ...mat, price: 9 };

it.each<[string, Order, Order, Order, Order]>([
  ['a field', { price: 9, remark: 'old' }, { price: 8, remark: 'old' }, { price: 9, remark: 'mine' }, { price: 8, remark: 'mine' }],
  ['a field that both have changed', { price: 9 }, { price: 8 }, { price: 7 }, { price: 7 }],
  ['a field that was emptied', { price: 9, remark: 'old' }, { price: 9, remark: 'new' }, { price: null, remark: 'old' }, { price: null, remark: 'new' }],
  ['nothing, while a list has gone', { price: 9, extras: [] }, { price: 8, extras: null }, { price: 9, extras: [] }, { price: 8, extras: null }],
  ['nothing, of a record without a value', {}, { remark: '' }, {}, { remark: '' }],
  ['fields of a field', { labels: { a: '1', b: '1' } }, { labels: { a: '2', b: '1' } }, { labels: { a: '1', b: '3' } }, { labels: { a: '2', b: '3' } }],
  ['what both have added', { extras: null }, { extras: [mat] }, { extras: [film] }, { extras: [mat, film] }],
  ['what one has added and the other removed', { extras: [mat] }, { extras: [mat, film] }, { extras: [] }, { extras: [film] }],
  ['an entry that was changed', { extras: [mat] }, { extras: [mat, film] }, { extras: [priced] }, { extras: [film, priced] }],
  ['an entry that lost its price', { extras: [priced] }, { extras: [priced, film] }, { extras: [mat] }, { extras: [film, mat] }],
  ['one more of a kind', { extras: [priced] }, { extras: [priced, film] }, { extras: [priced, mat] }, { extras: [priced, film, mat] }],
  ['one less of a kind', { extras: [priced, mat] }, { extras: [priced, mat, film] }, { extras: [priced] }, { extras: [priced, film] }],
])('two people change one record: %s', (_, loaded, newest, edited, expected) => {
  expect(withEdits(newest, loaded, edited)).toEqual(expected);
});

it('what was saved although its answer was lost is neither doubled nor brought back', () => {
  const newest = { remark: 'sent', extras: [{ id: 1, ...mat, price: 0 }, film] };
  const unpriced = { ...mat, price: undefined };
  const retry = (edited: Order) => withEdits<Order>(newest, { remark: 'old', extras: [] }, edited, { remark: 'sent', extras: [unpriced] });
  expect(retry({ remark: 'sent', extras: [unpriced] })).toEqual(newest);
  expect(retry({ remark: 'old', extras: [] })).toEqual({ remark: 'old', extras: [film] });
});
