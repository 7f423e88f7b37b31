import type { ApiResponse } from '#api/client';

/**
 * Returns a function that sends a request for each row, one after another, also after a refusal. It returns the last refusal, or a success
 * if all rows have been accepted. Rows that were accepted in an earlier run are not sent again.
 */
export function eachInTurn<Row>(send: (row: Row) => Promise<ApiResponse>): (rows: Row[]) => Promise<ApiResponse> {
  const accepted = new Set<Row>();
  return async rows => {
    let outcome: ApiResponse = { code: 200, msg: '', data: null };
    for (const row of rows.filter(row => !accepted.has(row))) {
      const answer = await send(row).catch(() => ({ code: 0, msg: '网络异常', data: null }));
      if (answer.code === 200) {
        accepted.add(row);
      } else {
        outcome = answer;
      }
    }
    return outcome;
  };
}
