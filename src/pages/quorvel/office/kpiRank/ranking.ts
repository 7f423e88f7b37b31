import type { KpiRankRow } from '#api/performance';
import type { MenuEntry } from '#services/session/sessionStore';

export interface KpiTab {
  /** Code in the menu. */
  code: string;
  /** Code in the request. */
  value: string;
  text: string;
  /** Headings of the columns for the value, its numerator and its denominator. */
  columns: [value: string, part: string, whole: string];
}

const tab = (code: string, value: string, text: string, part: string, whole: string, column = text): KpiTab =>
  ({ code, value, text, columns: [column, part, whole] });

export const coreTabs = [
  tab('potentialCloseDealRateRank', 'potential-close-deal-rate-rank', '新增潜客成交率', '成交', '潜客'),
  tab('closeDealRateRank', 'close-deal-rate-rank', '新增到店成交率', '成交', '到店'),
  tab('firstArriveStoreWithClueRateRank', 'first-arrive-store-with-clue-rate-rank', '新增线索到店率', '线索首次到店数', '有效线索'),
  tab('clueEffectiveRateRank', 'clue-effective-rate-rank', '新增线索有效率', '有效线索', '线索'),
  tab('arriveStoreNaturallyWithRecordingRateRank', 'arrive-store-naturally-with-recording-rate-rank', '自然到店留档率', '首次自然到店留档', '首次自然到店客流'),
];

export const secondTabs = [
  tab('testDriveRate', 'test-drive-rate-rank', '首客试驾率', '首客\n试驾数', '首次到店'),
  tab('avgTestDriveDuration', 'avg-test-drive-duration-rank', '平均试驾时长', '总时长(min)', '试驾数', '平均时长(min)'),
  tab('avgTestDriveMileage', 'avg-test-drive-mileage-rank', '平均试驾里程', '总里程(km)', '试驾数', '平均里程(km)'),
];

/** The tabs that the user's menu contains below one of the entries of staff management. */
export function permitted(tabs: KpiTab[], menu: MenuEntry[] | undefined, group: 'coreKpi' | '2ndKpi'): KpiTab[] {
  const staff = menu?.find(({ menuName }) => menuName === '办公')?.submenu?.find(({ menuCode }) => menuCode === 'personManagement');
  const codes = staff?.submenu?.filter(({ menuCode }) => menuCode === group).flatMap(({ submenu }) => submenu ?? []).map(({ menuCode }) => menuCode);
  return tabs.filter(({ code }) => codes?.includes(code));
}

/** The rows, with the user's own one repeated at the top if it has a rank, and the names for the podium. */
export function ranked(rows: KpiRankRow[], name: string | undefined) {
  const mine = rows.filter(({ consultantName }) => !!name && consultantName === name).at(-1);
  const own = !!mine?.rank && Number(mine.rank) !== 0;
  return { own, rows: mine && own ? [mine, ...rows] : rows, podium: rows.slice(0, 3).map(({ consultantName }) => consultantName) };
}
