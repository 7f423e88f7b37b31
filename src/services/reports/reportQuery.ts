import { reportInterceptor } from './reportInterceptor';

export type ReportRow = Record<string, unknown>;

/** The condition that a field has a value. */
export const equals = (field: string, value: string) => `${field} eq '${value.replaceAll("'", "''")}'`;

/** Asks a view of the report service for its rows; they must meet all conditions. */
export async function reportRows<Row = ReportRow>(view: string, conditions: string[] = [], order?: string): Promise<Row[] | undefined> {
  const query = Object.entries({ $filter: conditions.join(' and '), $orderby: order })
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
    .join('&');
  const answer = await reportInterceptor<{ value?: Row[] } | undefined>(`odata/db/${view}${query && '?'}${query}`);
  return answer?.value;
}
