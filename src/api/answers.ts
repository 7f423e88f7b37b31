import { toast } from '#services/dialogs/toast';
import type { ApiResponse } from './client';

/**
 * Returns whether an answer is a refusal, and shows its text or the given one. For the code 500, and for 201 with a text, the request
 * client has already shown a banner: then only `always` shows the text, too.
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

/** For endpoints that send rows, a record or a text with any code: an answer that holds some is a success. */
export async function underAnyCode<T>(request: Promise<ApiResponse<T>>): Promise<ApiResponse<T>> {
  const answer = await request;
  const content = (answer.data as { data?: unknown } | null | undefined)?.data ?? answer.data;
  return Object.values(content ?? {}).some(part => part != null) ? { ...answer, code: 200 } : answer;
}

/**
 * Wraps a request so that only its newest call counts: earlier calls that are still pending return `undefined`, whether they succeed
 * or fail.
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
