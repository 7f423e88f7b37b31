import type { Code } from '#services/codeDictionaries';
import { get, path, post } from './client';

export interface InsightWarehouse {
  wname: string;
  dealer_code: string;
  warehouse_code: string;
  /** The report endpoints use these names for the same two codes. */
  dealerCode?: string;
  warehouseCode?: string;
}

/** The filter of the insight page, and the choices made in its sections. Each section sends all of it. */
export interface InsightQuery {
  /** Joined by ",", as are `channel` and `series`. */
  dealerCodes: string;
  /** Always empty; the choice is in `channel`. */
  channels: string;
  channel?: string;
  warehouse: InsightWarehouse[];
  series: string;
  /** Over-age stock: 1 by series, 2 by warehouse. */
  type: number;
  /** Monthly figures: 1 invoiced, 2 actual sales. */
  sellingType: number;
  /** Market trend: the indicator, 1 to 6. */
  modularType?: number;
  /** Market trend: the period. */
  dateType?: 'month' | 'year';
  /** Market trend: the index that is compared, 1 to 14. */
  indexType?: number;
  /** Funnel: 1 this month, 2 the last 30 days, 4 the last 90. */
  timeType?: number;
  /** Customers: what they are distributed by, 1 to 6. */
  dtype?: number;
}

export interface StockOverview {
  cnt: number;
  /** Allocated to customers. */
  separate: number;
  intransit: number;
  inWarehouse: number;
  inventoryDays: number;
}

export const getStoreKpiStockDataInfo = (body: InsightQuery) =>
  post<StockOverview>('api/v1/store-operation-kpi/stockDataInfo', body);

/** Vehicles by age; the five sections end at 60, 120, 180 and 365 days, the last is open. */
export interface StockStructure {
  section1: number;
  section2: number;
  section3: number;
  section4: number;
  section5: number;
  section1Rate: string;
  section2Rate: string;
  section3Rate: string;
  section4Rate: string;
  section5Rate: string;
  overAgeRate: string;
}

export const getStoreKpiStockDataStructure = (body: InsightQuery) =>
  post<StockStructure>('api/v1/store-operation-kpi/stockDataStructure', body);

/** Over-age vehicles of one series or warehouse, by the same ages as `StockStructure`. */
export interface StockOverageRow {
  dname: string;
  section3: number;
  section4: number;
  section5: number;
  section: number;
  sectionRate: string;
}

export const getStoreKpiStockOverageAnalysis = (body: InsightQuery) =>
  post<StockOverageRow[]>('api/v1/store-operation-kpi/stockDataOverageNnalysis', body);

/** Names in "Tb" compare with the year before, in "Hb" with the month before: texts such as "+12.5%". */
export interface MonthlyIndex {
  monthTarget: number;
  today: number;
  /** What fills today's ring; not a rate. */
  todayRate: number;
  yesterday: number;
  month: number;
  /** What fills the month's ring; not a rate. */
  monthRate: number;
  monthTb: string;
  monthHb: string;
  year: number;
  yearTb: string;
}

export const getStoreKpiMonthlyIndex = (body: InsightQuery) =>
  post<{ data: MonthlyIndex }>('api/v1/store-operation-kpi/getMonthlyIndex', body);

export interface SeriesInvoicingRow {
  dname: string;
  cnt: number;
  /** In percent, like `progress`. */
  completionRate: number;
  /** How much of the time has passed. */
  progress: number;
  /** 1 to 4. */
  Color: number;
}

export const getStoreKpiSeriesInvoicing = (body: InsightQuery) =>
  post<{ data: SeriesInvoicingRow[] }>('api/v1/store-operation-kpi/getSeriesInvoicing', body);

export interface TargetCompleteRow {
  invoice_month: number;
  cnt: number;
  /** In percent. */
  rate: number;
}

export const getStoreKpiTargetComplete = (body: InsightQuery) =>
  post<{ data: TargetCompleteRow[] }>('api/v1/store-operation-kpi/getTargetComplete', body);

