import { inject, Signal, signal } from '@angular/core';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { todayString } from '#services/dates';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { unanswered } from '#services/http';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { pageMessages } from './pageMessages';

/** The `data` of a request's newest good answer, `undefined` until there is one. */
export type Figure<T, A extends unknown[]> = Signal<T | undefined> & {
  readonly busy: Signal<boolean>;
  /** The newest request brought nothing. */
  readonly failed: Signal<boolean>;
  /** Resolves with the answer if the request was refused. */
  load(...args: A): Promise<ApiResponse | undefined>;
  /** Repeats the newest request. */
  again(): Promise<ApiResponse | undefined>;
  /** Repeats it if it has failed, or was sent on another day. For a page that is entered: while it opens, nothing is repeated. */
  renew(): void;
  /** Sets another value. The answer to a pending request then no longer counts. */
  put(value: T | undefined): void;
};

export interface FigureOptions<T> {
  /** Whether an answer's `data` counts. If not, the request has failed. */
  counts?: (data: T) => unknown;
  /**
   * For charts, which must not flicker: the old value stays until the next answer, even if something else is asked for. After a
   * failure, and where an answer has no `data`, it is this one.
   */
  none?: T;
  /** Shows the text of a refusal. */
  refusal?: 'warn' | 'error';
  /** Shown after any failure. */
  failure?: string;
}

/**
 * Holds the answer of a request that is sent again and again, such as the figures on a page. A request with other arguments, or for another
 * store, first empties it. Only the newest answer counts, and a failure changes nothing; it is told only while the page
 * is in sight. Create it in a field.
 */
export function figure<T, A extends unknown[]>(
  request: (...args: A) => Promise<Pick<ApiResponse<T>, 'code' | 'data'> & { msg?: string }>,
  { counts = () => true, none, refusal, failure }: FigureOptions<T> = {},
): Figure<T, A> {
  const page = inject(PageStack, { optional: true });
  const messages = pageMessages();
  const value = signal<T | undefined>(undefined);
  const busy = signal(false);
  const failed = signal(false);
  let subject = '';
  let day: string | undefined;
  let newest = 0;
  let again = () => load(...([] as unknown[] as A)); // only a request without arguments is repeated before it was ever sent

  async function load(...args: A): Promise<ApiResponse | undefined> {
    again = () => load(...args);
    day = todayString();
    const before = subject;
    subject = JSON.stringify([storedStore()?.code, ...(none === undefined ? args : [])]);
    if (subject !== before) {
      value.set(undefined);
    }
    busy.set(true);
    failed.set(false);
    const mine = ++newest;
    const answer = await request(...args).catch(unanswered);
    if (mine !== newest) {
      return undefined;
    }
    const succeeded = answer?.code === 200 && !!counts(answer.data);
    busy.set(false);
    failed.set(!succeeded);
    if (succeeded || none !== undefined) {
      value.set((succeeded ? answer.data : undefined) ?? none);
    }
    const refused = answer && answer.code !== 200 ? { msg: '', ...answer } : undefined;
    if (refused && refusal) {
      messages.refuse(refused, refusal);
    }
    if (!succeeded && failure) {
      messages.error(failure);
    }
    return refused;
  }

  function renew(): void {
    if (page?.opened !== false && day && (failed() || day !== todayString())) {
      void again();
    }
  }

  function put(next: T | undefined): void {
    newest++;
    value.set(next);
    busy.set(false);
    failed.set(false);
  }

  return Object.assign(value.asReadonly(), { busy: busy.asReadonly(), failed: failed.asReadonly(), load, again: () => again(), renew, put });
}

/** For a tap that needs the value: if there is none, it is requested, with the busy indicator. A failure is shown here. */
export function whenNeeded<T, A extends unknown[]>(figures: Figure<T, A>, failure = '网络异常'): () => Promise<T | undefined> {
  const loading = inject(LoadingService);
  return async () => {
    if (!figures()) {
      const refused = await loading.during(figures.again(), '');
      if (refused) {
        refuse(refused, 'error');
      } else if (!figures()) {
        toast.error(failure);
      }
    }
    return figures();
  };
}
