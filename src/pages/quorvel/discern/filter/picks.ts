import type { InsightBrand, InsightStore } from '#api/insight';

/** An entry of a column. The entries in `below` fill the next column. */
export interface Choice {
  key: string;
  text: string;
  below?: Choice[];
}

const choice = (key: string | null | undefined, text = key, below?: Choice[]): Choice => ({ key: key ?? '', text: text ?? '', below });

export const storeChoices = (cities: Record<string, InsightStore[]>): Choice[] =>
  Object.entries(cities).map(([city, stores]) =>
    choice(city, city, (stores ?? []).map(({ dealerCode, delaerName }) => choice(dealerCode, delaerName ?? dealerCode))));

export const seriesChoices = (brands: InsightBrand[]): Choice[] =>
  brands.map(({ vehicleLogo, vlList }) => choice(vehicleLogo, vehicleLogo,
    (vlList ?? []).map(({ vpName, mName }) => choice(vpName, vpName, (mName ?? []).map(series => choice(series.mName))))));

/** 平台 > 主渠道 > 分渠道 > 子渠道 */
export const channelChoices: Choice[] = [
  choice('自有平台', '自有平台', [
    channel('VAO客小程序', 'VAO客小程序', 'VAO裂变拉新', '客户搜索', '客户扫码'),
    channel('新能源体验小程序', '新能源体验小程序', '新能源体验小程序'),
    channel('优惠券', '优惠券', '优惠券-小程序'),
  ]),
  choice('自然到店', '自然到店', [channel('自然到店', '自然到店', '首次自然到店')]),
  choice('厂家分配', '厂家分配', [
    channel('厂家分配', '厂家分配', '基盘老用户挖掘', '厂家分配', '线索分享'),
    channel('汽车之家', '汽车之家-战败激活', '汽车之家-战败激活'),
  ]),
];

function channel(main: string, sub: string, ...children: string[]): Choice {
  return choice(main, main, [choice(sub, sub, children.map(child => choice(child)))]);
}

/** The picked entry of each column, up to the first one that no longer exists. */
export function pickedOf(choices: Choice[], path: string[]): Choice[] {
  const [key, ...rest] = path;
  const found = key === undefined ? undefined : choices.find(entry => entry.key === key);
  return found ? [found, ...pickedOf(found.below ?? [], rest)] : [];
}

/** The picks after a tap. A second tap on an entry undoes the pick; all columns after it lose theirs. */
export const tapped = (path: string[], column: number, key: string): string[] =>
  path[column] === key ? path.slice(0, column) : [...path.slice(0, column), key];

/** The entries of the last column that the picks include: the picked one, or all those below it. */
export function leavesOf(choices: Choice[], path: string[]): string[] {
  const last = pickedOf(choices, path).at(-1);
  const leaves = ({ key, below }: Choice): string[] => (below ? below.flatMap(leaves) : [key]);
  return last ? leaves(last).filter(key => key) : [];
}