/** Names in 1 count the online part, in 2 the offline part; rates are display texts. */
export interface InsightFunnel {
  cluesNum1: number;
  cluesNum2: number;
  potentialCustomerNum1: number;
  potentialCustomerNum2: number;
  arriveNum1: number;
  arriveNum2: number;
  orderNum: number;
  tradingNum: number;
  clueEffectiveRate: string;
  firstArriveStoreNaturallyWithRecordingRate: string;
  firstArriveStoreWithClueRate: string;
  potentialPlaceOrderRate: string;
  potentialCloseOrderRate: string;
  closeOrderRate: string;
  closeOrderInStoreRate: string;
}

export const getStoreKpiMkInfo = (body: InsightQuery) => post<InsightFunnel>('api/v1/store-operation-kpi/mkInfo', body);

/** Customers that can be followed up, in all and by days. */
export interface CustomerTrendCount {
  cnt: number;
  D015: number;
  D1530: number;
  D3060: number;
  D60Up: number;
}

export const getStoreKpiCustomerTrend = (body: InsightQuery) =>
  post<CustomerTrendCount>('api/v1/store-operation-kpi/getCustomerTrend', body);

export interface CustomerTrendPoint {
  /** Label of the period. */
  VERSION: string;
  new: number;
  FOLLOW: number;
  DEFEAT: number;
}

export const getStoreKpiCustomerTrendSnapshot = (body: InsightQuery) =>
  post<CustomerTrendPoint[]>('api/v1/store-operation-kpi/getCustomerTrendSnapshot', body);

export const getStoreKpiCustomerDistribution = (body: InsightQuery) =>
  post<{ vname: string; cnt: number }[]>('api/v1/store-operation-kpi/getCustomerDistribution', body);

/** Names in "Tb" compare with the year before, in "Hb" with the period before; display texts. */
export interface MarketTrendRatio {
  companyTb: string;
  provinceTb: string;
  wholeCountryTb: string;
  companyHb: string;
  provinceHb: string;
  wholeCountryHb: string;
}

export const getStoreKpiMarketTrendRatio = (body: InsightQuery) =>
  post<MarketTrendRatio>('api/v1/store-operation-kpi/getMarketTrendRatio', body);

/** An indicator has one to three indices. */
export interface MarketTrendPoint {
  /** Label of the period. */
  dateType: string;
  index1: number;
  index2?: number;
  index3?: number;
}

export const getStoreKpiMarketTrend = (body: InsightQuery) =>
  post<MarketTrendPoint[]>('api/v1/store-operation-kpi/getMarketTrend', body);

export interface InsightStore {
  dealerCode: string;
  delaerName: string;
}

/** The stores among `dealerCodes`, by city. */
export const getStoreKpiDealerInfo = (query: { dealerCodes: string }) =>
  get<Record<string, InsightStore[]>>('api/v1/store-operation-kpi/getDealerInfo', query);

export interface InsightBrand {
  vehicleLogo: string;
  vlList: InsightPlatform[];
}

export interface InsightPlatform {
  vpName: string;
  /** Series, each with its name under the same key. */
  mName: { mName: string }[];
}

export const getStoreKpiSeriesInfo = (query = {}) =>
  get<InsightBrand[]>('api/v1/store-operation-kpi/getSeriesInfo', query);

export const getStoreKpiWarehouseInfo = (query: { dealerCodes: string }) =>
  get<InsightWarehouse[]>('api/v1/store-operation-kpi/getWarehouseInfo', query);

export interface MarketFunnelV2Body {
  /** Channel of the first level; `platform` and `channel` are those of the second and third. */
  aggregationPlatform?: string;
  platform?: string;
  channel?: string;
  dealerCode?: string;
  manageSystemCode?: string;
  brandId?: Code;
  classFictionId?: Code;
  seriesId?: Code;
  timeType?: 'currentMonth' | 'nearly1Month' | 'nearly2Month' | 'nearly3Month' | 'normal';
  /** Only for the time type "normal", like `timeEnd`. */
  timeBegin?: string;
  timeEnd?: string;
}

/** A fraction of 1, or "Infinity" for a rate without a value. */
export type FunnelRatio = number | string;

