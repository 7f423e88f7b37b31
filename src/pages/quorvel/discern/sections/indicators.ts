export interface MarketIndex {
  key: number;
  val: string;
}

const index = (key: number, val: string): MarketIndex => ({ key, val });

/** The indicators of the market trend. Each has one to three indices, which are the lines of its chart. */
export const marketIndicators = [
  { type: 1, label: '线索', indices: [index(1, '总线索'), index(2, '有效线索'), index(3, '无效线索')] },
  { type: 2, label: '潜客', indices: [index(4, '新增潜客'), index(5, '线上潜客'), index(6, '线下潜客')] },
  { type: 3, label: '客流', indices: [index(7, '总客流'), index(8, '首次到店'), index(9, '二次到店')] },
  { type: 4, label: '试驾', indices: [index(10, '总试驾量'), index(11, '深度试驾')] },
  { type: 5, label: '订单', indices: [index(12, '新增订单'), index(13, '退订数')] },
  { type: 6, label: '实销', indices: [index(14, '实销数')] },
];

export type MarketIndicator = (typeof marketIndicators)[0];
