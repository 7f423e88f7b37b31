import type { ReceptionRecord } from '#api/reception';
import { actionsOf, earliestLeave, labelsOf, leaveRole, receptionMode, type ReceptionMode } from './modes';

const signOn = (unionId: number, roles?: string[]) => {
  localStorage.setItem('unionId', String(unionId));
  localStorage.setItem('menu', JSON.stringify({ roles }));
};

const visit = (values: object = {}) => ({ id: 1, arrivalTime: '2024-03-02 17:40:12', purpose: 1, passenger: {}, ...values }) as ReceptionRecord;

it.each<[string, boolean, boolean, ReceptionMode]>([
  ['sales_vehicle', true, false, 1],
  ['sales_vehicle passenger_entertain', true, true, 2],
  ['passenger_entertain', true, true, 3],
  ['sales_vehicle', false, false, 4],
  ['sales_vehicle', false, true, 5],
  ['passenger_entertain', false, true, 6],
  ['passenger_entertain', true, false, 0],
  ['sales_delivery', true, true, 0],
])('%s with faces %s and a front desk %s works in mode %i', (roles, faces, frontDesk, mode) => {
  signOn(7001, roles.split(' '));
  expect(receptionMode(faces, frontDesk)).toBe(mode);
});

it.each<[object, string, string]>([
  [{}, '分配', ''],
  [{ followerId: 7001 }, '重新分配', '接待'],
  [{ followerId: 7001, linkedCustomerId: 5 }, '', '接待'],
  [{ followerId: 7001, receptionResult: '2' }, '离店', '离店'],
  [{ followerId: 7001, receptionResult: 2, frontLeaveTime: '18:00' }, '', '离店'],
  [{ followerId: 7001, receptionResult: 2, leaveTime: '18:00' }, '', ''],
  [{ followerId: 7001, receptionResult: -2 }, '离店', '接待 离店'],
  [{ followerId: 7001, purpose: '-1' }, '', ''],
  [{ followerId: 7001, purpose: -1, receptionResult: 2 }, '离店', '离店'],
])('a visit with %o offers the front desk "%s" and a consultant "%s"', (values, frontDesk, consultant) => {
  expect([3, 5, 0].map(mode => actionsOf(visit(values), mode as ReceptionMode).join(' '))).toEqual([frontDesk, consultant, '']);
});

it('an open visit is marked for the front desk, and for managers among those of today', () => {
  const marked = (values: object, mode: ReceptionMode, manager: boolean, today: boolean) => {
    const { result, left } = labelsOf(visit(values), mode, manager, today);
    return [result, left];
  };
  expect(marked({}, 6, false, false)).toEqual(['待完善', '']);
  expect(marked({}, 2, false, true)).toEqual([undefined, '']);
  expect(marked({}, 2, true, true)).toEqual(['待完善', '未离店']);
  expect(marked({ frontLeaveTime: '18:00' }, 2, true, false)).toEqual([undefined, '已离店']);
  expect(marked({ receptionResult: -1 }, 3, false, true)).toEqual([undefined, '']);
  expect(marked({ purpose: -1, receptionResult: 2 }, 3, true, true)).toEqual(['无效', '未离店']);
});

it('a leave comes after the arrival', () => {
  expect(['17:40:12', '09:59:59', '23:59:30'].map(time => earliestLeave(visit({ arrivalTime: `2024-03-02 ${time}` }))))
    .toEqual(['17:41', '10:00', '23:59']);
});

it.each([
  ['7005', 7005, ['passenger_entertain', 'sales_vehicle'], 'sales_vehicle'],
  [7001, 7005, ['passenger_entertain', 'sales_vehicle'], 'passenger_entertain'],
  [7001, 7004, ['passenger_entertain'], 'passenger_entertain'],
  [undefined, 7002, ['sales_manager'], ''],
  [undefined, 7002, undefined, ''],
])('a leave of the visitor of %s is recorded by %i, who is %j, as "%s"', (followerId, unionId, roles, expected) => {
  signOn(unionId, roles);
  expect(leaveRole(visit({ followerId }))).toBe(expected);
});
