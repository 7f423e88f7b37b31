import { TestBed } from '@angular/core/testing';
import { pagedList } from '#data/pagedList';
import { listWithin } from './listWithin';

it('gives lists that are answered together an end and total each', async () => {
  type Groups = Record<'short' | 'long' | 'none', { rows: number[]; total: number }>;
  let data: unknown;
  const all = TestBed.runInInjectionContext(() => pagedList<Groups>(async () => ({ code: data ? 200 : 400, msg: '', data }), {
    step: 2, ends: 'empty', read: groups => ({ rows: [groups as Groups] }),
  }));
  const [short, long, none] = (['short', 'long', 'none'] as const).map(name => listWithin(all, groups => groups[name]));
  const state = () => [short, long, none].map(list => [list.rows(), list.total(), list.more()]);
  const answer = async (groups: unknown, ask: () => void) => {
    data = groups;
    ask();
    await new Promise(resolve => setTimeout(resolve));
  };
  const more = () => long.loadMore({ complete() {} });
  await answer({ short: { rows: [1], total: 1 }, long: { rows: [5, 6], total: 4 }, none: null }, () => all.reload());
  expect(state()).toEqual([[[1], 1, false], [[5, 6], 4, true], [[], 0, false]]);
  await answer({ short: { rows: [], total: 1 }, long: { rows: [7], total: 4 } }, more);
  expect(state()).toEqual([[[1], 1, false], [[5, 6, 7], 4, true], [[], 0, false]]);
  await answer({ long: { rows: [], total: 4 } }, more);
  expect(state()[1]).toEqual([[5, 6, 7], 4, false]);

  await answer(undefined, () => all.reload('张'));
  expect(state().map(([, total]) => total)).toEqual([undefined, undefined, undefined]);
  await answer({ long: { rows: [1, 2] } }, () => all.reload());
  expect(state()[1]).toEqual([[1, 2], undefined, true]); // nobody has counted them
});
