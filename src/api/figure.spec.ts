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
