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
  /** Takes out of the edited record what can't stand beside the newest one. */
  settle?: (edited: T, newest: T) => T;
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
  const { request, read, record, show, keep, isFinal = () => false, settle = edited => edited } = options;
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
    const edited = isFinal(newest) ? newest : settle(withEdits(newest, loaded, record(), sent), newest);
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
  if (isSame(edited, loaded) && isSame(edited, sent)) {
    return newest;
  }
  if (isSame(newest, loaded) || isSame(newest, sent)) {
    return edited;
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
  const gone = [...minus(loaded, edited), ...minus(minus(sent, loaded), edited)];
  const left = minus(newest, gone, isServedAs);
  const others = minus(left, loaded, isServedAs);
  const own = minus(minus(edited, loaded), others, (entry, served) => isServedAs(served, entry));
  // what both have changed is no longer found among the newest
  for (const before of minus(gone, newest, (entry, served) => isServedAs(served, entry))) {
    const [theirs, mine] = [others, own].map(list => list.find(entry => isNamedAs(entry, before)));
    if (theirs && mine) {
      left[left.indexOf(theirs)] = withEdits(theirs, before, mine);
      own.splice(own.indexOf(mine), 1);
    }
  }
  return [...left, ...own];
}

/** The entries that are left when each of `taken` takes away one: the same, or else one that is meant. */
function minus(entries: unknown[], taken: unknown[], isMeant = isSame): unknown[] {
  const rest = [...entries];
  for (const other of taken) {
    const match = [isSame, isMeant].map(fits => rest.findIndex(entry => fits(entry, other))).find(place => place >= 0);
    rest.splice(match ?? rest.length, 1);
  }
  return rest;
}

/** Whether a served entry is one that the form holds: the server may have added fields to it, and 0 where there was no value. */
const isServedAs = (served: unknown, held: unknown) =>
  isRecord(served) && isRecord(held)
    ? Object.entries(held).every(([name, value]) => isSame(served[name], value) || isSame(served[name], value || 0))
    : isSame(served, held);

const isNamedAs = (entry: unknown, other: unknown) => !!partOf(entry, 'name') && partOf(entry, 'name') === partOf(other, 'name');

/** The server may send the fields in another order, numbers as texts, and fields without a value or not. */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one, plain) === JSON.stringify(other, plain);
const plain = (_: string, value: unknown) =>
  (value ?? '') === '' ? undefined
  : typeof value === 'number' ? String(value)
  : isRecord(value) ? Object.fromEntries(Object.entries(value).sort(([one], [other]) => (one < other ? -1 : 1)))
  : value;
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value && !Array.isArray(value);
const partOf = (value: unknown, name: string) => (isRecord(value) ? value[name] : undefined);
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
