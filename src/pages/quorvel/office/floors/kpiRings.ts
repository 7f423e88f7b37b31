import { Component, computed, inject, input, signal } from '@angular/core';
import { getKpiCore, KpiCore } from '#api/workbench';
import { ChartBox } from '#components/chartBox';
import { figure } from '#data/figure';
import { PageStack } from '#services/navigation/pageStack';
import { ChartsService } from '#services/reports/chartsService';
import { IdentityGate } from '#services/session/identityGate';
import type { MenuEntry } from '#services/session/sessionStore';

interface Ring {
  code: string;
  label: string;
  done: keyof KpiCore;
  of: keyof KpiCore;
  /** The ring's tab of the ranking. */
  tab: string;
}

const RINGS: Ring[] = [
  {
    code: 'potentialCloseDealRate', label: '新增潜客成交率', done: 'potentialCloseDealRateM', of: 'potentialCloseDealRateD',
    tab: 'potential-close-deal-rate-rank',
  },
  { code: 'closeDealRate', label: '新增到店成交率', done: 'closeDealRateM', of: 'closeDealRateD', tab: 'close-deal-rate-rank' },
  {
    code: 'firstArriveStoreWithClueRate', label: '新增线索到店率', done: 'firstArriveStoreWithClueRateM', of: 'firstArriveStoreWithClueRateD',
    tab: 'first-arrive-store-with-clue-rate-rank',
  },
  { code: 'clueEffectiveRate', label: '新增线索有效率', done: 'clueEffectiveRateM', of: 'clueEffectiveRateD', tab: 'clue-effective-rate-rank' },
  {
    code: 'arriveStoreNaturallyWithRecordingRate', label: '自然到店留档率',
    done: 'firstArriveStoreNaturallyWithRecordingRateM', of: 'firstArriveStoreNaturallyWithRecordingRateD',
    tab: 'arrive-store-naturally-with-recording-rate-rank',
  },
];

/** The user's core rates as rings, each of which leads to its ranking. */
@Component({ selector: 'kpi-rings', templateUrl: './kpiRings.html', styleUrls: ['./fold.scss', './kpiRings.scss'], imports: [ChartBox] })
export class KpiRings {
  /** The menu entries below the core rates. */
  readonly menu = input.required<MenuEntry[]>();

  protected readonly showKpi = signal(false);
  protected readonly rings = computed(() =>
    RINGS.map((ring, index) => ({ ...ring, option: this.option(ring, index) }))
      .filter(({ code }) => this.menu().some(({ menuCode }) => menuCode === code)));

  private readonly core = figure(getKpiCore);
  private readonly charts = inject(ChartsService);
  private readonly gate = inject(IdentityGate);
  private readonly stack = inject(PageStack);

  constructor() {
    void this.core.load();
  }

  refresh(): void {
    this.showKpi.set(false);
    void this.core.load();
  }

  /** Loads again what has failed, or is yesterday's. */
  retry(): void {
    this.core.renew();
  }

  protected toKpiRank({ tab }: Ring): void {
    this.gate.withIdCard(() => void this.stack.push('KpiRankPage', { tab: { value: tab } }));
  }

  private option({ done, of }: Ring, index: number) {
    const core = this.core();
    if (!core) {
      return undefined;
    }
    const [part, all] = [core[done] ?? 0, core[of] ?? 0];
    const whole = part || all ? all : 1;
    const colors = ['transparent', this.charts.colorArray[index]];
    return this.charts.getSizePieOptions(colors, ['81.25%', '100%'], '', whole - part, part);
  }
}
