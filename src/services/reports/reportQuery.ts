import { reportInterceptor } from './reportInterceptor';

export type ReportRow = Record<string, unknown>;

// Nothing in the app calls these functions.

/** The condition that a field equals a value. */
export const equals = (field: string, value: string) => `${field} eq '${value.replaceAll("'", "''")}'`;

/** Returns the rows of one of the report service's views that meet all conditions. */
export async function reportRows<Row = ReportRow>(view: string, conditions: string[] = [], order?: string): Promise<Row[] | undefined> {
  const query = Object.entries({ $filter: conditions.join(' and '), $orderby: order })
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
    .join('&');
  const answer = await reportInterceptor<{ value?: Row[] } | undefined>(`odata/db/${view}${query && '?'}${query}`);
  return answer?.value;
}
