import { Component, computed, inject, signal } from '@angular/core';
import {
  getStoreKpiStockDataInfo, getStoreKpiStockDataStructure, getStoreKpiStockOverageAnalysis, type StockOverview, type StockStructure,
} from '#api/insight';
import { ChartBox } from '#components/chartBox';
import { TwoWay } from '#components/twoWay';
import { figure } from '#data/figure';
import { toast } from '#services/dialogs/toast';
import { heightFor, shareRings, stackedBars } from '../charts';
import { Insight, type InsightSection, TOO_OFTEN } from '../insight';

const AGES = [
  { name: '0-60天', colors: ['#7FD422', '#BEE98F', '#E5F6D3'], textColor: '#626262' },
  { name: '60-120天', colors: ['#2ED8C5', '#96EBE2', '#D5F7F3'], textColor: '#626262' },
  { name: '120-180天', colors: ['#45A4FF', '#A2D1FF', '#DAEDFF'], textColor: '#626262' },
  { name: '180-365天', colors: ['#FFA649', '#FFD2A4', '#FFEDDB'], textColor: '#FFA649' },
  { name: '超过365天', colors: ['#FF5B5B', '#FFADAD', '#FFDEDE'], textColor: '#FF5B5B' },
];

const NOTHING = { cnt: 0, inWarehouse: 0, intransit: 0, inventoryDays: 0, separate: 0 };

/** 库存分析: how many cars are in stock, and for how long. */
@Component({ selector: 'stock-figures', templateUrl: './stockFigures.html', styleUrls: ['./section.scss', './stockFigures.scss'], imports: [ChartBox, TwoWay] })
export class StockFigures implements InsightSection {
  protected readonly byWarehouse = signal(false);
  protected readonly inventoryOutline = computed<Partial<StockOverview>>(() => this.overview() ?? NOTHING);
  protected readonly overAgeRate = computed(() => this.structure()?.overAgeRate);
  protected readonly ages = computed(() => {
    const served = this.structure() as Record<string, string | number> | undefined;
    return served && shareRings(AGES.map((age, i) => ({ ...age, value: served[`section${i + 1}`] ?? 0, rate: String(served[`section${i + 1}Rate`] ?? '') })));
  });
  protected readonly overages = computed(() => {
    const rows = this.overageAnalysisData();
    return rows && stackedBars(rows.map(({ dname }) => dname ?? ''), [
      { name: '120-180天', color: '#FFCDCD', values: rows.map(({ section3 }) => section3) },
      { name: '180-365天', color: '#FFADAD', values: rows.map(({ section4 }) => section4) },
      { name: '超过365天', color: '#FF5B5B', values: rows.map(({ section5 }) => section5) },
    ], { beside: rows.map(({ section, sectionRate }) => `\u00a0\u00a0${section ?? ''}\u00a0\u00a0${sectionRate ?? ''}`) });
  });

  private readonly insight = inject(Insight);
  private readonly overview = figure(getStoreKpiStockDataInfo, { none: {} as StockOverview, failure: '查询库存概览数据失败!' });
  private readonly structure = figure(getStoreKpiStockDataStructure, { none: {} as StockStructure, failure: '查询库存结构数据失败!' });
  private readonly overageAnalysisData = figure(getStoreKpiStockOverageAnalysis, { none: [], failure: '查询超龄分析数据失败!' });
  protected readonly overAgeHeight = heightFor(this.overageAnalysisData, 6);

  load(): void {
    const { params } = this.insight;
    void this.overview.load(params);
    void this.structure.load(params);
    void this.overageAnalysisData.load(params);
  }

  protected changeinventoryType(): void {
    if (this.overageAnalysisData.busy()) {
      toast.warn(TOO_OFTEN);
      return;
    }
    this.byWarehouse.update(on => !on);
    this.insight.params.type = this.byWarehouse() ? 2 : 1;
    void this.overageAnalysisData.load(this.insight.params);
  }
}
