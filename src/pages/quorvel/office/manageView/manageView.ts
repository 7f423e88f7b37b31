import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { ConsultantCount, getManageViewConsultants } from '#api/workbench';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { LoadingService } from '#services/dialogs/loading';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';

const AREAS = [
  { menuType: 'POTENTIAL_CUSTOMER', title: '潜客跟进', page: 'PotentialCustomerFollowPage' },
  { menuType: 'CLUE_WASH', title: '线索转化', page: 'CluesIntoPage' },
  { menuType: 'INVITATIONS_TO_SHOP', title: '邀约到店', page: 'InvitationsToShopPage' },
  { menuType: 'TEST_DRIVE_RECORD', title: '试乘试驾', page: 'TestDriveRecordPage' },
  { menuType: 'ACTUAL_SALES', title: '实销', page: 'ActualSalesPage' },
  { menuType: 'ORDER', title: '订单任务', page: 'OrderPage' },
  { menuType: 'PASSENGER_FLOW_RECEPTION', title: '客流', page: 'PassengerFlowReception' },
  { menuType: 'CUSTOMER_TASK', title: '客户关怀', page: 'CustomerCarePage' },
] as const;

/** Shows how many records of an area each consultant has. A tap opens that consultant's list. */
@Component({
  selector: 'page-manage-view',
  templateUrl: './manageView.html',
  styleUrl: './manageView.scss',
  imports: [IonContent, IonHeader, LoadState, SalesToolbar],
})
export class ManageViewPage {
  readonly params = pageParams<{ menuType: string }>();
  protected readonly data = signal<ConsultantCount[]>([]);
  protected readonly total = signal(0);

  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly area = AREAS.find(({ menuType }) => menuType === this.params.menuType);
  protected readonly title = this.area?.title ?? '';

  protected readonly consultants = firstLoad(() => this.load());

  protected toMenu({ consultantId, consultantName }: ConsultantCount): void {
    if (this.area && consultantId) {
      void this.stack.push(this.area.page, { consultantId, consultantName, salesManagerFlg: true });
    }
  }

  private async load(): Promise<boolean> {
    const answer = await this.loading.during(getManageViewConsultants({
      contentQry: '',
      menuType: this.area?.menuType ?? '',
      dealerCode: storedStore()?.code ?? '',
    }));
    if (answer.code !== 200) {
      return false;
    }
    this.data.set(answer.data?.list ?? []);
    this.total.set(answer.data?.total ?? 0);
    return true;
  }
}
