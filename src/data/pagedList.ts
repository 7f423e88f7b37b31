import { computed, effect, inject, signal, Signal, untracked } from '@angular/core';
import { latest } from '#api/answers';
import { type ApiResponse, decisionCount } from '#api/client';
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
  loadMore(control: ListControl): void;
}

export interface PagedListOptions<Row, F> {
  /** 1 for page numbers, else the rows by which an offset grows. */
  step?: number;
  /** The first position: 1 for page numbers, 0 for offsets. */
  first?: number;
  /** Rows of a full page. */
  size?: number;
  /** What ends the list where the answers don't say it: only an empty page, one that isn't full, or the first one, since there are no others. */
  ends?: 'empty' | 'short' | 'first';
  /**
   * What tells a row from all others. With it rows that leave the list meanwhile cost none of those to come, and none shows twice. By page
   * numbers that needs the right `size`.
   */
  id?: (row: Row) => unknown;
  /** What the rows are filtered by: read for each first page, repeated for the pages after it. */
  filter?: () => F;
  /** Takes the rows out of an answer's `data`; without a page the answer counts as failed. */
  read?: (data: unknown) => RowPage<Row> | undefined;
  /** Shows the text of a refusal, whatever was asked for. One of a reload always shows once the list has loaded. */
  refusal?: 'warn' | 'error';
  /** Also where the request client has shown a banner (codes 201 and 500). */
  always?: boolean;
}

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
  const { step = 1, first = step === 1 ? 1 : 0, size = step === 1 ? 10 : step, ends, id, read = readRows<Row> } = options;
  const stack = inject(PageStack, { optional: true });
  const messages = pageMessages();
  const ask = latest(load);

  /** The rows of a query, where its next page begins and the loaded ones end, and the user's decisions up to the last one. */
  const held = signal({ query: undefined as Query<F> | undefined, rows: [] as Row[], next: first, end: first, decisions: 0, ended: false });
  /** The query whose rows the user wants to see. */
  const wanted = signal<Query<F> | undefined>(undefined);
  /** The request that is on its way. */
  const pending = signal<'reload' | 'pull' | 'more' | undefined>(undefined);
  const total = signal<number | undefined>(undefined);
  const failed = signal(false);
  let keyword = '';

  const rows = computed(() => held().rows);
  const busy = computed(() => pending() === 'reload');
  const stale = computed(() => !same(wanted(), held().query));
  const more = computed(() => stale() || !held().ended);

  const current = (): Query<F> => ({ keyword, filter: options.filter?.() as F, decisions: decisionCount(), day: todayString() });

  /** Returns a page, null if it can't be had, or `undefined` if a newer request has overtaken this one. */
  async function request(kind: 'reload' | 'pull' | 'more', query: Query<F>, position: number): Promise<RowPage<Row> | null | undefined> {
    const isFirst = !held().query;
    pending.set(kind);
    const answer = await ask(position, query.keyword, query.filter).catch(failure => {
      unanswered(failure);
      return null;
    });
    if (answer === undefined) {
      return undefined;
    }
    const page = (answer?.code === 200 && read(answer.data)) || null;
    pending.set(undefined);
    failed.set(!page);
    // pulls and load more show a failure themselves, and until a load has succeeded the place of the rows does
    const isNews = kind === 'reload' && !isFirst;
    if (!answer && isNews) {
      messages.error('网络异常');
    } else if (answer && (options.refusal || isNews)) {
      messages.refuse(answer, options.refusal ?? 'error', options);
    }
    return page;
  }

  async function loadFirst(kind: 'reload' | 'pull', query: Query<F>): Promise<boolean> {
    const page = await request(kind, query, first);
    if (page) {
      wanted.set(query);
      total.set(page.total ?? undefined);
      const next = first + step;
      held.set({ query, rows: page.rows, next, end: next, decisions: query.decisions, ended: isLast(page, page.rows.length) });
    }
    return page !== null;
  }

  /** `tries` limits how often it begins earlier because rows have moved up: a total that changes all the time must not keep it busy. */
  async function loadNext(tries = 3): Promise<boolean> {
    const { query, rows, next, end, decisions } = held();
    const page = await request('more', query!, next);
    if (!page) {
      return page !== null;
    }
    const counted = page.total || total(); // a page past the end may count none
    const gone = id && tries ? Math.max(decisionCount() - decisions, (total() ?? 0) - (counted ?? 0)) : 0;
    total.set(counted);
    if (gone > 0) {
      // as many rows may have moved up past this page; how far, the number of a page doesn't tell
      held.update(state => ({ ...state, next: step === 1 ? first : Math.max(first, next - gone), decisions: decisionCount() }));
      return loadNext(tries - 1);
    }
    const known = new Set<unknown>(rows.map(row => id?.(row)).filter(key => key != null));
    const others = page.rows.filter(row => !known.has(id?.(row)));
    const before = step !== 1 ? next : id ? (next - first) * size : rows.length;
    const ended = isLast(page, before + page.rows.length);
    // the same list if it has all of them already, so that nobody asks for more unless the user scrolls on
    held.update(state => ({ ...state, rows: others.length ? [...rows, ...others] : rows, next: next + step, end: Math.max(end, next + step), ended }));
    const isRepeated = !others.length && next < end; // a page that has moved up
    return isRepeated && !ended ? loadNext(tries) : true;
  }

  /** `count` is how many rows there are up to the end of the page. */
  function isLast({ rows, total, hasNext }: RowPage<Row>, count: number): boolean {
    const isFull = rows.length >= size;
    const goesOn = ends ? { empty: true, short: isFull, first: false }[ends] : (hasNext ?? (total == null ? isFull : count < total));
    return !rows.length || !goesOn;
  }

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
      void loadFirst('reload', query);
    },
    forget: () => (keyword = ''),
    refresh: control => void loadFirst('pull', current()).then(control.complete),
    loadMore(control) {
      const query = { ...(wanted() ?? current()), day: todayString() };
      if (pending() || !more()) {
        control.complete(true);
      } else if (stale() || held().query?.day !== query.day) {
        void loadFirst('reload', query).then(control.complete);
      } else {
        void loadNext().then(control.complete);
      }
    },
  };
  effect(() => {
    today(); // the app may be looked at again on another day
    const query = stack?.atRest() && untracked(wanted);
    if (query && query.day !== todayString()) {
      untracked(() => list.reload(query.keyword));
    }
  });
  return list;
}

/** Whether what the user has asked for couldn't be had, so that the rows are others. */
export const isOld = ({ stale, failed, busy }: Pick<PagedList<unknown>, 'stale' | 'failed' | 'busy'>) => stale() && failed() && !busy();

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
