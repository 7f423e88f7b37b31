import { Signal, signal, untracked } from '@angular/core';
import { storedStore } from '#services/session/sessionStore';
import type { ApiResponse } from './client';

/** The figures that a request answers, `undefined` until there are any. */
export type Figure<T, A extends unknown[]> = Signal<T | undefined> & {
  load(...args: A): Promise<void>;
  /** Changes them by hand; an answer that is still on its way no longer counts. */
  put(value: T | undefined): void;
};

/**
 * Figures that are asked for again and again. Other arguments, or another store, first empty them; only the newest
 * answer counts, and a failed request changes nothing, nor does one that `counts` rejects.
 */
export function figure<T, A extends unknown[]>(
  request: (...args: A) => Promise<Pick<ApiResponse<T>, 'code' | 'data'>>,
  counts: (data: T) => unknown = () => true,
): Figure<T, A> {
  const value = signal<T | undefined>(undefined);
  let subject = '';
  let newest = 0;

  function put(next: T | undefined): void {
    newest++;
    value.set(next);
  }

  async function load(...args: A): Promise<void> {
    const next = JSON.stringify([storedStore()?.code, ...args]);
    put(next === subject ? untracked(value) : undefined); // an effect that loads must not wait for the answer
    subject = next;
    const mine = newest;
    const answer = await request(...args).catch(() => undefined);
    if (answer && mine === newest && Number(answer.code) === 200 && counts(answer.data)) {
      value.set(answer.data);
    }
  }
  return Object.assign(value.asReadonly(), { load, put });
}
