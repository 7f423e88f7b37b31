import type { ReceptionRecord } from '#api/reception';
import { isInvalid, isOpen, resultLabel } from '#components/reception/visits';
import { sameCode } from '#services/codeDictionaries';
import { serverTimeToLocal } from '#services/dates';
import { hasRole, storedUnionId } from '#services/session/sessionStore';

/** The user's part in the reception: 1, 2, 4 and 5 receive visitors, 3 and 6 are the front desk, 0 has none. */
export type ReceptionMode = 0 | 1 | 2 | 3 | 4 | 5 | 6;

export const isConsultant = (mode: ReceptionMode) => [1, 2, 4, 5].includes(mode);
export const isFrontDesk = (mode: ReceptionMode) => mode === 3 || mode === 6;

/** Depends on whether the store has face cameras and a front desk, and on the user's roles. */
export function receptionMode(capturesFaces: boolean, hasFrontDesk: boolean): ReceptionMode {
  if (hasRole('sales_vehicle')) {
    return capturesFaces ? (hasFrontDesk ? 2 : 1) : hasFrontDesk ? 5 : 4;
  }
  return hasFrontDesk && hasRole('passenger_entertain') ? (capturesFaces ? 3 : 6) : 0;
}

export type VisitAction = '重新分配' | '分配' | '接待' | '离店';

/** What the user can do next about a visit in the list. */
export function actionsOf(visit: ReceptionRecord, mode: ReceptionMode): VisitAction[] {
  const { followerId, linkedCustomerId, receptionResult, leaveTime, frontLeaveTime } = visit;
  const open = isOpen(visit);
  const valid = !isInvalid(visit);
  const shown: [VisitAction, unknown][] = isFrontDesk(mode)
    ? [
      ['重新分配', followerId && valid && open && !linkedCustomerId],
      ['分配', !followerId && valid],
      ['离店', !open && !leaveTime && !frontLeaveTime],
    ]
    : [
      ['接待', isConsultant(mode) && followerId && valid && (open || sameCode(receptionResult, -2))],
      ['离店', isConsultant(mode) && !open && !leaveTime],
    ];
  return shown.filter(([, isShown]) => isShown).map(([action]) => action);
}

/** The labels of a visit in the list. A manager who views a consultant's visits also sees whether the visitor has left. */
export function labelsOf(visit: ReceptionRecord, mode: ReceptionMode, managerView: boolean, today: boolean) {
  const waits = isOpen(visit) && !isInvalid(visit) && (isFrontDesk(mode) || (managerView && today));
  return {
    result: waits ? '待完善' : resultLabel(visit),
    waits,
    left: managerView ? (visit.leaveTime || visit.frontLeaveTime ? '已离店' : '未离店') : '',
  };
}

/** The earliest time for the end of a visit: the minute after the arrival. */
export function earliestLeave({ arrivalTime }: ReceptionRecord): string {
  const [hour, minute] = serverTimeToLocal(arrivalTime).slice(11, 16).split(':').map(Number);
  const next = Math.min(hour * 60 + minute + 1, 24 * 60 - 1);
  return Number.isNaN(next) ? '00:00' : [Math.floor(next / 60), next % 60].map(part => String(part).padStart(2, '0')).join(':');
}

/** The role in which the user records the end of a visit. Users with both roles act as consultant only for their own visitors. */
export function leaveRole({ followerId }: ReceptionRecord): string {
  const held = ['sales_vehicle', 'passenger_entertain'].filter(role => hasRole(role));
  return held.length === 2 ? held[sameCode(followerId, storedUnionId()) ? 0 : 1] : (held[0] ?? '');
}
