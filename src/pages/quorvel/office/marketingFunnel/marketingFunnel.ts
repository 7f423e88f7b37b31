import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getMarketFunnel, type MarketFunnelBody } from '#api/performance';
import { FunnelFigure, FunnelLegend } from '#components/funnel/funnelFigure';
import { channelStages, overallStages } from '#components/funnel/stages';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import type { ListControl, Refreshable } from '#data/pagedList';
import { getMonthDay } from '#services/calendar';
import { formatDateByPattern } from '#services/dates';
import { LoadingService } from '#services/dialogs/loading';
import { storedStore } from '#services/session/sessionStore';

type Channel = MarketFunnelBody['channelType'];

const CHANNELS: { val: Channel; label: string }[] = [
  { val: 'CREATE_BY_DEALER', label: '经销商自建' }, { val: 'COLLECT_PLATFORM', label: '集采平台' },
  { val: 'PLATFORM_OF_COMPANY', label: '厂家自有平台' }, { val: 'ARRIVE_STORE_NATURALLY', label: '自然到店' },
];

/** The store's marketing funnel of this month, for all channels together and by channel. */
@Component({
  selector: 'page-marketing-funnel', templateUrl: './marketingFunnel.html', styleUrl: './marketingFunnel.scss',
  imports: [FunnelFigure, FunnelLegend, IonContent, IonHeader, ListTabs, PullRefresh, SalesToolbar],
})
export class MarketingFunnelPage implements Refreshable {
  protected readonly navSegmentList = [{ label: '营销漏斗' }, { label: '渠道漏斗' }];
  protected readonly navSegment = signal(this.navSegmentList[0]);
  protected readonly channels = CHANNELS;
  protected readonly channel = signal<Channel>('');
  protected readonly overall = figure(getMarketFunnel);
  protected readonly byChannel = figure((channel: Channel) => getMarketFunnel(this.body(channel)));
  protected readonly stages = computed(() => overallStages(this.overall(), 'month'));
  protected readonly channelStages = computed(() => channelStages(this.byChannel()));

  private readonly loading = inject(LoadingService);
  private readonly dealerCode = storedStore()?.code ?? '';
  private loaded2 = false;
  private timer?: ReturnType<typeof setTimeout>;

  ionViewWillEnter(): void {
    void this.getData1();
    this.byChannel.renew();
  }

  async refresh(control: ListControl): Promise<void> {
    const whole = this.navSegment() === this.navSegmentList[0];
    await (whole ? this.getData1() : this.getData2());
    control.complete(!(whole ? this.overall : this.byChannel).failed());
  }

  protected navSegmentChanged(segment: { label: string }): void {
    this.navSegment.set(segment);
    if (segment === this.navSegmentList[1] && !this.loaded2) {
      this.loaded2 = true;
      void this.getData2();
    }
  }

  /** Selects one channel. A second tap on it selects none. */
  protected changeCheckbox(channel: Channel): void {
    this.channel.update(chosen => (chosen === channel ? '' : channel));
    // several quick taps send only one request, for the last of them
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      void this.getData2();
    }, 50);
  }

  private getData1(): Promise<unknown> {
    return this.overall.load(this.body(''));
  }

  private getData2(): Promise<unknown> {
    return this.loading.during(this.byChannel.load(this.channel()), '加载中...');
  }

  private body(channelType: Channel): MarketFunnelBody {
    const { firstDay, lastDay } = getMonthDay();
    return {
      channelType, dealerCode: this.dealerCode,
      timeBegin: formatDateByPattern(firstDay, 'YYYY-mm-dd 00:00:00'), timeEnd: formatDateByPattern(lastDay, 'YYYY-mm-dd 23:59:59'),
    };
  }
}
