import { Component, computed, inject, signal } from '@angular/core';
import { getStoreKpiMkInfo, type InsightFunnel } from '#api/insight';
import { FunnelFigure, FunnelLegend } from '#components/funnel/funnelFigure';
import { insightStages } from '#components/funnel/stages';
import { figure } from '#data/figure';
import { Insight, type InsightSection } from '../insight';

const PERIODS = [{ key: 1, val: '本月' }, { key: 2, val: '30天' }, { key: 4, val: '90天' }];

/** 营销漏斗: from leads to deals. */
@Component({
  selector: 'funnel-figures', templateUrl: './funnelFigures.html', styleUrls: ['./section.scss', './funnelFigures.scss'], imports: [FunnelFigure, FunnelLegend],
})
export class FunnelFigures implements InsightSection {
  protected readonly periods = PERIODS;
  protected readonly checked = signal(PERIODS[0]);
  protected readonly stages = computed(() => insightStages(this.funnel()));
  /** Hides the bars until the first answer after the page has loaded. */
  protected readonly waiting = signal(true);

  private readonly insight = inject(Insight);
  private readonly funnel = figure(getStoreKpiMkInfo, { none: {} as InsightFunnel });

  load(): void {
    this.waiting.set(true);
    void this.marketingFunnelBoxClick(PERIODS[0]);
  }

  protected async marketingFunnelBoxClick(period: (typeof PERIODS)[0]): Promise<void> {
    this.checked.set(period);
    this.insight.params.timeType = period.key;
    await this.funnel.load(this.insight.params);
    if (!this.funnel.busy()) {
      this.waiting.set(false);
    }
  }
}
