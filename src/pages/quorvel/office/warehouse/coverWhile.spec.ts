import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { coverWhile } from './coverWhile';

afterEach(() => void vi.useRealTimers());

it('covers the app only while something takes long, and never for good', () => {
  vi.useFakeTimers();
  const loading = { loadingStart: vi.fn(), loadingEnd: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: LoadingService, useValue: loading }] });
  const busy = signal(false);
  TestBed.runInInjectionContext(() => coverWhile(busy));
  const after = (isBusy: boolean, milliseconds: number) => {
    busy.set(isBusy);
    TestBed.tick();
    vi.advanceTimersByTime(milliseconds);
    return [loading.loadingStart, loading.loadingEnd].map(({ mock }) => mock.calls.length);
  };
  expect(after(true, 200)).toEqual([0, 0]);
  expect(after(false, 1000)).toEqual([0, 0]);
  expect(after(true, 1000)).toEqual([1, 0]);
  expect(after(false, 0)).toEqual([1, 1]);
  expect(after(true, 30_000)).toEqual([2, 2]);
  expect(after(false, 0)).toEqual([2, 2]);
});
