import { expect, test } from 'vitest';
import type { MenuEntry } from '#services/session/sessionStore';
import { floorsOf, View } from './floors';

const node = (menuName: string, menuCode = '', submenu?: MenuEntry[]): MenuEntry => ({ menuName, menuCode, submenu });
const shown = (menu: MenuEntry[], view: View) =>
  floorsOf(menu, view).map(({ label, entries }) => [label, ...entries.map(entry => entry.label)].join(' '));

test.each<[string, MenuEntry[], string[], string[]]>([
  ['a manager needs no grant for the team view', [node('潜客管理', '', [node('其他')])],
    ['潜客管理'], ['潜客管理 线索转化 潜客跟进 客流接待 邀约到店 试乘试驾', '车辆管理']],
  ['a floor with nothing below it is gone', [node('潜客管理', '', []), node('销售管理'), node('', 'coreKpi', [])], [], ['车辆管理']],
  ['save those that the menu keeps bare', [node('人员管理'), node('学习记录')], ['学习记录'], ['车辆管理', '人员管理 KPI']],
  ['names count as a whole', [node('销售管理', '', [node('实销审核')])],
    ['销售管理 实销审核'], ['销售管理 订单任务 实销 客户关怀 保险出单', '车辆管理']],
])('%s', (_, menu, personal, manager) => {
  expect(shown(menu, 'personal')).toEqual(personal);
  expect(shown(menu, 'manager')).toEqual(manager);
});
