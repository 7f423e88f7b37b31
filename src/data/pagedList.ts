import { computed, effect, inject, signal, Signal, untracked } from '@angular/core';
import { latest } from '#api/answers';
import { type ApiResponse, decisionCount } from '#api/client';
import type { Rows } from '#api/records';
import { today, todayString } from '#services/dates';
import { unanswered } from '#services/http';
import { PageStack } from '#services/navigation/pageStack';
import { pageMessages } from './pageMessages';

export interface RowPage<Row> {
  rows: Row[];
  total?: number | null;
  hasNext?: boolean;
}

/** What shows the course of a request, such as a pull. It is told of the end whatever becomes of the request. */
export interface ListControl {
  complete(succeeded: boolean): void;
}

export interface Refreshable {
  refresh(control: ListControl): void;
}

export interface PagedList<Row> extends Refreshable {
  readonly rows: Signal<Row[]>;
  /** As the server counts them; `undefined` while it hasn't told. */
  readonly total: Signal<number | undefined>;
  readonly more: Signal<boolean>;
  /** A reload is on its way; pulls and load more show that themselves. */
  readonly busy: Signal<boolean>;
  /** The newest request brought nothing. */
  readonly failed: Signal<boolean>;
  /**
   * The rows are not those that the user has asked for: others are searched for, or something was decided since. They stay in
   * sight and can be opened, but nothing may be decided about them.
   */
  readonly stale: Signal<boolean>;
  /** Loads the first page; without a keyword the one in force stays. */
  reload(keyword?: string): void;
  /** Drops the keyword without a request: the next first page goes without it, while load more repeats the one that filled the rows. */
  forget(): void;
  /** Another list is searched or filtered, and this one should match that, too, once it is shown. */
  outdate(keyword: string): void;
  /** Loads the rows that the user has asked for, unless they are shown or on their way. */
  catchUp(): void;
  loadMore(control: ListControl): void;
}

export interface PagedListOptions<Row, F> {
  /** 1 for page numbers, else the rows by which an offset grows. */
  step?: number;
  /** The first position: 1 for page numbers, 0 for offsets. */
  first?: number;
  /** When there is more after a page that has rows; an empty page always ends the list. */
  more?: keyof typeof MORE;
  /** Rows of a full page. */
  size?: number;
  /**
   * What tells a row from all others. With it rows that leave the list meanwhile, so that those to come move up, cost none of these, and
   * none shows twice. By page numbers the total must not be what ends the list, since it counts no row that has gone.
   */
  id?: (row: Row) => unknown;
  /** What the rows are filtered by: read for each first page, repeated for the pages after it. */
  filter?: () => F;
  /** Asks for the total where that is a request of its own, sent with each page: neither waits for the other, nor fails with it. */
  count?: (position: number, keyword: string, filter: F) => Promise<ApiResponse<{ total?: number } | null>>;
  /** Takes the rows out of an answer's `data`; without a page the answer counts as failed. */
  read?: (data: unknown) => RowPage<Row> | undefined;
  /** Shows the text of a refusal, whatever was asked for. One of a reload always shows once the list has loaded. */
  refusal?: 'warn' | 'error';
  /** Also where the request client has shown a banner (codes 201 and 500). */
  always?: boolean;
  /** The rows go as soon as another first page is asked for, and stay away if it fails. */
  blank?: boolean;
}

interface Progress extends RowPage<unknown> {
  /** The rows up to the end of this page. */
  held: number;
  size: number;
}

const isFull = ({ rows, size }: Progress) => rows.length >= size;

const MORE = {
  hasNext: ({ hasNext }: Progress) => !!hasNext,
  total: (page: Progress) => (page.total == null ? isFull(page) : page.held < page.total),
  /** As `total`, but a first page never ends the list. */
  totalLater: (page: Progress) => page.held === page.rows.length || MORE.total(page),
  full: isFull,
  any: () => true,
  /** The request isn't paged. */
  none: () => false,
};

/** What a first page is asked for with. The pages after it repeat it. */
interface Query<F> {
  keyword: string;
  filter: F;
  /** The user's decisions until then: later ones may have changed the rows. */
  decisions: number;
  day: string;
}

