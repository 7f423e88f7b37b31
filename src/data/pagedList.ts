import { computed, signal, Signal, untracked, WritableSignal } from '@angular/core';
import { latest, refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import type { Rows } from '#api/records';
import { toast } from '#services/dialogs/toast';
import { RequestFailure } from '#services/http';

export interface RowPage<Row> {
  rows: Row[];
  total?: number;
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
  /** As the server counts them. */
  readonly total: Signal<number>;
  readonly more: Signal<boolean>;
  /** A reload is on its way; pulls and load more show that themselves. */
  readonly busy: Signal<boolean>;
  /** The newest request brought nothing. */
  readonly failed: Signal<boolean>;
  /** Set by the page when the rows no longer match its filter: the next load more starts over. */
  readonly stale: WritableSignal<boolean>;
  /** Loads the first page; without a keyword the one in force stays. */
  reload(keyword?: string): void;
  /** Drops the keyword without a request: the next pull goes without it, while load more repeats the one that filled the rows. */
  forget(): void;
  /** Another list is searched or filtered: where the rows no longer match that, the next load, also load more, starts over. */
  outdate(keyword: string): void;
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
  /** Read for each first page; the pages after it repeat that value. */
  filter?: () => F;
  /** Asks for the total where that is a request of its own, sent with each page: neither waits for the other, nor fails with it. */
  count?: (position: number, keyword: string, filter: F) => Promise<ApiResponse<{ total?: number } | null>>;
  /** Takes the rows out of an answer's `data`; without a page the answer counts as failed. */
  read?: (data: unknown) => RowPage<Row> | undefined;
  /** Shows the text of a refusal. */
  refusal?: 'warn' | 'error';
  /** Also where the request client has shown a banner (codes 201 and 500). */
  always?: boolean;
  /** The rows go as soon as another first page is asked for, and stay away if it fails. */
  blank?: boolean;
}

interface Progress extends RowPage<unknown> {
  held: number;
  size: number;
}

const MORE = {
  hasNext: ({ hasNext }: Progress) => !!hasNext,
  total: ({ held, total = 0 }: Progress) => held < total,
  /** As `total`, but a first page never ends the list. */
  totalLater: ({ held, rows, total = 0 }: Progress) => held === rows.length || held < total,
  full: ({ rows, size }: Progress) => rows.length >= size,
  any: () => true,
};

/** The rows of a request that is answered in pages. Only the newest request counts, and a failed one changes nothing. */
export function pagedList<Row, F = void>(
  load: (position: number, keyword: string, filter: F) => Promise<ApiResponse>,
  options: PagedListOptions<Row, F> = {},
): PagedList<Row> {
  const { step = 1, first = step === 1 ? 1 : 0, more: rule = 'total', size = step === 1 ? 10 : step, read = readRows<Row> } = options;
  const rows = signal<Row[]>([]);
  const total = signal(0);
  const more = signal(true);
  const busy = signal(false);
  const failed = signal(false);
  const stale = signal(false);
  const ask = latest(load);
  const askTotal = options.count && latest(options.count);
  let keyword = '';
  let waiting = false;
  /** The rows held are those of an earlier filter. */
  let outdated = false;
  /** Asks for the page after the rows held. */
  let next: Parameters<typeof load> | undefined;
  /** The answer of `count` that belongs to the newest page. */
  let counted = Infinity;
  /** Where only an empty page ends the list, the total may be wrong. */
  const complete = () => rule !== 'any' && rows().length >= counted;

  /** Whether the answer brought a page; a request that a newer one has overtaken has not failed. */
  async function request(query: Parameters<typeof load>, reloading = false): Promise<boolean> {
    waiting = true;
    busy.set(reloading);
    void count(query);
    let page: RowPage<Row> | undefined;
    try {
      const answer = await ask(...query);
      if (!answer) {
        return true;
      }
      if (answer.code === 200) {
        page = read(answer.data);
      } else if (options.refusal) {
        refuse(answer, options.refusal, options.always);
      }
    } catch (failure) {
      if (!(failure instanceof RequestFailure)) {
        reportError(failure);
      } else if (reloading && (options.blank || rows().length)) {
        toast.error('网络异常'); // the rows are not those that the user has asked for
      }
    }
    waiting = false;
    busy.set(false);
    failed.set(!page);
    if (page) {
      apply(page, query);
    }
    return !!page;
  }

  async function count(query: Parameters<typeof load>): Promise<void> {
    counted = Infinity;
    const answer = await askTotal?.(...query).catch(() => undefined);
    if (answer?.code === 200 && answer?.data?.total != null) {
      counted = answer.data.total;
      total.set(counted);
      more.update(held => held && (waiting || !complete()));
    }
  }

  function apply(page: RowPage<Row>, [position, ...query]: Parameters<typeof load>): void {
    outdated &&= position !== first;
    rows.update(held => (position === first ? page.rows : [...held, ...page.rows]));
    if (!askTotal) {
      total.set(page.total ?? 0);
    }
    more.set(page.rows.length > 0 && !complete() && MORE[rule]({ ...page, held: rows().length, size }));
    next = [position + step, ...query];
  }

  async function start(control?: ListControl, reloading = !control): Promise<void> {
    outdated ||= untracked(stale);
    stale.set(false);
    if (options.blank) {
      rows.set([]);
      next = undefined;
    }
    if (options.blank || outdated) {
      more.set(true);
    }
    const succeeded = await request([first, keyword, options.filter?.() as F], reloading);
    if (!succeeded && (outdated || reloading)) {
      stale.set(true); // what the user has asked for is still to come
      more.set(true);
    }
    control?.complete(succeeded);
  }

  return {
    rows,
    total,
    more,
    busy,
    failed,
    stale,
    reload(text = keyword) {
      keyword = text;
      void start();
    },
    forget: () => (keyword = ''),
    outdate(text) {
      keyword = text;
      stale.set(next?.[1] !== text || next[2] !== options.filter?.());
    },
    refresh: start,
    async loadMore(control) {
      if (waiting || !more()) {
        control.complete(true);
      } else if (next && !stale()) {
        control.complete(await request(next));
      } else {
        await start(control, true);
      }
    },
  };
}

/**
 * One of several lists of which a request answers a page each, the lists together being one row of `together`: with rows, total
 * and end of its own. What loads it loads the others as well.
 */
export function listWithin<Lists, Row>(together: PagedList<Lists>, pick: (lists: Lists) => Rows<Row> | null | undefined): PagedList<Row> {
  const pages = computed(() => together.rows().map(lists => readRows<Row>(pick(lists))));
  const rows = computed(() => pages().flatMap(page => page.rows));
  const total = computed(() => pages()[0]?.total ?? 0);
  const more = computed(() => !pages().length || (!!pages().at(-1)?.rows.length && rows().length < total()));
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
