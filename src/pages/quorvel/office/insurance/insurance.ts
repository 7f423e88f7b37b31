import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getInsuranceListByType, type InsuranceListItem, type InsuranceListName } from '#api/insurance';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { insurancePartner } from '#data/insurancePartner';
import { pagedList } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { ServerTimePipe } from '#pipes/times';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';
import { hasRole } from '#services/session/sessionStore';

/** The store's sold cars and their insurance. */
@Component({
  selector: 'page-insurance',
  templateUrl: './insurance.html',
  styles: 'order-row { padding-right: var(--touch); }', // the float button covers none of what can be tapped
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar, ServerTimePipe],
})
export class InsurancePage {
  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);
  private readonly openPartner = insurancePartner(() => this.stack.onTop);
  private readonly role = hasRole('insurance_director') ? 'insurance_director' : 'insurance_commissioner';

  protected readonly lists = tabbedLists([
    { id: 'waiting', label: '待完成', list: this.listOf('getUnfinishedList'), uncounted: true },
    { id: 'issued', label: '已完成', list: this.listOf('getInsuranceList'), uncounted: true },
    { id: 'cancelled', label: '已取消', list: this.listOf('getCancelList'), uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  ionViewWillEnter(): void {
    this.events.publish('showInsuranceFloatButton');
    this.search.enter();
    this.lists.reload();
  }

  ionViewWillLeave(): void {
    this.events.publish('hideInsuranceFloatButton');
  }

  protected readonly vexaGuarantee = oneAtATime(async ({ vin }: InsuranceListItem) => {
    if (await ask('车辆未在企税通过开票，是否选择继续出保？', { no: '否', yes: '是', yesFirst: true })) {
      await this.openPartner(vin ?? '');
    }
  });

  protected offlineGuarantee(insuranceInfo: InsuranceListItem): void {
    void this.stack.push('OfflineGuaranteePage', { insuranceInfo });
  }

  protected toOfflineGuarantee(insuranceInfo: InsuranceListItem): void {
    void this.stack.push('OfflineGuaranteePage', { insuranceInfo, detailFlag: true });
  }

  private listOf(name: InsuranceListName) {
    const { role } = this;
    return pagedList<InsuranceListItem>(
      (page, keyword) => getInsuranceListByType(name, dropEmptyFields({ page, pageSize: 20, keyword, role })),
    );
  }
}
