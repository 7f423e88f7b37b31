import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getSaleGoals } from '#api/insight';
import { saveSaleGoalConfigs } from '#api/performance';
import { saleGoalViews } from '#components/saleGoals';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { Submit } from '#data/submit';
import { askText } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { storedStore } from '#services/session/sessionStore';
import { countRow, rateRow, shareText } from './bars';

const served = (answer: ReturnType<typeof getSaleGoals>) => answer;

/** The store's sale goals with what it has achieved, and its share of online sales. */
@Component({ selector: 'page-target-manage', templateUrl: './target-manage.html', styleUrl: './target-manage.scss', imports: [IonContent, IonHeader, SalesToolbar] })
export class TargetManagePage {
  protected readonly views = saleGoalViews;
  protected readonly tab = signal(saleGoalViews[0]);
  protected readonly saleOnlineProportion = computed(() => shareText(this.newest()?.saleOnlineProportion));
  protected readonly blocks = computed(() => {
    const { kind, counts, rates } = this.tab();
    const figures = this.goals[kind]();
    return [
      { legend: ['blue 实际达成', 'orange 进度目标', 'grey 任务缺口'], rows: counts.map(({ label, field }) => countRow(label, figures?.[field])) },
      { legend: ['green 实际达成', 'grey 任务缺口'], rows: rates.map(({ label, field }) => rateRow(label, figures?.[field])) },
    ].map(({ legend, rows }) => ({ rows, legend: legend.map(entry => entry.split(' ')) }));
  });
  /** The row whose figures are shown. */
  protected readonly opened = signal('');

  private readonly submit = inject(Submit);
  private readonly events = inject(AppEvents);
  private readonly dealerCode = storedStore()?.code ?? '';
  /** The answers for each kind. Every answer also has the share of online sales, of which the newest counts. */
  private readonly goals = { total: figure(served), offline: figure(served), online: figure(served) };
  private readonly newest = figure(served);

  ionViewWillEnter(): void {
    this.load();
  }

  protected toggleTab(view: (typeof saleGoalViews)[0]): void {
    this.tab.set(view);
    this.load();
  }

  protected readonly presentPrompt = oneAtATime(async () => {
    this.events.publish('hideTabs');
    const text = await askText('网销占比', { title: '修改占比', type: 'number', closable: false }).finally(() => this.events.publish('showTabs'));
    if (text === undefined) {
      return;
    }
    if (!/^\d+$/.test(text)) {
      toast.warn('请输入整数！');
    } else if (Number(text) > 100) {
      toast.warn('数值不能大于100！');
    } else {
      await this.submit.send(saveSaleGoalConfigs(this.dealerCode, { saleOnlineProportion: `${text}%` }), { reload: () => this.load() });
    }
  });

  private load(): void {
    const { kind } = this.tab();
    const answer = getSaleGoals(kind, this.dealerCode, 'dlr');
    void this.goals[kind].load(answer);
    void this.newest.load(answer);
  }
}
