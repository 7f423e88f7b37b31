import { inject } from '@angular/core';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { Submit, type SubmitOptions } from './submit';

export interface SharedRecordOptions<Served, T> {
  request: () => Promise<ApiResponse<Served | null>>;
  /** Turns what is served into the form's record. */
  read: (served: Served) => T;
  /** What the form holds. */
  record: () => T;
  show: (record: T) => void;
  /** Called while the form holds the record just as it was loaded or saved, such as for `guardEdits`. */
  keep?: () => void;
  /** Whether the record can't be changed any more. Then it is shown without the user's changes, and not saved. */
  isFinal?: (record: T) => boolean;
}

export interface SharedRecord<T> {
  /** For `firstLoad`. */
  load(tell?: typeof refuse): Promise<boolean>;
  /** Loads the record again before something is based on it. Returns whether it is up to date; a failure is shown here. */
  renew(): Promise<boolean>;
  /** Saves the newest record with the user's changes. As `Submit.send`, it returns the answer only if it is a success. */
  save<R>(send: (record: T) => Promise<ApiResponse<R>>, options?: SubmitOptions): Promise<ApiResponse<R> | undefined>;
}

/**
 * The record of a form that is saved as a whole, while others may change it, too. Each load lays the user's own changes over the newest
 * record, so neither the form nor a save brings back what somebody else has replaced. Create it in a field.
 */
export function sharedRecord<Served, T>(options: SharedRecordOptions<Served, T>): SharedRecord<T> {
  const { request, read, record, show, keep, isFinal = () => false } = options;
  const submit = inject(Submit);
  const loading = inject(LoadingService);
  let loaded = record();
  /** What was sent last. It may have been saved although no answer came. */
  let sent = loaded;

  function take(served: Served | null | undefined): boolean {
    if (!served) {
      return false;
    }
    const newest = read(served);
    const edited = isFinal(newest) ? newest : withEdits(newest, loaded, record(), sent);
    show(newest);
    keep?.();
    show(edited);
    loaded = sent = newest;
    return true;
  }

  async function renew(): Promise<boolean> {
    const answer = await submit.send(request());
    const isRenewed = take(answer?.data);
    if (answer && !isRenewed) {
      toast.error('网络异常');
    }
    return isRenewed;
  }

  async function saveNewest<R>(send: (record: T) => Promise<ApiResponse<R>>, how?: SubmitOptions) {
    if (!(await renew()) || isFinal(record())) {
      return undefined;
    }
    sent = record();
    const answer = await submit.send(send(sent), how);
    if (answer) {
      loaded = sent;
      keep?.();
    }
    return answer;
  }

  return {
    async load(tell = refuse) {
      const answer = await request();
      return !tell(answer, 'error') && take(answer.data);
    },
    renew,
    save: (send, how) => loading.during(saveNewest(send, how)), // one indicator for both requests
  };
}

/**
 * The newest record with the user's own changes: what differs between the form and the record as it was loaded. In lists each entry counts
 * for itself, so that what one person adds doesn't replace what another has added. `sent` may have been saved, too.
 */
export function withEdits<T>(newest: T, loaded: T | undefined, edited: T, sent = loaded): T {
  if (isSame(newest, loaded) || isSame(newest, sent)) {
    return edited;
  }
  if (isSame(edited, loaded) && isSame(edited, sent)) {
    return newest;
  }
  if (Array.isArray(edited)) {
    return withEntries(listOf(newest), listOf(loaded), edited, listOf(sent)) as T;
  }
  if (isRecord(edited) && isRecord(newest)) {
    const fields = Object.keys(edited).map(name => [name, withEdits(newest[name], partOf(loaded, name), edited[name], partOf(sent, name))]);
    return { ...newest, ...Object.fromEntries(fields) };
  }
  return isSame(edited, loaded) ? newest : edited;
}

function withEntries(newest: unknown[], loaded: unknown[], edited: unknown[], sent: unknown[]): unknown[] {
  const isIn = (list: unknown[], entry: unknown) => list.some(other => isSame(other, entry));
  const removed = [...loaded, ...sent].filter(entry => !isIn(edited, entry));
  const left = newest.filter(entry => isIn(edited, entry) || !removed.some(other => isServedAs(entry, other)));
  const others = left.filter(entry => !isIn(loaded, entry));
  const own = edited.filter(entry => !isIn(loaded, entry) && !others.some(other => isServedAs(other, entry)));
  return [...left, ...own];
}

/** Whether a served entry is one that the form holds: the server may have added fields to it. */
const isServedAs = (served: unknown, held: unknown) =>
  isRecord(served) && isRecord(held)
    ? Object.entries(held).every(([name, value]) => (value ?? '') === '' || String(served[name]) === String(value))
    : isSame(served, held);

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value && !Array.isArray(value);
const partOf = (value: unknown, name: string) => (isRecord(value) ? value[name] : undefined);
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
