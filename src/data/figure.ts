import { inject, Signal, signal, untracked } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { storedStore } from '#services/session/sessionStore';

/** The figures that a request answers, `undefined` until there are any. */
export type Figure<T, A extends unknown[]> = Signal<T | undefined> & {
  readonly busy: Signal<boolean>;
  /** The newest request brought nothing. */
  readonly failed: Signal<boolean>;
  load(...args: A): Promise<void>;
  /** Changes them by hand; an answer that is still on its way no longer counts. */
  put(value: T | undefined): void;
};

/** Figures that stay until the next answer, whatever is asked: what is drawn from them doesn't blink. */
export interface Lasting<T> {
  /** Stands in the place of figures that could not be had, or that an answer lacks. */
  none: T | undefined;
  /** Told where they could not be had. */
  failure?: string;
}

/**
 * Figures that are asked for again and again. Other arguments, or another store, first empty them; only the newest
 * answer counts, and a failed request changes nothing, nor does one that `counts` rejects. `Lasting` ones are emptied
 * by another store and by a failure instead.
 */
export function figure<T, A extends unknown[]>(
  request: (...args: A) => Promise<Pick<ApiResponse<T>, 'code' | 'data'>>,
  how: ((data: T) => unknown) | Lasting<T> = () => true,
): Figure<T, A> {
  const [counts, lasting] = typeof how === 'function' ? [how] : [() => true, how];
  const value = signal<T | undefined>(undefined);
  const busy = signal(false);
  const failed = signal(false);
  let subject = '';
  let newest = 0;

  function put(next: T | undefined): void {
    newest++;
    value.set(next);
    busy.set(false);
  }

  async function load(...args: A): Promise<void> {
    const next = JSON.stringify([storedStore()?.code, ...(lasting ? [] : args)]);
    put(next === subject ? untracked(value) : undefined); // an effect that loads must not wait for the answer
    subject = next;
    busy.set(true);
    const mine = newest;
    const answer = await request(...args).catch(() => undefined);
    if (mine !== newest) {
      return;
    }
    busy.set(false);
    const succeeded = !!answer && answer.code === 200 && !!counts(answer.data);
    failed.set(!succeeded);
    if (succeeded) {
      value.set(answer.data ?? lasting?.none);
    } else if (lasting) {
      value.set(lasting.none);
      if (lasting.failure) {
        toast.error(lasting.failure);
      }
    }
  }
  return Object.assign(value.asReadonly(), { busy: busy.asReadonly(), failed: failed.asReadonly(), load, put });
}

/** For a tap that needs the figures: where there are none, they are asked for again behind the indicator. A failure is told here. */
export function whenNeeded<T, A extends unknown[]>(figures: Figure<T, A>, failure = '网络异常'): (...args: A) => Promise<T | undefined> {
  const loading = inject(LoadingService);
  return async (...args) => {
    if (!figures()) {
      await loading.during(figures.load(...args), '');
      if (!figures()) {
        toast.error(failure);
      }
    }
    return figures();
  };
}
