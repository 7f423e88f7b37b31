import { actionsOf, isToFillIn, stateLabel, typeLabel } from './driveRules';

const me = { unionId: '7001' };
const own = { isSelf: '10041001', taskStatus: 20271002 };
const given = { isSelf: 10041002, taskStatus: '20271002', assignerId: '7001', driveAttachId: 7010 };
const taken = { ...given, assignerId: 7002, driveAttachId: '7001' };
const others = { ...given, assignerId: 7002 };

it.each<[what: string, drive: object, buttons: string, form: boolean, seenByManager: string]>([
  ['own, to sign', { ...own, status: '20211001' }, '取消', true, ''],
  ['own, signed', { ...own, status: 20211004 }, '取消 开始', false, ''],
  ['own, driving', { ...own, status: 20211003 }, '结束', false, ''],
  ['own, rated', { ...own, status: 20211005 }, '', false, ''],
  ['given to a specialist, not begun', given, '取消 重新分配 试驾时间', true, '取消'],
  ['given to a specialist, signed', { ...given, status: 20211004 }, '取消 重新分配 试驾时间 开始', true, ''],
  ['my task, signed', { ...taken, status: 20211004 }, '取消 开始', true, ''],
  ["others' task, to sign", { ...others, status: 20211001 }, '', true, ''],
  ['cancelled task', { ...given, taskStatus: 20271001 }, '', false, ''],
])('%s', (_what, drive, buttons, form, seenByManager) => {
  expect(actionsOf(drive, me, false).join(' ')).toBe(buttons);
  expect(isToFillIn(drive, me)).toBe(form);
  expect(actionsOf(drive, { ...me, lookingOn: true }, true).join(' ')).toBe(seenByManager);
  expect(isToFillIn(drive, { ...me, lookingOn: true })).toBe(false);
});

it('a recording that is still on the phone can be uploaded', () => {
  expect(actionsOf({ status: 20211006 }, me, true)).toEqual(['上传']);
});

it('names types and states, and leaves alone what it does not know', () => {
  expect([typeLabel('20261001'), typeLabel(20261002), typeLabel(null)]).toEqual(['试乘', '试乘试驾', '']);
  expect([stateLabel({ status: '20211004' }), stateLabel({ status: '办理中' }), stateLabel({})]).toEqual(['已签协议', '办理中', '']);
});