const same = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/**
 * The rows of a request that is answered in pages. Only the newest request counts, and a failed one changes nothing. Create it in a field:
 * a refusal or failure is told only while the list's page is in sight, and on another day the list loads anew.
 */
export function pagedList<Row, F = void>(
  load: (position: number, keyword: string, filter: F) => Promise<ApiResponse>,
  options: PagedListOptions<Row, F> = {},
): PagedList<Row> {
  const { step = 1, first = step === 1 ? 1 : 0, more: rule = 'total', size = step === 1 ? 10 : step, id, read = readRows<Row> } = options;
  const nothing = { query: undefined as Query<F> | undefined, rows: [] as Row[], next: first, end: first, decisions: 0, ended: false };
  const page = inject(PageStack, { optional: true });
  const messages = pageMessages();
  const ask = latest(load);
  const askTotal = options.count && latest(options.count);

  /**
   * What the list holds: the rows of a query, where the next page begins, and whether there is none. `end` is where the pages end that have been
   * loaded, and `decisions` what the user had decided when the newest of them was asked for.
   */
  const held = signal(nothing);
  /** The query whose rows the user wants to see. */
  const wanted = signal<Query<F> | undefined>(undefined);
  /** The request that is on its way. */
  const pending = signal<{ query: Query<F>; reloads: boolean } | undefined>(undefined);
  const total = signal<number | undefined>(undefined);
  const failed = signal(false);
  let keyword = '';

  const rows = computed(() => held().rows);
  const busy = computed(() => !!pending()?.reloads);
  const stale = computed(() => !same(wanted(), held().query));
  const current = (): Query<F> => ({ keyword, filter: untracked(() => options.filter?.()) as F, decisions: decisionCount(), day: todayString() });

  /** Asks for a further page, or else for the first. A request that a newer one has overtaken has not failed. */
  async function request(query: Query<F>, further?: number, control?: ListControl, reloads = !control): Promise<void> {
    const position = further ?? first;
    const decisions = decisionCount();
    const before = untracked(wanted); // an effect that loads must not wait for the answer
    // until a load has succeeded, the place of the rows says enough
    const isNews = reloads && (!!options.blank || !!untracked(held).query);
    if (options.blank && further === undefined) {
      held.set(nothing);
    }
    pending.set({ query, reloads });
    void count(position, query);
    let answer: ApiResponse | undefined | null;
    try {
      answer = await ask(position, query.keyword, query.filter);
      if (!answer) {
        control?.complete(true);
        return;
      }
    } catch (failure) {
      answer = unanswered(failure);
    }
    const served = answer?.code === 200 ? read(answer.data) : undefined;
    pending.set(undefined);
    failed.set(!served);
    if (served && further !== undefined) {
      if (!add(served, { ...held(), query, decisions }, position)) {
        list.loadMore(control!);
        return;
      }
    } else if (served) {
      add(served, { ...nothing, query, decisions }, position);
      wanted.update(now => (same(now, before) ? query : now)); // another tab may have been searched meanwhile
    } else {
      tell(answer, isNews);
    }
    control?.complete(!!served);
  }

  function tell(answer: ApiResponse | undefined, isNews: boolean): void {
    if (!answer && isNews) {
      messages.error('网络异常');
    } else if (answer && (options.refusal || isNews)) {
      messages.refuse(answer, options.refusal ?? 'error', options);
    }
  }

  /** Returns whether that was worth it: a page that begins earlier than the last one ended may have no other rows than the list. */
  function add(served: RowPage<Row>, to: typeof nothing, position: number): boolean {
    const known = new Set<unknown>(to.rows.map(row => id?.(row)).filter(key => key != null));
    const others = served.rows.filter(row => !known.has(id?.(row)));
    const rows = [...to.rows, ...others];
    const isLast = !served.rows.length || !MORE[rule]({ ...served, held: step === 1 ? rows.length : position + served.rows.length, size });
    const begin = movedUp(to.next, Math.max(0, (total() ?? 0) - (served.total ?? Infinity))); // colleagues take rows away, too
    const isWhole = !id || (position <= begin && to.decisions === decisionCount()); // else rows may have moved up past this page
    const next = isWhole ? position + step : Math.min(position, begin);
    held.set({ ...to, rows, next, end: Math.max(to.end, position + step), ended: isWhole && isLast });
    if (!askTotal && (position === first || served.total != null)) {
      total.set(served.total ?? undefined);
    }
    return isWhole && (others.length > 0 || position >= to.end);
  }

  /** Where a page begins once rows before it have gone. How far the others have moved up, the number of a page doesn't tell. */
  const movedUp = (position: number, gone: number) => (gone && step === 1 ? first : Math.max(first, position - gone));

  async function count(position: number, query: Query<F>): Promise<void> {
    const answer = await askTotal?.(position, query.keyword, query.filter).catch(() => ({ code: 0, data: null }));
    const counted = answer?.code === 200 ? answer.data?.total : undefined;
    if (answer && (counted != null || position === first)) {
      total.set(counted ?? undefined);
    }
  }

  /** Where only an empty page ends the list, the total may be wrong. */
  const hasAll = computed(() => !!askTotal && rule !== 'any' && rows().length >= (total() ?? Infinity));
  const more = computed(() => stale() || !(held().ended || hasAll()));

  const list: PagedList<Row> = {
    rows,
    total: computed(() => (isOld(list) ? undefined : total())),
    more,
    busy,
    failed: failed.asReadonly(),
    stale,
    reload(text = keyword) {
      keyword = text;
      const query = current();
      wanted.set(query);
      void request(query);
    },
    forget: () => (keyword = ''),
    outdate(text) {
      keyword = text;
      wanted.set(current());
    },
    catchUp() {
      const query = wanted();
      if (query && stale() && !same(pending()?.query, query)) {
        void request(query);
      }
    },
    refresh: control => void request(current(), undefined, control),
    loadMore(control) {
      const query = wanted() ?? current();
      if (pending() || !more()) {
        control.complete(true);
      } else if (stale() || !held().query || query.day !== todayString()) {
        void request({ ...query, day: todayString() }, undefined, control, true);
      } else {
        const { next, decisions } = held();
        void request(query, movedUp(next, id ? decisionCount() - decisions : 0), control); // each may have taken a row away
      }
    },
  };
  effect(() => {
    today(); // the app may be looked at again on another day
    const query = page?.atRest() && untracked(wanted);
    if (query && query.day !== todayString()) {
      untracked(() => list.reload(query.keyword));
    }
  });
  return list;
}