export interface MarketFunnel {
  clueNum: number;
  firstArriveStoreNaturallyNum: number;
  potentialNum: number;
  /** Customers handed over to other stores; `receivePotentialNum` came from them. */
  sendPotentialNum: number;
  receivePotentialNum: number;
  firstArriveStoreNaturallyWithRecordingNum: number;
  firstArriveStoreWithClueNum: number;
  orderNum: number;
  closeOrderNum: number;
  clueEffectiveRate: FunnelRatio;
  firstArriveStoreNaturallyWithRecordingRate: FunnelRatio;
  firstArriveStoreWithClueRate: FunnelRatio;
  potentialPlaceOrderRate: FunnelRatio;
  potentialCloseOrderRate: FunnelRatio;
  closeOrderRate: FunnelRatio;
  closeOrderInStoreRate: FunnelRatio;
}

export const getMarketFunnelV2 = (body: MarketFunnelV2Body) => post<MarketFunnel>('api/v2/market-funnel', body);

export const listBrandName = () => get<{ brandId: Code; brandName: string }[]>('api/v1/vehicle/brand/listBrandName');

export const listClassFiction = (brandId: Code) =>
  get<{ classFictionId: Code; classFictionName: string }[]>(path`api/v1/vehicle/brand/${brandId}/series/listClassFiction`);

export const listSeriesName = (brandId: Code, classFictionId: Code) =>
  get<{ seriesId: Code; seriesName: string }[]>(path`api/v1/vehicle/brand/${brandId}/series/${classFictionId}/listSeriesName`);

/** Names of the channels below those given; without any, the first level. */
export const getChannelItems = (body: { aggregationPlatform?: string; platform?: string }) =>
  post<string[]>('api/v1/channels/channel-items', body);

/** The management system that a dealer belongs to. */
export const queryManageSystem = (dealerCode: string) =>
  get<{ dealerCode: string; dealerShortName: string }>(path`api/v1/dealer-networks/${dealerCode}/query-manage-system`);

export interface SaleGoalConsultant {
  dealerCode: string;
  dealerName: string;
  dealerShortName: string;
  postName: string;
  unionId: Code;
  userName: string;
}

export const listSaleGoalConsultants = (dealerCode: string) =>
  get<SaleGoalConsultant[]>(path`api/v1/sale-goals/${dealerCode}/list-consultants`);

export interface SaleGoalCount {
  goal: number;
  achieve: number;
  /** The part of the goal that is due by now. */
  progressGoal: number;
  /** Negative once the goal is exceeded. */
  taskGap: number;
}

/** In percent; the formatted values are texts. */
export interface SaleGoalRate {
  goal: number;
  achieve: number;
  goalFormat: string;
  achieveFormat: string;
  /** Negative once the goal is passed. */
  taskGap: number;
}

export type SaleGoalType = 'total' | 'offline' | 'online';

/** The optional figures depend on the type of goal: a group each for total, offline and online. */
export interface SaleGoalSummary {
  /** A fraction of 1. */
  saleOnlineProportion?: number;
  closeDealNum: SaleGoalCount;
  orderNum: SaleGoalCount;
  closeDealRate: SaleGoalRate;

  arriveStoreNum?: SaleGoalCount;
  potentialNum?: SaleGoalCount;
  totalClueNumAndArriveStoreNaturallyNum?: SaleGoalCount;
  potentialCloseDealRate?: SaleGoalRate;

  arriveStoreNaturallyWithRecordingNum?: SaleGoalCount;
  passengerFlowWhoArriveStoreNaturallyNum?: SaleGoalCount;
  arriveStoreNaturallyWithRecordingRate?: SaleGoalRate;

  totalClueNum?: SaleGoalCount;
  effectiveClueNum?: SaleGoalCount;
  firstArriveStoreWithClueNum?: SaleGoalCount;
  firstArriveStoreWithClueRate?: SaleGoalRate;
  clueEffectiveRate?: SaleGoalRate;
}

/** A store's sale goals and what it has achieved; `level` is "dlr" for a store. */
export const getSaleGoals = (goalType: SaleGoalType, dealerCode: string, level: string) =>
  get<SaleGoalSummary>(path`api/v1/sale-goals/${goalType}/${dealerCode}/${level}`);
