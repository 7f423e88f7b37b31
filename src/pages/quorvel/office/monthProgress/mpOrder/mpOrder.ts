import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getMonthOrders } from '#api/month';
import type { OrderListItem } from '#api/orders';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { isSheetDone, OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { ServerTimePipe } from '#pipes/times';
import { type FilterResult, orderFilterOf, wholeDays } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedRole, storedStore, storedUnionId } from '#services/session/sessionStore';
import { monthFilter } from '../monthFilter';
import { monthRoleType } from '../whose';

/** The orders of this month by their state. They can only be viewed. */
@Component({
  selector: 'page-mp-order',
  templateUrl: './mpOrder.html',
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar, ServerTimePipe],
})
export class MpOrderPage {
  readonly params = pageParams<{ from?: string }>();
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly unionId = storedUnionId();
  protected readonly filter = monthFilter({
    dateName: '创建日期', brandList: true, orderStatusList: true, consultant: storedRole() === 'sales_manager', carModel: true, customerSource: true,
  }, ({ screenData: { orderStatusArr: [status] } }) => {
    const tab = this.lists.tabs.find(({ id }) => id === status);
    this.lists.select(tab ?? this.lists.shown());
  });

  protected readonly lists = tabbedLists([
    { id: '0', label: '待配车', list: this.listOf('0'), fresh: true },
    { id: '1', label: '已配车', list: this.listOf('1'), fresh: true },
    { id: '2', label: '已实销', list: this.listOf('2'), fresh: true, uncounted: true },
    { id: '3', label: '已取消', list: this.listOf('3'), fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);
  protected readonly isSheetDone = isSheetDone;

  constructor() {
    this.lists.reloadAll();
  }

  ionViewWillEnter(): void {
    if (takeOnce(this.params, 'from') === 'needRefresh') {
      this.lists.reload();
    }
  }

  protected toDetails(item: OrderListItem): void {
    void this.stack.push('OrderDetailsPage', { item, tab: this.lists.shown().id, disabled: true });
  }

  protected toBillsDetail(item: OrderListItem): void {
    void this.stack.push('DeliveryConfirmationPage', { item });
  }

  private listOf(orderStatus: string) {
    const { dealerCode, unionId } = this;
    return pagedList<OrderListItem, FilterResult | undefined>(
      (page, keyword, filter) => getMonthOrders({
        dealerCode, unionId, ...(filter && queryOf(filter)), orderStatus, roleType: monthRoleType(), page, pageSize: 20,
        keyword: keyword || undefined,
      }),
      { filter: this.filter.chosen },
    );
  }
}

function queryOf(filter: FilterResult) {
  const [startCreateTime, endCreateTime] = wholeDays(filter.screenData);
  return { ...orderFilterOf(filter), startCreateTime, endCreateTime };
}
