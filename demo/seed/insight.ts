import { models } from './vehicles.ts';

/** The three levels (平台, 主渠道, 子渠道) of all channels. */
export const channels: [platform: string, main: string, child: string][] = [
  ['自有平台', 'VAO客小程序', 'VAO裂变拉新'],
  ['自有平台', 'VAO客小程序', '客户搜索'],
  ['自有平台', 'VAO客小程序', '客户扫码'],
  ['自有平台', '新能源体验小程序', '新能源体验小程序'],
  ['自有平台', '优惠券', '优惠券-小程序'],
  ['自然到店', '自然到店', '首次自然到店'],
  ['厂家分配', '厂家分配', '基盘老用户挖掘'],
  ['厂家分配', '厂家分配', '厂家分配'],
  ['厂家分配', '厂家分配', '线索分享'],
  ['厂家分配', '汽车之家', '汽车之家-战败激活'],
  ['集采平台', '集采线索', '集采线索'],
  ['商家自建', '门店活动', '门店活动'],
];

/** The platforms on which series are built, by series code. */
export const platforms: Record<string, { id: string; name: string }> = {
  QL1: { id: '51', name: '轿车平台' },
  QL2: { id: '52', name: 'SUV平台' },
  HC1: { id: '53', name: '家用平台' },
  HC2: { id: '53', name: '家用平台' },
  XH1: { id: '54', name: '新一代平台' },
  XN1: { id: '55', name: '纯电平台' },
};

/** The group to which all stores belong. */
export const manageSystem = { dealerCode: 'M01', dealerShortName: '东屿体系' };

/**
 * An invented amount that only depends on the names, so it is the same at every start. Each store, series and channel has its own, so that
 * a wrong query leads to a wrong sum.
 */
export function amountOf(low: number, high: number, ...names: unknown[]): number {
  let mixed = 2166136261;
  for (const letter of names.join('|')) {
    mixed = Math.imul(mixed ^ letter.charCodeAt(0), 16777619);
  }
  mixed = Math.imul(mixed ^ (mixed >>> 15), 2246822519);
  return low + (((mixed ^ (mixed >>> 13)) >>> 0) % (high - low + 1));
}

export const allSeries = [...new Set(models.map(({ seriesName }) => seriesName))];

/** How many cars the stores are to sell in a month. The first store is the largest one. */
export const salesGoal = (stores: string[], series = allSeries) => stores.flatMap(store => series.map(name =>
  (store === 'S01' ? amountOf(7, 12, store, name) : amountOf(2, 4, store, name)))).reduce((sum, goal) => sum + goal, 0);
