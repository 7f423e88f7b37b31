import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getMarketFunnelV2, type MarketFunnelV2Body } from '#api/insight';
import { dropEmptyFields } from '#api/records';
import { FunnelFigure, FunnelLegend } from '#components/funnel/funnelFigure';
import { channelStages, overallStages } from '#components/funnel/stages';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import type { ListControl, Refreshable } from '#data/pagedList';
import { pageMessages } from '#data/pageMessages';
import { pickDays } from '#services/dialogs/dayRange';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { filterLabels, type FunnelFilter, requestBody } from './funnelFilter/result';

/** The marketing funnel of a store or of a system of stores, for a period of the user's choice. */
@Component({
  selector: 'page-sales-funnel', templateUrl: './salesFunnel.html', styleUrl: './salesFunnel.scss',
  imports: [FunnelFigure, FunnelLegend, IonContent, IonHeader, PullRefresh, SalesToolbar],
})
export class SalesFunnelPage implements Refreshable {
  readonly params = pageParams<{ filterObj?: FunnelFilter }>();
  protected readonly timeRangeArr = [
    { id: 'nearly3Month', value: '90天' }, { id: 'nearly2Month', value: '60天' }, { id: 'nearly1Month', value: '30天' }, { id: 'currentMonth', value: '本月' },
  ] as const;
  protected readonly timeType = signal<MarketFunnelV2Body['timeType']>('currentMonth');
  protected readonly range = signal<[string, string] | undefined>(undefined);
  protected readonly filterObj = signal<FunnelFilter>({});
  protected readonly labels = computed(() => filterLabels(this.filterObj()));
  protected readonly showExplainFlag = signal(false);
  private readonly funnel = figure(async (body: MarketFunnelV2Body) => {
    const answer = await getMarketFunnelV2(body);
    if (!body.aggregationPlatform) {
      this.messages.refuse(answer, 'error');
    }
    return answer;
  });
  /** Blank during a request: the old figures may be those of another channel or period. */
  protected readonly stages = computed(() => {
    const { aggregationPlatform, manageSystemCode } = this.filterObj();
    const funnel = this.funnel.busy() ? undefined : this.funnel();
    return aggregationPlatform
      ? channelStages(funnel, { natural: aggregationPlatform === '自然到店', transfers: !manageSystemCode })
      : overallStages(funnel, 'funnel', !!manageSystemCode);
  });

  private readonly stack = inject(PageStack);
  private readonly messages = pageMessages();

  constructor() {
    void this.getData1();
  }

  ionViewWillEnter(): void {
    this.filterObj.set(this.params.filterObj ?? {});
    void this.getData1();
  }

  async refresh(control: ListControl): Promise<void> {
    await this.getData1();
    control.complete(!this.funnel.failed());
  }

  protected toggleTimeRange(timeType: MarketFunnelV2Body['timeType']): void {
    this.range.set(undefined);
    this.timeType.set(timeType);
    void this.getData1();
  }

  protected async openCalendar(): Promise<void> {
    const range = await pickDays();
    if (range) {
      this.range.set(range);
      this.timeType.set('normal');
      void this.getData1();
    }
  }

  protected clear(fields: (keyof FunnelFilter)[]): void {
    const kept = Object.entries(this.filterObj()).filter(([name]) => !fields.includes(name as keyof FunnelFilter));
    this.filterObj.set(Object.fromEntries(kept));
    this.params.filterObj = this.filterObj();
    void this.getData1();
  }

  protected toFilter(): void {
    void this.stack.push('FunnelFilterPage');
  }

  private getData1(): Promise<unknown> {
    return this.funnel.load(dropEmptyFields(requestBody(this.filterObj(), storedStore()?.code, this.timeType(), this.range())));
  }
}
