import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getOnlineOrderList, type OnlineOrderLead } from '#api/leads';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { genderCodeOptions, sameCode } from '#services/codeDictionaries';
import { FilterDrawer, type FilterResult, leadFilterOf } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { storedUnionId } from '#services/session/sessionStore';

const sections = {
  serchContent: true,
  serchContentName: '请输入顾问/来源',
  dateName: '线索接收时间',
  consultant: true,
  consultantLabel: '顾问',
  consultantCheckboxFlg: true,
  carModel: true,
  onlineOrderPlatform: true,
  clueStatus: true,
  potentialCustomerStatus: true,
};

const washStates: Record<string, string> = { 已清洗: 'washed', 待清洗: 'to-wash', 待认领: 'to-claim' };

/** The leads and customers from online shops. */
@Component({
  selector: 'online-order-list',
  templateUrl: './onlineOrderList.html',
  styleUrl: './onlineOrderList.scss',
  imports: [CustomerRow, IonContent, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar],
})
export class OnlineOrderListPage {
  protected readonly data = pagedList<OnlineOrderLead, FilterResult | undefined>(
    (offset, text, filter) => getOnlineOrderList({ ...queryOf(text, filter), offset }, !!text && !offset),
    { step: 10, ends: 'empty', filter: () => this.filter },
  );
  protected readonly search = wireSearch(this.data);

  private readonly stack = inject(PageStack);
  private readonly drawer = inject(FilterDrawer);
  private filter?: FilterResult;

  constructor() {
    this.data.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
  }

  protected async openMenu(): Promise<void> {
    const { startTime, endTime } = this.filter?.screenData ?? {};
    const filter = await this.drawer.openFilter(sections, { screenData: { startTime, endTime }, carInfo: this.filter?.carInfo });
    if (filter) {
      this.filter = filter;
      this.data.reload();
    }
  }

  protected genderOf({ gender }: OnlineOrderLead) {
    return genderCodeOptions.find(({ value }) => value === gender)?.id;
  }

  protected styleOf({ clueStatusStr }: OnlineOrderLead): string {
    return washStates[clueStatusStr ?? ''] ?? '';
  }

  protected toCustomerDetails({ potentialCustomersId: userId, mobilePhone: phone, unionId }: OnlineOrderLead): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, phone, onlineOrder_isShow: !sameCode(unionId, storedUnionId()) });
    }
  }
}

function queryOf(text: string, filter: Partial<FilterResult> = {}) {
  const { screenData } = filter;
  return {
    ...leadFilterOf(filter),
    sourceOrConsultantName: text || (screenData?.serchContent ?? ''),
    platForm: String(screenData?.onlineOrderPlatformCheckArr ?? ''),
    consultant: String(screenData?.consultantArr ?? ''),
    clueStatus: String(screenData?.clueStatusCheckArr ?? ''),
    potentialCustomerStatus: String(screenData?.potentialCustomerStatusCheckArr ?? ''),
  };
}
