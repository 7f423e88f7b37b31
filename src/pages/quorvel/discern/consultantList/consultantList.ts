import { Component, computed, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { listSaleGoalConsultants } from '#api/insight';
import { MenuButtons } from '#components/menuButtons';
import { SalesToolbar } from '#components/salesToolbar';
import { ticks } from '#components/ticks';
import { figure } from '#data/figure';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';

/** Lets the user choose some of the store's consultants, and hands them back as `addConsultantList`. */
@Component({
  selector: 'page-consultant-list',
  templateUrl: './consultantList.html',
  styleUrl: './consultantList.scss',
  imports: [IonContent, IonFooter, IonHeader, MenuButtons, SalesToolbar],
})
export class ConsultantListPage {
  private readonly consultants = figure(listSaleGoalConsultants);
  protected readonly rows = computed(() => this.consultants() ?? []);
  protected readonly ticks = ticks({ rows: this.rows });

  private readonly stack = inject(PageStack);
  private hasSelectFlag = false;

  constructor() {
    void this.consultants.load(storedStore()?.code ?? '');
  }

  ionViewWillLeave(): void {
    const chosen = this.ticks.rows().map(row => ({ ...row, select: true, avatar: '' }));
    this.stack.handBack({ addConsultantList: this.hasSelectFlag ? chosen : [] });
  }

  protected confirm(): void {
    this.hasSelectFlag = true;
    void this.stack.back();
  }
}
