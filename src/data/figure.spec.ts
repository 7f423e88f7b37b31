import { effect, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test, vi } from 'vitest';
import { RequestFailure } from '#services/http';
import { PageStack } from '#services/navigation/pageStack';
import { figure as createFigure } from './figure';

const figure: typeof createFigure = (...how) => TestBed.runInInjectionContext(() => createFigure(...how));

test('other arguments empty the figures, a failure keeps them, and only the newest answer counts', async () => {
  const answers: { resolve(answer: { code: number; data: string }): void; reject(): void }[] = [];
  const request = (_scope: string) => new Promise<{ code: number; data: string }>((resolve, reject) => answers.push({ resolve, reject: () => reject(new RequestFailure('', 'GET', '/')) }));
  const figures = figure(request);
  const settled = () => new Promise(done => setTimeout(done));

  void figures.load('store');
  answers[0].resolve({ code: 200, data: 'store' });
  await settled();
  void figures.load('store');
  answers[1].reject();
  await settled();
  void figures.load('store');
  answers[2].resolve({ code: 400, data: '' });
  await settled();
  expect(figures()).toBe('store');

  void figures.load('region');
  expect(figures()).toBeUndefined();
  void figures.load('all');
  answers[4].resolve({ code: 200, data: 'all' });
  answers[3].resolve({ code: 200, data: 'region' });
  await settled();
  expect(figures()).toBe('all');

  void figures.load('one');
  answers[5].reject();
  await settled();
  expect([figures(), figures.failed()]).toEqual([undefined, true]);
  void figures.again();
  expect(figures.failed()).toBe(false);
  answers[6].resolve({ code: 200, data: 'one' });
  await settled();
  expect(figures()).toBe('one');
});

test('lasting figures stay until the answer; a failure or another store empties them', async () => {
  const answers: (() => void)[] = [];
  const figures = figure(
    (answer: { code: number; data: string | null } | undefined) =>
      new Promise<{ code: number; data: string | null }>((resolve, reject) => answers.push(() => (answer ? resolve(answer) : reject(new RequestFailure('', 'GET', '/'))))),
    { none: 'none' },
  );
  const answer = async () => {
    answers.pop()!();
    await new Promise(done => setTimeout(done));
    return [figures(), figures.failed(), figures.busy()];
  };
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  for (const [served, shown, failed] of [
    [{ code: 200, data: 'first' }, 'first', false],
    [{ code: 400, data: 'refusal' }, 'none', true],
    [{ code: 200, data: 'second' }, 'second', false],
    [undefined, 'none', true],
    [{ code: 200, data: null }, 'none', false],
    [{ code: 200, data: 'third' }, 'third', false],
  ] as const) {
    const before = figures();
    void figures.load(served);
    expect([figures(), figures.busy()]).toEqual([before, true]);
    expect(await answer()).toEqual([shown, failed, false]);
  }
  localStorage.setItem('storeSelectInfo', '{"code":"S02"}');
  void figures.load(undefined);
  expect(figures()).toBeUndefined();
  localStorage.clear();
});

test('an effect that loads does not run again with the answer', async () => {
  const asked: number[] = [];
  const figures = figure(async () => ({ code: 200, data: asked.push(asked.length) }));
  const again = signal(0);
  TestBed.runInInjectionContext(() => effect(() => {
    again();
    void figures.load();
  }));
  for (const run of [1, 2]) {
    again.set(run);
    TestBed.tick();
    await new Promise(done => setTimeout(done));
    TestBed.tick();
  }
  expect(asked).toHaveLength(2);
});

test('a renewal repeats what has failed, or is of another day, but not while the page opens', async () => {
  const page = { opened: false };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: page }] });
  vi.useFakeTimers({ now: new Date(2027, 0, 1, 18), toFake: ['Date'] });
  const codes = [200, 400, 200, 400, 200];
  const asked: string[] = [];
  const figures = figure(async (scope: string) => ({ code: codes[asked.push(scope) - 1], data: scope }));
  const renew = async () => {
    figures.renew();
    await new Promise(done => setTimeout(done));
    return asked.length;
  };
  expect(await renew()).toBe(0);
  await figures.load('store');
  expect(await renew()).toBe(1);
  await figures.load('all');
  expect(await renew()).toBe(2);
  page.opened = true;
  expect([await renew(), await renew()]).toEqual([3, 3]);
  vi.setSystemTime(new Date(2027, 0, 2, 8));
  expect(await renew()).toBe(4);
  expect(figures()).toBe('all'); // yesterday's say more than none
  expect([await renew(), await renew()]).toEqual([5, 5]);
  expect(asked).toEqual(['store', 'all', 'all', 'all', 'all']);
  vi.useRealTimers();
});
