import { inject } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { pageMessages, type PageMessages } from './pageMessages';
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
  /** Fields that only make sense together, such as those of a vehicle: if the user has changed one, none of them is anybody else's. */
  together?: string[][];
  /** Whether the record can't be changed any more. Then it is shown without the user's changes, and not saved. */
  isFinal?: (record: T) => boolean;
  /** Takes out of the edited record what can't stand beside the newest one. */
  settle?: (edited: T, newest: T) => T;
}

export interface SharedRecord<T> {
  /** For `firstLoad`. */
  load(tell?: PageMessages['refuse']): Promise<boolean>;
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
  const { request, read, record, show, keep, together, isFinal = () => false, settle = edited => edited } = options;
  const submit = inject(Submit);
  const loading = inject(LoadingService);
  const messages = pageMessages();
  let saved = record();
  /** What was sent last. It may have been saved although no answer came. */
  let sent = saved;

  /** Takes over what is saved by now. The form goes on with the user's changes. */
  function hold(newest: T, edited: T): void {
    show(newest);
    keep?.();
    show(edited);
    saved = sent = newest;
  }

  /** Returns the newest record with the changes that `decided` has. What the user has typed since stays in the form alone. */
  function take(served: Served | null | undefined, decided: T): T | undefined {
    if (!served) {
      return undefined;
    }
    const newest = read(served);
    const withChanges = (form: T) => (isFinal(newest) ? newest : settle(withEdits(newest, saved, form, sent, together), newest));
    const result = withChanges(decided);
    hold(newest, withChanges(record()));
    return result;
  }

  async function renew(busy?: string): Promise<T | undefined> {
    const decided = record();
    const answer = await submit.send(request(), { busy });
    const newest = take(answer?.data, decided);
    if (answer && !newest) {
      toast.error('网络异常');
    }
    return newest;
  }

  async function saveNewest<R>(send: (record: T) => Promise<ApiResponse<R>>, how?: SubmitOptions) {
    const newest = await renew(how?.busy);
    if (!newest || isFinal(newest)) {
      return undefined;
    }
    sent = newest;
    const answer = await submit.send(send(newest), how);
    if (answer) {
      hold(newest, record());
    }
    return answer;
  }

  return {
    async load(tell = messages.refuse) {
      const answer = await request();
      return !tell(answer, 'error') && !!take(answer.data, record());
    },
    renew: async () => !!(await renew()),
    save: (send, how) => loading.during(saveNewest(send, how)), // one indicator for both requests
  };
}

/**
 * The newest record with the user's own changes: what differs between the form and the record as it was loaded. `sent` counts in place of
 * `loaded` where it turns out to have been saved.
 */
export function withEdits<T>(newest: T, loaded: T | undefined, edited: T, sent = loaded, together: string[][] = []): T {
  const isSaved = isSame(sent, newest) || (!loaded && isRecord(newest)); // a new entry may have got further fields
  const before = isSaved ? sent : loaded;
  if (Array.isArray(edited) && (newest || !isSame(before, edited))) {
    const entries = withEdits(byName(newest), byName(before), byName(edited), byName(sent));
    return Object.values(entries).filter(entry => entry !== undefined) as T;
  }
  if (!isRecord(newest) || !isRecord(edited)) {
    return isSame(before, edited) ? newest : edited;
  }
  const merged: Record<string, unknown> = { ...newest };
  for (const name of Object.keys({ ...before, ...sent, ...edited })) {
    merged[name] = withEdits(newest[name], partOf(before, name), edited[name], partOf(sent, name), together);
  }
  for (const group of together.filter(names => names.some(name => !isSame(merged[name], newest[name])))) {
    group.forEach(name => (merged[name] = edited[name]));
  }
  return merged as T;
}

/** What tells the entries of a list apart: the first of these fields that they have. */
const naming = ['name', 'optionalName', 'activityName', 'packageName', 'id'];

/** A list as a record, so that each entry counts for itself: what one person adds doesn't replace what another has added. */
function byName(list: unknown): Record<string, unknown> {
  const entries: Record<string, unknown> = {};
  for (const entry of Array.isArray(list) ? list : []) {
    let name = `=${naming.map(field => partOf(entry, field)).find(Boolean) ?? JSON.stringify(entry, plain)}`;
    while (name in entries) {
      name += '+'; // one more of a kind
    }
    entries[name] = entry;
  }
  return entries;
}

/** The server may send the fields in another order, numbers as texts, and fields without a value or not. */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one, plain) === JSON.stringify(other, plain);
const plain = (_: string, value: unknown) =>
  (value ?? '') === '' ? undefined
  : typeof value === 'number' ? String(value)
  : isRecord(value) ? Object.fromEntries(Object.entries(value).sort(([one], [other]) => (one < other ? -1 : 1)))
  : value;
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value && !Array.isArray(value);
const partOf = (value: unknown, name: string) => (isRecord(value) ? value[name] : undefined);
