import type { ActualSalesRow } from '#api/audits';
import { controlsOf } from './saleControls';

it.each<[string, Partial<ActualSalesRow>, string, boolean, string]>([
  ['complete', { isComplete: true, isComment: '0' }, '0', false, 'review:未评价 next:修改'],
  ['to be completed', { isComplete: false, isComment: 1 }, '0', false, 'review:已评价 next:完善'],
  ['rejected', { isComplete: true, actStatus: '17061003' }, '0', false, 'state:被驳回 next:修改'],
  ['rejected and incomplete', { isComplete: false, actStatus: 17061003 }, '0', false, 'state:被驳回'],
  ['looked at by a manager', { isComplete: false, isComment: '1' }, '0', true, 'review:已评价'],
  ['of unknown state', { isComplete: undefined, isComment: '', applyUpdate: 1 }, '0', false, ''],
  ['passed', { isComplete: true, isComment: '1', applyUpdate: null! }, '1', false, ''],
  ['passed, with a change under review', { applyUpdate: '0' }, '1', false, 'state:修改审核中'],
  ['passed, with a rejected change', { applyUpdate: 1 }, '1', true, 'state:被驳回 reason'],
])('a sale that is %s', (_, sale, tab, isLookedAt, expected) => {
  const controls = Object.entries(controlsOf(sale as ActualSalesRow, tab, isLookedAt));
  expect(controls.filter(([, on]) => on).map(([name, on]) => (on === true ? name : `${name}:${on}`)).join(' ')).toBe(expected);
});
