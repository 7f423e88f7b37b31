/** One page of a list. Pages count from 1; without a size they hold 10 rows. */
export function pageOf<T>(rows: T[], page: unknown, size: unknown) {
  const length = Number(size) || 10;
  const start = ((Number(page) || 1) - 1) * length;
  return { list: rows.slice(start, start + length), total: rows.length, hasNextPage: start + length < rows.length };
}