/** Whether what the user has asked for couldn't be had, so that the rows are others. */
export const isOld = ({ stale, failed, busy }: Pick<PagedList<unknown>, 'stale' | 'failed' | 'busy'>) => stale() && failed() && !busy();

/**
 * One of several lists of which a request answers a page each, the lists together being one row of `together`: with rows, total
 * and end of its own. What loads it loads the others as well.
 */
export function listWithin<Lists, Row>(together: PagedList<Lists>, pick: (lists: Lists) => Rows<Row> | null | undefined): PagedList<Row> {
  const pages = computed(() => together.rows().map(lists => readRows<Row>(pick(lists))));
  const rows = computed(() => pages().flatMap(page => page.rows));
  const counted = computed(() => pages()[0]?.total ?? (rows().length ? undefined : 0));
  const total = computed(() => (isOld(together) || !pages().length ? undefined : counted()));
  const more = computed(() => !pages().length || (!!pages().at(-1)?.rows.length && rows().length < (counted() ?? Infinity)));
  return { ...together, rows, total, more };
}

/** A success without `data` is one without rows. */
export const readRows = <Row>(data: unknown) => readPage<Row>(data || [])!;

/** Without `data` an answer counts as failed. */
export function readPage<Row>(data: unknown): RowPage<Row> | undefined {
  if (Array.isArray(data)) {
    return { rows: data };
  }
  const page = data as { rows?: Row[]; list?: Row[]; total?: number; hasNextPage?: boolean } | null | undefined;
  return page ? { rows: page.rows ?? page.list ?? [], total: page.total, hasNext: page.hasNextPage } : undefined;
}
