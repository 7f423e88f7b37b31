import type { TestDriveRecord } from '#api/testDrives';
import { type Code, labelOf, options, sameCode } from '#services/codeDictionaries';
import { TestDriveStatus, TestDriveTask, TestDriveType, YesNo } from '#services/codes';

const { toSign, cancelled, driving, signed, rated, ended } = TestDriveStatus;

const states = options(
  [toSign, '待签字'], [cancelled, '已取消'], [driving, '试驾中'], [signed, '已签协议'], [rated, '已评价'], [ended, '已结束'],
);

type Drive = Partial<TestDriveRecord>;

export const typeLabel = (type: Code | null | undefined) => (!type ? '' : sameCode(type, TestDriveType.rides) ? '试乘' : '试乘试驾');

export const stateLabel = ({ status }: Drive) => labelOf(states, status) ?? status ?? '';

export const isOver = ({ status }: Drive) => sameCode(status, ended) || sameCode(status, rated);

/** The buttons of today's test drives, in their order. */
export type DriveAction = '取消' | '上传' | '重新分配' | '试驾时间' | '开始' | '结束';

export interface Viewer {
  unionId: string;
  /** A manager is viewing a consultant's list. */
  lookingOn?: boolean;
}

export function actionsOf(drive: Drive, { unionId, lookingOn }: Viewer, recorded: boolean): DriveAction[] {
  const { status, taskStatus, isSelf, assignerId, driveAttachId } = drive;
  const open = sameCode(taskStatus, TestDriveTask.open);
  const is = (id: Code | null | undefined) => sameCode(id, unionId);
  const allocated = sameCode(isSelf, YesNo.no);
  const concerned = sameCode(isSelf, YesNo.yes) || (allocated && open && (is(assignerId) || is(driveAttachId)));
  const unbegun = sameCode(status, toSign) || sameCode(status, signed);
  const givenAway = allocated && open && is(assignerId);
  const shown: [DriveAction, boolean][] = [
    ['取消', (!status && open) || (!lookingOn && unbegun && concerned)],
    ['上传', !lookingOn && recorded],
    ['重新分配', !lookingOn && givenAway],
    ['试驾时间', !lookingOn && givenAway],
    ['开始', !lookingOn && sameCode(status, signed)],
    ['结束', !lookingOn && sameCode(status, driving)],
  ];
  return shown.filter(([, applies]) => applies).map(([action]) => action);
}

/** Whether a tap opens the form. All other test drives can only be viewed. */
export const isToFillIn = ({ status, taskStatus, isSelf }: Drive, { lookingOn }: Viewer) =>
  !lookingOn && sameCode(taskStatus, TestDriveTask.open) && (sameCode(status, toSign) || sameCode(isSelf, YesNo.no));
