import { Component, computed, signal } from '@angular/core';
import { getSaleGoals, type SaleGoalCount, type SaleGoalRate } from '#api/insight';
import { ChartBox } from '#components/chartBox';
import { type SaleGoalView, saleGoalViews } from '#components/saleGoals';
import { TwoWay } from '#components/twoWay';
import { figure } from '#data/figure';
import { storedStore } from '#services/session/sessionStore';
import { heightFor, stackedBars } from '../charts';
import type { InsightSection } from '../insight';

type Row<Figure> = Partial<Figure> & { dname: string };

interface Goals {
  view?: SaleGoalView;
  counts: Row<SaleGoalCount>[];
  rates: Row<SaleGoalRate>[];
}

/** 目标管理: how far the selected store has come towards its sale goals. */
@Component({ selector: 'store-goals', templateUrl: './storeGoals.html', styleUrls: ['./section.scss', './storeGoals.scss'], imports: [ChartBox, TwoWay] })
export class StoreGoals implements InsightSection {
  protected readonly views = saleGoalViews;
  protected readonly view = signal(saleGoalViews[0]);
  /** Only moves the switch. */
  protected readonly byStore = signal(false);
  /** The goal for the deals. Undefined until the figures of the selected view have come. */
  protected readonly target = computed(() => {
    const { view, counts } = this.goals() ?? {};
    return view === this.view() ? counts?.at(-1)?.goal : undefined;
  });
  protected readonly counts = computed(() => {
    const rows = this.goals()?.counts;
    return rows && stackedBars(rows.map(({ dname }) => dname), [
      { name: '实际达成', color: '#4D9FFF', values: rows.map(({ achieve }) => achieve) },
      { name: '进度目标', color: '#FFA649', values: rows.map(({ progressGoal }) => progressGoal) },
      { name: '任务缺口', color: '#E3E3E3', values: rows.map(({ taskGap }) => taskGap) },
    ], { goals: rows.map(({ goal }) => goal) });
  });
  protected readonly rates = computed(() => {
    const rows = this.goals()?.rates;
    return rows && stackedBars(rows.map(({ dname }) => dname), [
      { name: '实际达成', color: '#7FD422', values: rows.map(({ achieve }) => achieve) },
      { name: '任务缺口', color: '#E3E3E3', values: rows.map(({ taskGap }) => taskGap) },
    ], { goals: rows.map(({ goal }) => goal) }, '%');
  });

  private readonly goals = figure(async (view: SaleGoalView, store: string) => {
    const { code, data } = await getSaleGoals(view.kind, store, 'dlr');
    // the chart draws the first row at the bottom, and leaves out the visits
    const counts = view.counts.filter(({ field }) => field !== 'arriveStoreNum').reverse();
    const goals: Goals = {
      view,
      counts: counts.map(({ label, field }) => ({ dname: label.replace('&', '&\n'), ...data?.[field] })),
      rates: [...view.rates].reverse().map(({ label, field }) => ({ dname: label, ...data?.[field] })),
    };
    return { code, data: goals };
  }, { none: { counts: [], rates: [] } });
  protected readonly targetHeight1 = heightFor(() => this.goals()?.counts, 6);
  protected readonly targetHeight2 = heightFor(() => this.goals()?.rates, 5.2);

  load(): void {
    void this.goals.load(this.view(), storedStore()?.code ?? '');
  }

  protected changetargetType2(view: SaleGoalView): void {
    if (view !== this.view()) {
      this.view.set(view);
      this.load();
    }
  }
}
