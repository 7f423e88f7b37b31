import type { AllocationOrder } from '#api/allocation';
import type { MoveOrder } from '#api/moves';
import type { Toned } from '#components/labelLines';
import { sameCode } from '#services/codeDictionaries';
import { AllocationStatus, MoveStatus } from '#services/codes';

/** The lists use different words for the same states. */
export interface AllocationWords {
  approved: string;
  departed: string;
  rejected?: string;
}

export function allocationState(
  { allocation_order_status: status, move_status }: Pick<AllocationOrder, 'allocation_order_status' | 'move_status'>,
  { approved, departed, rejected }: AllocationWords,
): Toned {
  if (sameCode(status, AllocationStatus.toAudit)) {
    return { text: '待审核', tone: 'orange' };
  }
  if (sameCode(status, AllocationStatus.approved)) {
    return move_status ? { text: departed, tone: 'blue' } : { text: approved, tone: 'green' };
  }
  if (rejected && sameCode(status, AllocationStatus.rejected)) {
    return { text: rejected, tone: 'red' };
  }
  return { text: sameCode(status, AllocationStatus.received) ? '已签收' : departed };
}

type Move = Pick<MoveOrder, 'moveOrderStatus' | 'auditBy' | 'auditInBy'>;

/** The states of a move: mostly one, but contradictory records can have two or none. */
export function moveStates({ moveOrderStatus: status, auditBy, auditInBy }: Move): Toned[] {
  const is = (code: number) => sameCode(status, code);
  const states: [boolean, Toned][] = [
    [is(MoveStatus.applied) || (is(MoveStatus.inAudit) && !auditBy), { text: '待审核', tone: 'orange' }],
    [is(MoveStatus.rejected) && !!auditBy && !auditInBy, { text: '移出审核驳回', tone: 'red' }],
    [is(MoveStatus.rejected) && !!auditInBy, { text: '移入审核驳回', tone: 'red' }],
    [is(MoveStatus.inAudit) && !!auditBy && !auditInBy, { text: '移出审核通过', tone: 'green' }],
    [is(MoveStatus.approved) || (is(MoveStatus.inAudit) && !!auditInBy), { text: '移入审核通过', tone: 'green' }],
    [is(MoveStatus.received), { text: '已收车' }],
  ];
  return states.filter(([holds]) => holds).map(([, state]) => state);
}

/** Only the states that come from the audit of one side. */
export const auditStates = (side: '移出' | '移入') => (move: Move) => moveStates(move).filter(({ text }) => text.startsWith(side));
