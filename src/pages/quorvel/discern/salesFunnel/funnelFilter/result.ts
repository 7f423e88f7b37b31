import type { MarketFunnelV2Body } from '#api/insight';
import type { Code } from '#services/codeDictionaries';

/** What the filter page hands back; a field that isn't chosen is absent. */
export interface FunnelFilter {
  dealerCode?: string;
  manageSystemCode?: string;
  storeTab?: string;
  storeName?: string;
  brandId?: Code;
  brandName?: string;
  classFictionId?: Code;
  classFictionName?: string;
  seriesId?: Code;
  seriesName?: string;
  aggregationPlatform?: string;
  platform?: string;
  channel?: string;
}

/** A label for each kind of choice, with the fields to delete when the user clears it. */
export function filterLabels(filter: FunnelFilter): { text: string; fields: (keyof FunnelFilter)[] }[] {
  const label = (texts: (string | undefined)[], ...fields: (keyof FunnelFilter)[]) => ({ first: texts[0], text: texts.filter(text => text).join('/'), fields });
  return [
    label([filter.storeTab, filter.storeName], 'manageSystemCode', 'dealerCode', 'storeName', 'storeTab'),
    label(
      [filter.brandName, filter.classFictionName, filter.seriesName],
      'brandId', 'brandName', 'classFictionId', 'classFictionName', 'seriesId', 'seriesName',
    ),
    label([filter.aggregationPlatform, filter.platform, filter.channel], 'aggregationPlatform', 'platform', 'channel'),
  ].filter(({ first }) => first);
}

/** If the filter has neither a store nor a system, the user's own store is sent. */
export function requestBody(
  filter: FunnelFilter, ownStore: string | undefined, timeType: MarketFunnelV2Body['timeType'], range?: [string, string],
): MarketFunnelV2Body {
  const { aggregationPlatform, channel, classFictionId, dealerCode, manageSystemCode, seriesId, platform, brandId } = filter;
  return {
    aggregationPlatform, channel, classFictionId, dealerCode: dealerCode || (manageSystemCode ? undefined : ownStore), manageSystemCode, seriesId,
    platform, brandId, timeType, ...(range && { timeBegin: `${range[0]} 00:00:00`, timeEnd: `${range[1]} 23:59:59` }),
  };
}
