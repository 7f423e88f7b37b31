import { effect, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { figure } from './figure';

test('other arguments empty the figures, a failure keeps them, and only the newest answer counts', async () => {
  const answers: { resolve(answer: { code: number; data: string }): void; reject(): void }[] = [];
  const request = (_scope: string) => new Promise<{ code: number; data: string }>((resolve, reject) => answers.push({ resolve, reject }));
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
