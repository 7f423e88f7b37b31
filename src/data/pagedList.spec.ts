import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type ApiResponse, decided } from '#api/client';
import { today } from '#services/dates';
import { RequestFailure } from '#services/http';
import { PageStack } from '#services/navigation/pageStack';
import { pagedList as createList, PagedListOptions } from './pagedList';
import { pageMessages } from './pageMessages';

const pagedList: typeof createList = (...how) => TestBed.runInInjectionContext(() => createList(...how));

/** The requests of a list, each answered when the test says so. */
function fakeRequests() {
  const asked: { query: unknown[]; answer(data: unknown, code?: number, msg?: string): Promise<void>; fail(): Promise<void> }[] = [];
  const load = (...query: unknown[]) =>
    new Promise<ApiResponse>((resolve, reject) => {
      asked.push({
        query,
        answer: (data, code = 200, msg = '') => settle(() => resolve({ code, msg, data })),
        fail: () => settle(() => reject(new RequestFailure('网络异常', 'GET', '/'))),
      });
    });
  return { asked, load };
}

async function settle(act: () => void): Promise<void> {
  act();
  await new Promise(resolve => setTimeout(resolve));
}

const numbers = (from: number, count: number) => Array.from({ length: count }, (_, index) => from + index);
const control = () => ({ complete: vi.fn<(succeeded: boolean) => void>() });

it('applies only the newest answer, and a dropped one still ends its control', async () => {
  const { asked, load } = fakeRequests();
  const list = pagedList<number>(load);
  const pull = control();
  list.refresh(pull);
  list.reload('新');
  await asked[1].answer({ rows: [2], total: 1 });
  await asked[0].answer({ rows: [1], total: 9 });
  expect(list.rows()).toEqual([2]);
  expect([list.total(), list.more(), list.busy()]).toEqual([1, false, false]);
  expect(pull.complete.mock.calls).toEqual([[true]]);
});

it('asks for a failed page again and keeps what it holds', async () => {
  const { asked, load } = fakeRequests();
  const list = pagedList<number>(load, { step: 10 });
  const scroll = control();
  const more = () => settle(() => list.loadMore(scroll));
  list.reload();
  await asked[0].answer({ rows: numbers(0, 10), total: 12 });
  await more();
  await asked[1].fail();
  await more();
  await asked[2].answer(null, 500);
  await more();
  await asked[3].answer({ rows: [10, 11], total: 12 });
  expect(asked.map(({ query }) => query[0])).toEqual([0, 10, 10, 10]);
  expect(scroll.complete.mock.calls).toEqual([[false], [false], [true]]);
  expect(list.rows()).toEqual(numbers(0, 12));
  expect(list.more()).toBe(false);

  list.refresh(scroll);
  await asked[4].fail();
  expect([list.rows().length, list.total(), list.more()]).toEqual([12, 12, false]);
});

it('locks the rows that a search or a decision replaces until theirs are there, but not for a pull or a return', async () => {
  const { asked, load } = fakeRequests();
  const list = pagedList<number>(load, { step: 10 });
  const more = () => settle(() => list.loadMore(control()));
  const state = () => [list.rows(), list.total(), list.stale()];
  list.reload();
  await asked[0].answer({ rows: [1], total: 1 });
  list.reload();
  expect(list.stale()).toBe(false);
  list.refresh(control());
  await asked[2].fail();
  expect(state()).toEqual([[1], 1, false]);

  list.reload('张');
  expect(state()).toEqual([[1], 1, true]);
  list.refresh(control()); // it overtakes the search
  await asked[4].fail();
  expect([...state(), list.more()]).toEqual([[1], undefined, true, true]);
  await more();
  expect(asked[5].query.slice(0, 2)).toEqual([0, '张']);
  await asked[5].answer({ rows: [2], total: 1 });
  expect(state()).toEqual([[2], 1, false]);

  list.reload('李');
  list.reload('张');
  expect(list.stale()).toBe(false);
  await asked[7].answer({ rows: [2], total: 1 });

  await decided(Promise.resolve());
  list.refresh(control());
  expect(list.stale()).toBe(false);
  list.reload();
  expect(list.stale()).toBe(true);
  await asked[9].answer(null, 400);
  expect(list.stale()).toBe(true);
  await more();
  await asked[10].answer({ rows: [], total: 0 });
  expect(state()).toEqual([[], 0, false]);

  let end = () => {};
  const decision = decided(new Promise<void>(resolve => (end = resolve)));
  list.reload();
  await asked[11].answer({ rows: [3], total: 1 }); // perhaps from before the decision
  end();
  await decision;
  list.reload();
  expect(list.stale()).toBe(true);
});

