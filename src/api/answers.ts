import { toast } from '#services/dialogs/toast';
import type { ApiResponse } from './client';

/**
 * Whether an answer is a refusal; if so, its text is shown, or the one given. Where the request client has already shown a banner, for the
 * code 500 and the texts of 201, that happens only where it is wanted `always`.
 */
export function refuse({ code, msg }: ApiResponse, how: 'warn' | 'error' = 'warn', always = false, stay?: number, text = msg): boolean {
  if (code === 200) {
    return false;
  }
  if (always || !(code === 500 || (code === 201 && msg))) {
    toast[how](text, stay);
  }
  return true;
}

/**
 * Wraps a request of which only the newest answer counts: an answer, or a failure, that a newer call has
 * overtaken becomes `undefined`.
 */
export function latest<A extends unknown[], T>(request: (...args: A) => Promise<T>): (...args: A) => Promise<T | undefined> {
  let newest = 0;
  return async (...args) => {
    const mine = ++newest;
    try {
      const answer = await request(...args);
      return mine === newest ? answer : undefined;
    } catch (failure) {
      if (mine === newest) {
        throw failure;
      }
      return undefined;
    }
  };
}
