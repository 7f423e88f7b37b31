import { Component, computed, inject, signal } from '@angular/core';
import { getStoreKpiMonthlyIndex, getStoreKpiSeriesInvoicing, getStoreKpiTargetComplete, type MonthlyIndex } from '#api/insight';
import { ChartBox } from '#components/chartBox';
import { TwoWay } from '#components/twoWay';
import { figure } from '#data/figure';
import { toast } from '#services/dialogs/toast';
import { ChartsService } from '#services/reports/chartsService';
import { heightFor, monthBars, point } from '../charts';
import { Insight, type InsightSection, TOO_OFTEN } from '../insight';

/** Shown before the first answer and after a failure. */
const NONE: MonthlyIndex = {
  monthTarget: 0, today: 0, todayRate: 10, yesterday: 0, month: 0, monthRate: 10, monthTb: '', monthHb: '', year: 0, yearTb: '',
};

/** Green for a rise, red for a fall. Texts begin with their sign. */
function signColor(change: string | number | null | undefined): string {
  const text = String(change ?? '');
  const rises = typeof change === 'number' ? change > 0 : text.startsWith('+');
  return rises ? '#54b83b' : text.startsWith('-') ? '#ff5b5b' : '';
}

/** 销量表现: sales of today, this month and this year, by series and compared with the targets. */
@Component({ selector: 'sales-figures', templateUrl: './salesFigures.html', styleUrls: ['./section.scss', './salesFigures.scss'], imports: [ChartBox, TwoWay] })
export class SalesFigures implements InsightSection {
  /** Actual sales in place of invoices. */
  protected readonly showsSales = signal(false);
  protected readonly month = computed(() => this.indicators()?.data ?? NONE);
  protected readonly rings = computed(() => {
    const { today, todayRate, yesterday, month, monthRate, monthTb, monthHb, year, yearTb } = this.month();
    return [
      { caption: '今日', option: this.ring('#7FD422', today, todayRate), notes: [{ name: '昨日', value: yesterday, color: signColor(yesterday - today) }] },
      {
        caption: '本月', option: this.ring('#2ED8C5', month, monthRate),
        notes: [{ name: '同比', value: monthTb, color: signColor(monthTb) }, { name: '环比', value: monthHb, color: signColor(monthHb) }],
      },
      { caption: '本年', option: this.ring('#4D9FFF', year, year, true), notes: [{ name: '同比', value: yearTb, color: signColor(yearTb) }] },
    ];
  });
  protected readonly invoices = computed(() => {
    const served = this.invoiceData();
    const rows = [...(served?.data ?? [])].reverse(); // the chart draws the first row at the bottom
    if (!rows.length) {
      return served && null;
    }
    const series = {
      name: '完成率', data: rows.map(({ completionRate }) => point(completionRate)),
      name2: '开票数', data2: rows.map(({ cnt }) => point(cnt)),
      nameLine: '时间进度', dataLine: rows.map(({ progress }) => point(progress)),
      colorIndex: rows.map(({ Color }) => Number(Color)),
    };
    return this.charts.getBarOnLineChart([], rows.map(({ dname }) => dname ?? ''), [series], false, rows);
  });
  protected readonly targets = computed(() => {
    const served = this.targetCompleteData();
    return served && monthBars((served.data ?? []).map(({ invoice_month, cnt, rate }) => ({ month: invoice_month, count: cnt, rate })));
  });

  private readonly insight = inject(Insight);
  private readonly charts = inject(ChartsService);
  private readonly indicators = figure(getStoreKpiMonthlyIndex, { none: { data: NONE }, failure: '查询月度指标数据失败!' });
  private readonly invoiceData = figure(getStoreKpiSeriesInvoicing, { none: { data: [] }, failure: '查询车系开票数据失败!' });
  private readonly targetCompleteData = figure(getStoreKpiTargetComplete, { none: { data: [] }, failure: '查询目标完成走势数据失败!' });
  protected readonly rateHeight = heightFor(() => this.invoiceData()?.data, 6, 1.4, 12);

  load(): void {
    const { params } = this.insight;
    void this.indicators.load(params);
    void this.invoiceData.load(params);
    void this.targetCompleteData.load(params);
  }

  protected changeIndicatorsType(): void {
    if (this.indicators.busy()) {
      toast.warn(TOO_OFTEN);
      return;
    }
    this.showsSales.update(on => !on);
    this.insight.params.sellingType = this.showsSales() ? 2 : 1;
    void this.indicators.load(this.insight.params);
  }

  /** Blank until the first answer. */
  private ring(color: string, value: number, whole: number, plain = false) {
    const done = Number(value) || 0;
    return this.indicators() && this.charts.getCircleChartOptions(['transparent', color], 1, Math.max((Number(whole) || 0) - done, 0), done, plain);
  }
}
