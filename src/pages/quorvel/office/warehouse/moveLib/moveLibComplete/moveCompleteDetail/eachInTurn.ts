import type { ApiResponse } from '#api/client';

/**
 * Sends a request for each row, one after another, and goes on after a refusal. The last refusal stands for the whole run; a
 * success means that every row has been accepted, be it in an earlier run, which is not sent again.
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
