import type { WorkOrderDetails, WorkOrderTurnRecord } from '#api/workOrders';
import { responseRows, turnRows } from './workOrderRows';

it.each([
  [{ sale_isresponse: '0', iskefusupply: 1 }, ['全部', '否']],
  [{ sale_isresponse: 1, iskefusupply: '0' }, ['否', '是']],
  [{ sale_isresponse: '2' }, ['是', '是']],
  [{}, ['是', '是']],
])('reads the flags of a response: %o', (order, shown) => {
  const [late, , , supplied] = responseRows(order as WorkOrderDetails);
  expect([late.text, supplied.text]).toEqual(shown);
});

it.each([[1, '客服流转'], ['2', '4s店流转'], [3, '科室流转'], [4, '大区流转'], [undefined, '大区流转']])('knows who hands on: %s', (flow_type, shown) =>
  expect(turnRows({ flow_type } as WorkOrderTurnRecord)[0].text).toBe(shown));
