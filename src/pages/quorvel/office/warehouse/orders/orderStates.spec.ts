import { allocationState, moveStates } from './orderStates';

const sender = { approved: '审核通过', departed: '已发运', rejected: '审核驳回' };
const receiver = { approved: '已审核', departed: '待收车' };

it.each<[status: number | string | null, moved: number | null, seenBySender: string, seenByReceiver: string, tone?: string]>([
  [30051002, null, '待审核', '待审核', 'orange'],
  ['30051004', null, '审核通过', '已审核', 'green'],
  [30051004, 30101001, '已发运', '待收车', 'blue'],
  ['30051005', 30101001, '已签收', '已签收'],
  [30051009, null, '已发运', '待收车'],
  [null, null, '已发运', '待收车'],
])('an allocation in state %s, moved %s, reads %s to its sender and %s to its receiver', (status, move_status, out, into, tone) => {
  const order = { allocation_order_status: status, move_status };
  expect(allocationState(order, sender)).toEqual({ text: out, ...(tone && { tone }) });
  expect(allocationState(order, receiver)).toEqual({ text: into, ...(tone && { tone }) });
});

it('only the sender lists rejected allocations', () => {
  const order = { allocation_order_status: 30051003, move_status: null };
  expect(allocationState(order, sender)).toEqual({ text: '审核驳回', tone: 'red' });
  expect(allocationState(order, receiver)).toEqual({ text: '待收车' });
});

it.each<[status: number | string, auditBy: string, auditInBy: string, labels: string]>([
  [30041001, '', '', '待审核'],
  [30041002, '', '', '待审核'],
  ['30041002', 'S01', '', '移出审核通过'],
  [30041002, 'S01', 'S02', '移入审核通过'],
  [30041002, '', 'S02', '待审核 移入审核通过'],
  [30041003, 'S01', '', '移出审核驳回'],
  ['30041003', 'S01', 'S02', '移入审核驳回'],
  [30041003, '', '', ''],
  [30041004, 'S01', 'S02', '移入审核通过'],
  [30041005, 'S01', 'S02', '已收车'],
])('a move in state %s, audited by "%s" and "%s", reads "%s"', (moveOrderStatus, auditBy, auditInBy, labels) => {
  expect(moveStates({ moveOrderStatus, auditBy, auditInBy }).map(({ text }) => text).join(' ')).toBe(labels);
});
