import { inject, Signal, signal, untracked } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { storedStore } from '#services/session/sessionStore';

/** The `data` of a request's newest good answer, `undefined` until there is one. */
export type Figure<T, A extends unknown[]> = Signal<T | undefined> & {
  readonly busy: Signal<boolean>;
  /** The newest request brought nothing. */
  readonly failed: Signal<boolean>;
  load(...args: A): Promise<void>;
  /** Repeats the newest request. */
  again(): Promise<void>;
  /** Sets another value. The answer to a pending request then no longer counts. */
  put(value: T | undefined): void;
};

/** Keeps the old value until the next answer, even if something else is asked for: so a chart doesn't flicker. */
export interface Lasting<T> {
  /** The value after a failure, or if an answer has no `data`. */
  none: T | undefined;
  /** Shown after a failure. */
  failure?: string;
}

/**
 * Holds the answer of a request that is sent again and again, such as the figures on a page. A request with other arguments, or for another
 * store, first empties it. Only the newest answer counts. A failure changes nothing, nor does an answer that `counts` rejects. With
 * `Lasting` only another store or a failure replaces the value before the answer comes.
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
  let again = async () => {};

  function put(next: T | undefined): void {
    newest++;
    value.set(next);
    busy.set(false);
    failed.set(false);
  }

  async function load(...args: A): Promise<void> {
    again = () => load(...args);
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
  return Object.assign(value.asReadonly(), { busy: busy.asReadonly(), failed: failed.asReadonly(), load, again: () => again(), put });
}

/** For a tap that needs the value: if there is none, it is requested again, with the busy indicator. A failure is shown here. */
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
