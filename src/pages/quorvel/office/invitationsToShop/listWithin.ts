import { computed } from '@angular/core';
import type { Rows } from '#api/records';
import { isOld, type PagedList, readRows } from '#data/pagedList';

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
