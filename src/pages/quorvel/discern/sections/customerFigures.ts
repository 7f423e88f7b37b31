import { Component, computed, inject, signal } from '@angular/core';
import { getStoreKpiCustomerDistribution, getStoreKpiCustomerTrend, getStoreKpiCustomerTrendSnapshot } from '#api/insight';
import { ChartBox } from '#components/chartBox';
import { figure } from '#data/figure';
import { areaLines, heightFor, valueBars } from '../charts';
import { Insight, type InsightSection } from '../insight';

/** Days since the last contact. */
const RANGES = [
  { label: '0-15天', field: 'D015' }, { label: '15-30天', field: 'D1530' }, { label: '30-60天', field: 'D3060' }, { label: '60天以上', field: 'D60Up' },
] as const;

const DISTRIBUTIONS = [
  { dtype: 1, label: '车系分布' }, { dtype: 6, label: '客户级别' }, { dtype: 2, label: '跟进次数' }, { dtype: 3, label: '到店次数' },
  { dtype: 4, label: '门店' }, { dtype: 5, label: '顾问' },
];

/** There is no request for the sources yet: these are samples. */
const SOURCES = Array.from({ length: 12 }, (_, i) => ({ month: i + 1, a: i === 1 ? 621 : 325 }));
const SHARES = [['自然到店', '30%'], ['集采平台', '58%'], ['自建线索', '4%'], ['厂家平台', '8%']];
const REPEATS = [['整体客户重复率', '30'], ['线索客户重复率', '47'], ['客流客户重复率', '23']];

/** Figures about the store's customers: their number, distribution and sources. */
@Component({ selector: 'customer-figures', templateUrl: './customerFigures.html', styleUrls: ['./section.scss', './customerFigures.scss'], imports: [ChartBox] })
export class CustomerFigures implements InsightSection {
  protected readonly ranges = RANGES;
  protected readonly distributions = DISTRIBUTIONS;
  protected readonly shares = SHARES;
  protected readonly repeats = REPEATS;
  protected readonly distributed = signal(DISTRIBUTIONS[0]);
  protected readonly trend = computed(() => {
    const points = this.customerTrendData();
    return points && areaLines(points.map(({ VERSION }) => VERSION ?? ''), [
      { name: '新增潜客', color: '#45A4FF', values: points.map(point => point.new) },
      { name: '可跟进潜客', color: '#7FD422', values: points.map(({ FOLLOW }) => FOLLOW) },
      { name: '战败潜客', color: '#FFA649', values: points.map(({ DEFEAT }) => DEFEAT) },
    ]);
  });
  protected readonly distribution = computed(() => {
    const rows = this.customerDistribution();
    return rows && valueBars(rows.map(({ vname }) => vname ?? ''), rows.map(({ cnt }) => cnt));
  });
  protected readonly sources = valueBars(SOURCES.map(({ month }) => `${month}月`), SOURCES.map(({ a }) => a));

  protected readonly cycles = ['潜客成交', '到店成交', '首次到店', '潜客战败'];
  protected readonly cycle = signal('周期');
  protected readonly custmerCycleDropDown = signal(false);
  protected readonly periods = ['本月', '30天', '60天', '90天'];
  protected readonly period = signal('本月');

  protected readonly customerTrendCount = figure(getStoreKpiCustomerTrend);
  private readonly insight = inject(Insight);
  private readonly customerTrendData = figure(getStoreKpiCustomerTrendSnapshot, { none: [] });
  private readonly customerDistribution = figure(getStoreKpiCustomerDistribution, { none: [] });
  protected readonly customerDistributionHeight = heightFor(this.customerDistribution, 6, 1.5);

  constructor() {
    this.load();
  }

  load(): void {
    const { params } = this.insight;
    void this.customerTrendData.load(params);
    void this.customerTrendCount.load(params);
    this.changeCustDistriTab(this.distributed());
  }

  protected changeCustDistriTab(distribution: (typeof DISTRIBUTIONS)[0]): void {
    this.distributed.set(distribution);
    this.insight.params.dtype = distribution.dtype;
    void this.customerDistribution.load(this.insight.params);
  }

  protected custmerCycleSelectClick(cycle: string): void {
    this.cycle.set(cycle);
    this.custmerCycleDropDown.set(false);
  }
}
