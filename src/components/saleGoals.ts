import type { SaleGoalCount, SaleGoalRate, SaleGoalSummary, SaleGoalType } from '#api/insight';

type FieldsOf<Figure> = { [K in keyof SaleGoalSummary]-?: Required<SaleGoalSummary>[K] extends Figure ? K : never }[keyof SaleGoalSummary];

export interface SaleGoalView {
  kind: SaleGoalType;
  label: string;
  counts: { label: string; field: FieldsOf<SaleGoalCount> }[];
  rates: { label: string; field: FieldsOf<SaleGoalRate> }[];
}

const deals = { label: '成交', field: 'closeDealNum' } as const;
const orders = { label: '订单', field: 'orderNum' } as const;
const dealRate = { label: '到店成交率', field: 'closeDealRate' } as const;

/** What a store's sale goals consist of, for all sales, offline and online ones. */
export const saleGoalViews: SaleGoalView[] = [
  {
    kind: 'total',
    label: '合计',
    counts: [
      deals, orders,
      { label: '到店', field: 'arriveStoreNum' },
      { label: '潜客', field: 'potentialNum' },
      { label: '线上线索&自然到店', field: 'totalClueNumAndArriveStoreNaturallyNum' },
    ],
    rates: [dealRate, { label: '潜客成交率', field: 'potentialCloseDealRate' }],
  },
  {
    kind: 'offline',
    label: '线下',
    counts: [
      deals, orders,
      { label: '自然到店留档', field: 'arriveStoreNaturallyWithRecordingNum' },
      { label: '自然到店客流', field: 'passengerFlowWhoArriveStoreNaturallyNum' },
    ],
    rates: [dealRate, { label: '自然到店留档率', field: 'arriveStoreNaturallyWithRecordingRate' }],
  },
  {
    kind: 'online',
    label: '线上',
    counts: [
      deals, orders,
      { label: '线索首次到店', field: 'firstArriveStoreWithClueNum' },
      { label: '有效线索', field: 'effectiveClueNum' },
      { label: '线上线索', field: 'totalClueNum' },
    ],
    rates: [
      dealRate,
      { label: '线索首次到店率', field: 'firstArriveStoreWithClueRate' },
      { label: '线索有效率', field: 'clueEffectiveRate' },
    ],
  },
];
