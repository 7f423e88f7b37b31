import { afterRenderEffect, Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import { getKpi2ndRank, getKpiCoreRank, type KpiRankRow } from '#api/performance';
import { RankBadge, RankPodium } from '#components/ranks/ranks';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedMenu, storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import { coreTabs, type KpiTab, permitted, ranked, secondTabs } from './ranking';

/** How the store's staff rank by their figures. */
@Component({
  selector: 'page-kpi-rank', templateUrl: './kpiRank.html', styleUrl: './kpiRank.scss',
  imports: [IonContent, IonFooter, IonHeader, RankBadge, RankPodium, SalesToolbar],
})
export class KpiRankPage {
  readonly params = pageParams<{ tab?: { value: string } }>();
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly unionId = storedUnionId();

  protected readonly lTabs = [
    kpiGroup('核心KPI', permitted(coreTabs, storedMenu()?.menuList, 'coreKpi'), getKpiCoreRank),
    kpiGroup('二级KPI', permitted(secondTabs, storedMenu()?.menuList, '2ndKpi'), value => getKpi2ndRank(value, this.dealerCode, this.unionId)),
  ].filter(({ tabs }) => tabs.length);
  protected readonly lTab = signal(this.lTabs[0]);
  private readonly strip = viewChild<ElementRef<HTMLElement>>('strip');

  constructor() {
    const value = this.params.tab?.value;
    this.lTabs.forEach(group => group.changeTab(group.tabs.find(tab => tab.value === value) ?? group.tabs[0]));
    if (!this.lTabs.length) {
      toast.warn('权限不足');
      void this.stack.closeAfter(1500);
    }
    afterRenderEffect(() => this.showMarked());
  }

  ionViewWillEnter(): void {
    this.lTabs.forEach(group => group.renew());
  }

  protected toKpiExplain(): void {
    void this.stack.push('KpiExplainPage');
  }

  /** Moves the strip of tabs, and only that, so that the chosen one is in its middle. */
  private showMarked(): void {
    const strip = this.strip()?.nativeElement;
    const tab = strip?.children[this.lTab().tabs.indexOf(this.lTab().tab())];
    if (strip && tab) {
      const [outer, inner] = [strip, tab].map(element => element.getBoundingClientRect());
      strip.scrollLeft += inner.x + inner.width / 2 - outer.x - outer.width / 2;
    }
  }
}

function kpiGroup(text: string, tabs: KpiTab[], request: (value: string) => Promise<ApiResponse<KpiRankRow[]>>) {
  const tab = signal(tabs[0]);
  const list = figure(request, { refusal: 'warn' });
  return {
    text, tabs, tab,
    renew: list.renew,
    ranking: computed(() => ranked(list() ?? [], storedUserInfo()?.name)),
    changeTab(next: KpiTab) {
      tab.set(next);
      void list.load(next.value);
    },
  };
}
