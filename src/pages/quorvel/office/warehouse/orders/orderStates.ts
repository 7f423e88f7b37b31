import type { AllocationOrder } from '#api/allocation';
import type { MoveOrder } from '#api/moves';
import type { Toned } from '#components/labelLines';
import { sameCode } from '#services/codeDictionaries';

/** What a list calls an approved allocation, one that has departed and, if it lists them, a rejected one. */
export interface AllocationWords {
  approved: string;
  departed: string;
  rejected?: string;
}

export function allocationState(
  { allocation_order_status: status, move_status }: Pick<AllocationOrder, 'allocation_order_status' | 'move_status'>,
  { approved, departed, rejected }: AllocationWords,
): Toned {
  if (sameCode(status, 30051002)) {
    return { text: '待审核', tone: 'orange' };
  }
  if (sameCode(status, 30051004)) {
    return move_status ? { text: departed, tone: 'blue' } : { text: approved, tone: 'green' };
  }
  if (rejected && sameCode(status, 30051003)) {
    return { text: rejected, tone: 'red' };
  }
  return { text: sameCode(status, 30051005) ? '已签收' : departed };
}

type Move = Pick<MoveOrder, 'moveOrderStatus' | 'auditBy' | 'auditInBy'>;

/** The states of a move: none, one or, where the record contradicts itself, two. */
export function moveStates({ moveOrderStatus: status, auditBy, auditInBy }: Move): Toned[] {
  const is = (code: number) => sameCode(status, code);
  const states: [boolean, Toned][] = [
    [is(30041001) || (is(30041002) && !auditBy), { text: '待审核', tone: 'orange' }],
    [is(30041003) && !!auditBy && !auditInBy, { text: '移出审核驳回', tone: 'red' }],
    [is(30041003) && !!auditInBy, { text: '移入审核驳回', tone: 'red' }],
    [is(30041002) && !!auditBy && !auditInBy, { text: '移出审核通过', tone: 'green' }],
    [is(30041004) || (is(30041002) && !!auditInBy), { text: '移入审核通过', tone: 'green' }],
    [is(30041005), { text: '已收车' }],
  ];
  return states.filter(([holds]) => holds).map(([, state]) => state);
}

/** Only what that side's audit has brought about. */
export const auditStates = (side: '移出' | '移入') => (move: Move) => moveStates(move).filter(({ text }) => text.startsWith(side));
