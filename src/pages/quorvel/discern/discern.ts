import { Component, inject, signal, viewChild, viewChildren } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { getMonthCompleteRate, getNowDay, getNowMonth } from '#services/calendar';
import { IdentityGate } from '#services/session/identityGate';
import { InsightFilter } from './filter/filter';
import { Insight, type InsightSection } from './insight';
import { CustomerFigures } from './sections/customerFigures';
import { FunnelFigures } from './sections/funnelFigures';
import { MarketTrend } from './sections/marketTrend';
import { SalesFigures } from './sections/salesFigures';
import { StockFigures } from './sections/stockFigures';
import { StoreGoals } from './sections/storeGoals';

const timeProgress = () => ({ day: getNowDay(), month: getNowMonth(), rate: getMonthCompleteRate() });

/** Figures about the user's stores. All sections load together, so that the other tabs show at once. */
@Component({
  selector: 'page-discern',
  templateUrl: './discern.html',
  styleUrl: './discern.scss',
  imports: [
    CustomerFigures, FunnelFigures, InsightFilter, IonContent, IonHeader, MarketTrend, SalesFigures, SalesToolbar, StockFigures, StoreGoals,
  ],
  providers: [IdentityGate, Insight],
})
export class DiscernPage {
  protected readonly tabs = ['销量表现', '库存分析', '门店运营'];
  protected readonly tabIndex = inject(Insight).tabIndex;
  protected readonly today = signal(timeProgress());

  private readonly gate = inject(IdentityGate);
  private readonly filter = viewChild.required(InsightFilter);
  private readonly content = viewChild.required(IonContent);
  private readonly sections = viewChildren<InsightSection>('section');

  ionViewWillEnter(): void {
    this.today.set(timeProgress());
    this.gate.hasPermission();
    this.filter().load();
    this.getData();
  }

  ionViewDidEnter(): void {
    this.gate.verify();
  }

  /** Each section begins at its top. */
  protected show(tab: number): void {
    this.tabIndex.set(tab);
    void this.content().scrollToTop();
  }

  protected getData(): void {
    this.sections().forEach(section => section.load());
  }
}
