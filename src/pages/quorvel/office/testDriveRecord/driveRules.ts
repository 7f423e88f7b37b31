import type { TestDriveRecord } from '#api/testDrives';
import { type Code, labelOf, options, sameCode } from '#services/codeDictionaries';

export const RIDES = '20261001';
export const DRIVES = '20261002';
export const CANCELLED_TASK = 20271001;
const OPEN_TASK = 20271002;
const OWN = 10041001;
const ALLOCATED = 10041002;
const [TO_SIGN, DRIVING, SIGNED, RATED, ENDED] = [20211001, 20211003, 20211004, 20211005, 20211006];

const states = options(
  [TO_SIGN, '待签字'], [20211002, '已取消'], [DRIVING, '试驾中'], [SIGNED, '已签协议'], [RATED, '已评价'], [ENDED, '已结束'],
);

type Drive = Partial<TestDriveRecord>;

export const typeLabel = (type: Code | null | undefined) => (!type ? '' : sameCode(type, RIDES) ? '试乘' : '试乘试驾');

export const stateLabel = ({ status }: Drive) => labelOf(states, status) ?? status ?? '';

export const isOver = ({ status }: Drive) => sameCode(status, ENDED) || sameCode(status, RATED);

/** What can be done with one of today's test drives, in the order of the buttons. */
export type DriveAction = '取消' | '上传' | '重新分配' | '试驾时间' | '开始' | '结束';

export interface Viewer {
  unionId: string;
  /** A manager looks at a consultant's list. */
  lookingOn?: boolean;
}

export function actionsOf(drive: Drive, { unionId, lookingOn }: Viewer, recorded: boolean): DriveAction[] {
  const { status, taskStatus, isSelf, assignerId, driveAttachId } = drive;
  const open = sameCode(taskStatus, OPEN_TASK);
  const is = (id: Code | null | undefined) => sameCode(id, unionId);
  const allocated = sameCode(isSelf, ALLOCATED);
  const concerned = sameCode(isSelf, OWN) || (allocated && open && (is(assignerId) || is(driveAttachId)));
  const unbegun = sameCode(status, TO_SIGN) || sameCode(status, SIGNED);
  const givenAway = allocated && open && is(assignerId);
  const shown: [DriveAction, boolean][] = [
    ['取消', (!status && open) || (!lookingOn && unbegun && concerned)],
    ['上传', !lookingOn && recorded],
    ['重新分配', !lookingOn && givenAway],
    ['试驾时间', !lookingOn && givenAway],
    ['开始', !lookingOn && sameCode(status, SIGNED)],
    ['结束', !lookingOn && sameCode(status, DRIVING)],
  ];
  return shown.filter(([, applies]) => applies).map(([action]) => action);
}

/** Whether a tap opens the form; all others can only be looked at. */
export const isToFillIn = ({ status, taskStatus, isSelf }: Drive, { lookingOn }: Viewer) =>
  !lookingOn && sameCode(taskStatus, OPEN_TASK) && (sameCode(status, TO_SIGN) || sameCode(isSelf, ALLOCATED));
