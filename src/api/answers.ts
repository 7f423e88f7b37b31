import { toast } from '#services/dialogs/toast';
import type { ApiResponse } from './client';

export interface RefusalOptions {
  /** Shows the text even if the request client has already shown a banner (codes 201 and 500). */
  always?: boolean;
  /** How long the message stays, in milliseconds. */
  stay?: number;
  /** Shown in place of the answer's own text. */
  text?: string;
}

/** Returns whether an answer is a refusal, and shows its text. */
export function refuse({ code, msg }: ApiResponse, how: 'warn' | 'error' = 'warn', { always, stay, text = msg }: RefusalOptions = {}): boolean {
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

/** Wraps a request so that only its newest call counts: a new call ends the earlier one, if it is still pending, with `undefined`. */
export function latest<A extends unknown[], T>(request: (...args: A) => Promise<T>): (...args: A) => Promise<T | undefined> {
  let giveWay = () => {};
  return (...args) => {
    giveWay();
    return Promise.race([request(...args), new Promise<undefined>(resolve => (giveWay = () => resolve(undefined)))]);
  };
}
