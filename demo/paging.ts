/** The rows of a list from an offset on, by default 10. */
export function rowsFrom<T>(rows: T[], rowOf: (row: T) => object, offset: unknown, limit?: unknown) {
  const start = Number(offset) || 0;
  return { rows: rows.slice(start, start + (Number(limit) || 10)).map(row => rowOf(row)), total: rows.length };
}

/** One page of a list. Pages count from 1; without a size they hold 10 rows. */
export function pageOf<T>(rows: T[], page: unknown, size: unknown) {
  const length = Number(size) || 10;
  const start = ((Number(page) || 1) - 1) * length;
  return { list: rows.slice(start, start + length), total: rows.length, hasNextPage: start + length < rows.length };
}
