import { Component, computed, inject, signal } from '@angular/core';
import { getStoreKpiMarketTrend, getStoreKpiMarketTrendRatio, type InsightQuery, type MarketTrendPoint, type MarketTrendRatio } from '#api/insight';
import { ChartBox } from '#components/chartBox';
import { TwoWay } from '#components/twoWay';
import { figure } from '#data/figure';
import { toast } from '#services/dialogs/toast';
import { areaLines } from '../charts';
import { Insight, type InsightSection, TOO_OFTEN } from '../insight';
import { type MarketIndex, type MarketIndicator, marketIndicators } from './indicators';

const COLORS = ['#45A4FF', '#2ED8C5', '#7FD422'];

/** 市场走势: an indicator over time, and the stores compared with province and country. */
@Component({ selector: 'market-trend', templateUrl: './marketTrend.html', styleUrls: ['./section.scss', './marketTrend.scss'], imports: [ChartBox, TwoWay] })
export class MarketTrend implements InsightSection {
  protected readonly indicators = marketIndicators;
  protected readonly indicator = signal(marketIndicators[0]);
  protected readonly index = signal(marketIndicators[0].indices[0]);
  protected readonly byYear = signal(false);
  protected readonly marketTrendDropDown = signal(false);
  protected readonly ratios = computed(() => {
    const { companyTb, provinceTb, wholeCountryTb, companyHb, provinceHb, wholeCountryHb } = this.marketTrendRatioData() ?? ({} as MarketTrendRatio);
    return [{ name: '同比', values: [companyTb, provinceTb, wholeCountryTb] }, { name: '环比', values: [companyHb, provinceHb, wholeCountryHb] }];
  });
  protected readonly trend = computed(() => {
    const trend = this.marketTrendData();
    return trend && areaLines(trend.rows.map(({ dateType }) => dateType ?? ''), trend.indices.map(({ val }, i) => ({
      name: val, color: COLORS[i], values: trend.rows.map(row => row[`index${i + 1}` as 'index1']),
    })));
  });

  private readonly insight = inject(Insight);
  /** Each answer keeps the indices that it was requested for, since it is drawn until the next one comes. */
  private readonly marketTrendData = figure(async (query: InsightQuery, { indices }: MarketIndicator) => {
    const { code, data } = await getStoreKpiMarketTrend(query);
    return { code, data: { indices, rows: Array.isArray(data) ? data : [] } };
  }, { none: { indices: [] as MarketIndex[], rows: [] as MarketTrendPoint[] } });
  private readonly marketTrendRatioData = figure(getStoreKpiMarketTrendRatio, { none: {} as MarketTrendRatio });
  /** Whether month and year can be switched: not until the answer to the page's own load. */
  private canRequest31 = false;

  load(): void {
    this.canRequest31 = false;
    this.loadTrend();
    this.loadRatio();
  }

  protected changeMarketTrendTab(indicator: MarketIndicator): void {
    if (indicator !== this.indicator()) {
      this.indicator.set(indicator);
      this.index.set(indicator.indices[0]);
      this.loadTrend();
      this.loadRatio();
    }
  }

  protected changeMarketTrendDateType(): void {
    if (!this.canRequest31) {
      toast.warn(TOO_OFTEN);
      return;
    }
    this.byYear.update(on => !on);
    this.loadTrend();
  }

  protected marketTrendSelectClick(index: MarketIndex): void {
    this.index.set(index);
    this.marketTrendDropDown.set(false);
    this.loadRatio();
  }

  private loadTrend(): void {
    const { params } = this.insight;
    Object.assign(params, { modularType: this.indicator().type, dateType: this.byYear() ? 'year' : 'month' });
    void this.marketTrendData.load(params, this.indicator()).then(() => (this.canRequest31 = true));
  }

  private loadRatio(): void {
    const { params } = this.insight;
    Object.assign(params, { modularType: this.indicator().type, indexType: this.index().key });
    void this.marketTrendRatioData.load(params);
  }
}
