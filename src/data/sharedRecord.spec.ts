import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { sharedRecord, withEdits } from './sharedRecord';

interface Order {
  price?: number | string | null;
  remark?: string;
  extras?: { name: string; price?: number; number?: number; id?: number }[] | null;
  labels?: Record<string, string>;
  faces?: { id: number; status: number }[];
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
  ['an entry that was changed', { extras: [mat] }, { extras: [mat, film] }, { extras: [priced] }, { extras: [priced, film] }],
  ['an entry that lost its price', { extras: [priced] }, { extras: [priced, film] }, { extras: [mat] }, { extras: [mat, film] }],
  ['an entry that both have changed', { extras: [mat] }, { extras: [priced] }, { extras: [{ ...mat, number: 2 }] }, { extras: [{ ...priced, number: 2 }] }],
  ['an entry that the other has removed', { extras: [mat, film] }, { extras: [] }, { extras: [priced, film] }, { extras: [priced] }],
  ['one more of a kind', { extras: [priced] }, { extras: [priced, film] }, { extras: [priced, mat] }, { extras: [priced, film, mat] }],
  ['one less of a kind', { extras: [priced, mat] }, { extras: [priced, mat, film] }, { extras: [priced] }, { extras: [priced, film] }],
])('two people change one record: %s', (_, loaded, newest, edited, expected) => {
  expect(withEdits(newest, loaded, edited)).toEqual(expected);
});

it('what was saved although its answer was lost is neither doubled nor brought back', () => {
  const newest = { price: '9', remark: 'sent', extras: [{ id: 1, ...mat, price: 0 }, film], faces: [{ id: 5, status: 1 }] };
  const sent = { price: 9, remark: 'sent', extras: [{ ...mat, price: undefined }], faces: [{ id: 5, status: 0 }] };
  const retry = (edited: Order) => withEdits<Order>(newest, { remark: 'old', extras: [], faces: [] }, edited, sent);
  expect(retry(sent)).toEqual(newest);
  const emptied = { price: null, remark: 'old', extras: [], faces: [] };
  expect(retry(emptied)).toEqual({ ...emptied, extras: [film] });
});

it('a region of which the user has changed a part has no part of a colleague\'s', () => {
  const place = (province: string, city: string, address: string) => ({ province, city, address });
  const merged = withEdits(place('B', 'b1', 'new'), place('A', 'a1', 'old'), place('A', 'a2', 'old'), undefined, [['province', 'city']]);
  expect(merged).toEqual(place('A', 'a2', 'new'));
});

it('what is typed while a save is on its way is neither sent half nor counts as saved', async () => {
  TestBed.configureTestingModule({ providers: [{ provide: LoadingService, useValue: { during: (work: Promise<unknown>) => work } }] });
  const form = signal<Order>({});
  const type = (remark: string) => form.update(order => ({ ...order, remark }));
  let data: Order = { price: 9, remark: 'old' };
  let kept: Order | undefined;
  const shared = TestBed.runInInjectionContext(() => sharedRecord<Order, Order>({
    request: async () => ({ code: 200, msg: '', data }), read: order => order, record: form, show: order => form.set(order), keep: () => (kept = form()),
  }));
  await shared.load();
  type('mine');
  data = { price: 8, remark: 'old' };
  const sent: Order[] = [];
  const saved = shared.save(async order => {
    sent.push(order);
    type('mine, too');
    return { code: 200, msg: '', data: null };
  });
  type('mine, t');
  await saved;
  expect([sent, kept, form()]).toEqual([[{ price: 8, remark: 'mine' }], { price: 8, remark: 'mine' }, { price: 8, remark: 'mine, too' }]);
});
