import type { Code } from '#services/codeDictionaries';
import { formatDateByPattern } from '#services/dates';
import { decided, path, post } from './client';
import type { MarketFunnel } from './insight';

export interface KpiRankRow {
  rank?: Code;
  consultantName: string;
  position: string;
  /** The KPI's value as text; not all are rates. */
  formatRate: string;
  molecule: number;
  denominator: number;
}

/** Ranking of the current month. */
export const getKpiCoreRank = (kpiCode: string) => {
  const now = new Date();
  return post<KpiRankRow[]>(path`api/v1/kpi/core/${kpiCode}`, {
    timeBegin: formatDateByPattern(now, 'YYYY-mm-01 00:00:00'),
    timeEnd: formatDateByPattern(now, 'YYYY-mm-dd HH:MM:SS'),
  });
};

export const getKpi2ndRank = (kpiCode: string, dealerCode: string, unionId: Code) =>
  post<KpiRankRow[]>(path`api/v1/kpi/2nd/${kpiCode}`, { dealerCode, unionId });

export interface MarketFunnelBody {
  /** Empty for all channels. */
  channelType: '' | 'CREATE_BY_DEALER' | 'COLLECT_PLATFORM' | 'PLATFORM_OF_COMPANY' | 'ARRIVE_STORE_NATURALLY';
  dealerCode: string;
  timeBegin: string;
  timeEnd: string;
}

export const getMarketFunnel = (body: MarketFunnelBody) => post<MarketFunnel>('api/v1/market-funnel', body);

/** Saves a store's share of online sales, a text such as "30%". */
export const saveSaleGoalConfigs = (dealerCode: string, body: { saleOnlineProportion: string }) =>
  decided(post(path`api/v1/dealer/${dealerCode}/sale-goal-configs`, body));