it('tells once, and only on its own page, that what was asked for can\'t be had', async () => {
  const { asked, load } = fakeRequests();
  const stack = { leaving: false, atRest: signal(true) };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: stack }] });
  const lists = [pagedList<number>(load), pagedList<number>(load)];
  document.querySelectorAll('ion-toast').forEach(shown => shown.remove());
  const toasts = () => [...document.querySelectorAll('ion-toast')].map(({ message }) => message);
  lists.forEach(list => list.reload());
  await Promise.all(asked.map(request => request.answer({ rows: [], total: 0 }))); // also where the last search has found nothing
  lists.forEach(list => list.reload('张'));
  await Promise.all(asked.slice(2).map(request => request.answer(null, 400, '请输入完整的手机号')));
  lists.forEach(list => list.reload('李'));
  await Promise.all(asked.slice(4).map(request => request.fail()));
  lists[0].reload('王');
  stack.leaving = true;
  await asked[6].answer(null, 400, '请稍后再试');
  expect(toasts()).toEqual(['请输入完整的手机号', '网络异常']);
  expect(TestBed.runInInjectionContext(pageMessages).refuse({ code: 400, msg: '', data: null })).toBe(true); // also out of sight
});

it('loads anew on another day, once it is in sight, and never adds the next day\'s rows to those of the day before', async () => {
  vi.useFakeTimers({ now: new Date(2027, 0, 1, 18), toFake: ['Date'] });
  const { asked, load } = fakeRequests();
  const page = { onTop: true, atRest: signal(true) };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: page }] });
  const list = pagedList<number>(load);
  list.reload('张');
  await asked[0].answer({ rows: [1], total: 9 });
  vi.setSystemTime(new Date(2027, 0, 2, 0, 1));
  await settle(() => list.loadMore(control()));
  expect(asked[1].query.slice(0, 2)).toEqual([1, '张']);
  await asked[1].answer({ rows: [2], total: 9 });
  expect(list.rows()).toEqual([2]);

  vi.setSystemTime(new Date(2027, 0, 3, 8));
  page.atRest.set(false);
  today.set('2027-01-03');
  TestBed.tick();
  expect(asked).toHaveLength(2);
  page.atRest.set(true);
  TestBed.tick();
  expect(asked[2].query.slice(0, 2)).toEqual([1, '张']);
  vi.useRealTimers();
});

it('repeats for further pages the search and the filter that filled the list', async () => {
  const { asked, load } = fakeRequests();
  let level = 'H';
  const list = pagedList<number, string>(load, { filter: () => level });
  const scroll = control();
  const more = () => settle(() => list.loadMore(scroll));
  list.reload('张');
  await more(); // the first page is still awaited
  expect(scroll.complete.mock.calls).toEqual([[true]]);
  await asked[0].answer({ rows: [1], total: 9 });
  level = 'A';
  list.forget();
  await more();
  await more(); // one at a time
  await asked[1].answer({ rows: [2], total: 9 });
  expect(list.rows()).toEqual([1, 2]);
  list.reload('李');
  await asked[2].fail();
  list.forget();
  await more(); // the user asks for it again
  expect(asked.map(({ query }) => query)).toEqual([[1, '张', 'H'], [2, '张', 'H'], [1, '李', 'A'], [1, '李', 'A']]);
});

