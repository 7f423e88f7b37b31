import type { KpiRankRow } from '#api/performance';
import { coreTabs, permitted, ranked, secondTabs } from './ranking';

const row = (rank: number | string | undefined, consultantName: string) => ({ rank, consultantName }) as KpiRankRow;

it.each([
  ['on top of the rows', [row(1, '甲'), row(2, '乙'), row(3, '丙')], '乙', true, '乙甲乙丙', '甲乙丙'],
  ['with a rank in words', [row(1, '甲'), row('并列2', '乙')], '乙', true, '乙甲乙', '甲乙'],
  ['the later of two', [row(1, '甲'), row('2', '甲')], '甲', true, '甲甲甲', '甲甲'],
  ['not without a rank', [row(undefined, '甲'), row(2, '乙')], '甲', false, '甲乙', '甲乙'],
  ['not with rank zero', [row('0', '甲')], '甲', false, '甲', '甲'],
  ['nowhere where the user is not ranked', [row(1, '甲')], undefined, false, '甲', '甲'],
])('shows the own row %s', (_where, rows, name, own, shown, podium) => {
  const result = ranked(rows, name);
  expect([result.own, result.rows.map(({ consultantName }) => consultantName).join(''), result.podium.join('')]).toEqual([own, shown, podium]);
});

it('offers what the menu grants, in its own order', () => {
  const node = (menuCode: string, ...submenu: object[]) => ({ menuName: menuCode, menuCode, submenu }) as never;
  const menu = [node('办公', node('personManagement',
    node('coreKpi', node('clueEffectiveRateRank'), node('closeDealRateRank'), node('other')), node('2ndKpi', node('avgTestDriveMileage'))))];
  expect(permitted(coreTabs, menu, 'coreKpi').map(({ text }) => text)).toEqual(['新增到店成交率', '新增线索有效率']);
  expect(permitted(secondTabs, menu, '2ndKpi').map(({ text }) => text)).toEqual(['平均试驾里程']);
  expect(permitted(coreTabs, [node('办公')], 'coreKpi')).toEqual([]);
});
