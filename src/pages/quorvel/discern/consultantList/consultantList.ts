import { Component, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { listSaleGoalConsultants, type SaleGoalConsultant } from '#api/insight';
import { MenuButtons } from '#components/menuButtons';
import { SalesToolbar } from '#components/salesToolbar';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';

type Entry = SaleGoalConsultant & { select: boolean; avatar: string };

/** Lets the user choose some of the store's consultants, and hands them back as `addConsultantList`. */
@Component({
  selector: 'page-consultant-list',
  templateUrl: './consultantList.html',
  styleUrl: './consultantList.scss',
  imports: [IonContent, IonFooter, IonHeader, MenuButtons, SalesToolbar],
})
export class ConsultantListPage {
  protected readonly consultantList = signal<Entry[]>([]);

  private readonly stack = inject(PageStack);
  private hasSelectFlag = false;

  constructor() {
    void this._getConsultantsList();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ addConsultantList: this.hasSelectFlag ? this.consultantList().filter(({ select }) => select) : [] });
  }

  protected toggleChoose(entry: Entry): void {
    this.consultantList.update(list => list.map(other => (other === entry ? { ...entry, select: !entry.select } : other)));
  }

  protected reset(): void {
    this.consultantList.update(list => list.map(entry => ({ ...entry, select: false })));
  }

  protected confirm(): void {
    this.hasSelectFlag = true;
    void this.stack.back();
  }

  private async _getConsultantsList(): Promise<void> {
    const answer = await listSaleGoalConsultants(storedStore()?.code ?? '').catch(() => undefined);
    if (answer?.code === 200) {
      this.consultantList.set((answer?.data ?? []).map(entry => ({ ...entry, select: false, avatar: '' })));
    }
  }
}