it('misses and repeats no row while the user and colleagues take rows away, and keeps those that it has', async () => {
  const served = numbers(0, 45);
  const page = async (from: number, total?: number): Promise<ApiResponse> => ({ code: 200, msg: '', data: { rows: served.slice(from, from + 10), total } });
  const decide = (...gone: number[]) => decided(Promise.resolve(gone.forEach(row => served.splice(served.indexOf(row), 1))));
  const list = pagedList<number>(from => page(from, served.length), { step: 10, id: row => row });
  const shown = (rows = list.rows()) => [...rows].sort((a, b) => a - b);
  const more = async (of = list) => {
    const held = of.rows().length;
    await new Promise(complete => of.loadMore({ complete }));
    expect(of.rows().length > held || !of.more()).toBe(true); // else the user waits at the end
  };
  await settle(() => list.reload());
  await more();
  await decide(3);
  await decide(); // takes none
  await more();
  expect(list.rows()).toEqual(numbers(0, list.rows().length));
  served.splice(0, 3); // by a colleague
  await more();
  expect(shown()).toEqual(numbers(0, shown().length));
  for (const row of numbers(4, 12)) {
    await decide(row);
  }
  while (list.more()) {
    await more();
  }
  expect(shown()).toEqual(numbers(0, 45));

  // also past a page that is on its way; the number of a page doesn't tell how far
  for (const { step, count, gone } of [{ step: 1, count: 35, gone: 8 }, { step: 1, count: 15, gone: 8 }, { step: 10, count: 11, gone: 1 }]) {
    served.splice(0, 45, ...numbers(0, count));
    const load = (position: number) => settle(() => {}).then(() => page(step === 1 ? position * 10 - 10 : position));
    const moving = pagedList<number>(load, { step, id: row => row, ends: 'empty' });
    await settle(() => moving.reload());
    const onItsWay = new Promise(complete => moving.loadMore({ complete }));
    await decide(...numbers(0, gone));
    await onItsWay;
    while (moving.more()) {
      await more(moving);
    }
    expect(shown(moving.rows())).toEqual(numbers(0, count));
  }
});

it.each<[name: string, options: PagedListOptions<number, void>, pages: unknown[], positions: number[]]>([
  ['total', { step: 10 }, [{ rows: numbers(0, 10), total: 11 }, { rows: [10], total: 11 }], [0, 10]],
  ['total, which the rows never reach', {}, [{ rows: [1], total: 3 }, { rows: [], total: 3 }], [1, 2]],
  ['hasNextPage', {}, [{ list: [1], hasNextPage: true }, { list: [2], hasNextPage: false }], [1, 2]],
  ['a page that is not full', { first: 0, size: 2 }, [[1, 2], [3]], [0, 1]],
  ['an empty page', { ends: 'empty', step: 5 }, [{ rows: [1] }, { rows: [2] }, { rows: [] }], [0, 5, 10]],
  ['a page that is not full, where there is no total', { step: 2 }, [{ rows: [1, 2] }, { rows: [3] }], [0, 2]],
  ['a page that is not full, whatever its total says', { ends: 'short', step: 2 }, [{ rows: [1, 2], total: 0 }, { rows: [3], total: 9 }], [0, 2]],
  ['a success without data', {}, [null], [1]],
  ['an empty first page', {}, [{ list: [], hasNextPage: true }], [1]],
  ['an unpaged answer', { ends: 'first', size: 2 }, [[1, 2, 3]], [1]],
])('ends with %s', async (_, options, pages, positions) => {
  const { asked, load } = fakeRequests();
  const list = pagedList<number>(load, options);
  list.reload();
  for (const [index, page] of pages.entries()) {
    expect(list.more()).toBe(true);
    await asked[index].answer(page);
    await settle(() => list.loadMore(control()));
  }
  expect(list.more()).toBe(false);
  expect(asked.map(({ query }) => query[0])).toEqual(positions);
});
