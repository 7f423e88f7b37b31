import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { coverWhile } from './coverWhile';

afterEach(() => void vi.useRealTimers());

it('covers the app only while something takes long, and never for good', () => {
  vi.useFakeTimers();
  let covered = false;
  const loadingStart = vi.fn(() => {
    covered = true;
    return () => (covered = false);
  });
  TestBed.configureTestingModule({ providers: [{ provide: LoadingService, useValue: { loadingStart } }] });
  const busy = signal(false);
  TestBed.runInInjectionContext(() => coverWhile(busy));
  const after = (isBusy: boolean, milliseconds: number) => {
    busy.set(isBusy);
    TestBed.tick();
    vi.advanceTimersByTime(milliseconds);
    return [loadingStart.mock.calls.length, covered];
  };
  expect(after(true, 200)).toEqual([0, false]);
  expect(after(false, 1000)).toEqual([0, false]);
  expect(after(true, 1000)).toEqual([1, true]);
  expect(after(false, 0)).toEqual([1, false]);
  expect(after(true, 30_000)).toEqual([2, false]);
  expect(after(false, 0)).toEqual([2, false]);
});
