import { missingInAllocation, newAllocation, senderSteps } from './allocationForm';

it.each([
  [{}, '请选择调入方'],
  [{ movein_code: 'S02', link_man_tel: '1' }, '请选择调拨车辆'],
  [{ movein_code: 'S02', apply_count: 1, link_man_tel: '12800007001' }, '手机号格式错误'],
  [{ movein_code: 'S02', apply_count: 1, link_man_tel: '1380000700' }, '手机号格式错误'],
  [{ movein_code: 'S02', apply_count: 1, link_man_tel: '13800007001' }, undefined],
  [{ movein_code: 'S02', apply_count: 1 }, undefined],
])('an allocation with %j lacks %s', (filled, missing) => {
  expect(missingInAllocation({ ...newAllocation('S01'), ...filled })).toBe(missing);
});

it.each<[status: number | string, moved: number | null, steps: string]>([
  [30051002, null, 'cancel'],
  ['30051004', null, 'depart cancel'],
  [30051004, 30101001, 'cancel'],
  [30051005, 30101001, ''],
])('the sender of an allocation in state %s, moved %s, can %s', (allocation_order_status, move_status, steps) => {
  const order = { ...newAllocation('S01'), allocation_order_status, move_status };
  const open = (store: string) => Object.entries(senderSteps(order, store)).filter(([, can]) => can).map(([step]) => step).join(' ');
  expect([open('S01'), open('S02')]).toEqual([steps, '']);
});
