import { signal, WritableSignal } from '@angular/core';
import { latest } from './answers';
import type { ApiResponse } from './client';
import { storedStore } from '../services/sessionStore';

/** The figures that a request answers, `undefined` until there are any. */
export interface Figure<T, A extends unknown[]> extends WritableSignal<T | undefined> {
  load(...args: A): Promise<void>;
}

/**
 * Figures that are asked for again and again. Other arguments, or another store, first empty them; only the newest
 * answer counts, and a failed request changes nothing.
 */
export function figure<T, A extends unknown[]>(request: (...args: A) => Promise<Pick<ApiResponse<T>, 'code' | 'data'>>): Figure<T, A> {
  const value = signal<T | undefined>(undefined);
  const ask = latest(request);
  let subject = '';

  async function load(...args: A): Promise<void> {
    const next = JSON.stringify([storedStore()?.code, ...args]);
    if (next !== subject) {
      subject = next;
      value.set(undefined);
    }
    const answer = await ask(...args).catch(() => undefined);
    if (Number(answer?.code) === 200) {
      value.set(answer?.data);
    }
  }
  return Object.assign(value, { load });
}
