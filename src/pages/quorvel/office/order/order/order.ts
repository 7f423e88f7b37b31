import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { cancelOrder, getOrders, getStoreLogicAdjustment, type OrderListItem } from '#api/orders';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { isSheetDone, OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { regionChoice } from '#data/regions';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { sameCode } from '#services/codeDictionaries';
import { OrderStatus } from '#services/codes';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { FilterDrawer, type FilterResult, orderFilterOf, wholeDays } from '#services/navigation/filter';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { isDirectStore, storedRole, storedStore, storedUnionId } from '#services/session/sessionStore';
import { controlsOf, isPaid, isReady } from './controls';
import { PaymentCodes } from './paymentCodes';

/** The orders of a store by their state. */
@Component({
  selector: 'page-order',
  templateUrl: './order.html',
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class OrderPage {
  readonly params = pageParams<ManagerViewParams>();
  private readonly stack = inject(PageStack);
  private readonly drawer = inject(FilterDrawer);
  private readonly submit = inject(Submit);
  private readonly loading = inject(LoadingService);
  private readonly payments = new PaymentCodes();
  private readonly regions = regionChoice();

  protected readonly view = managerView(this.params, '订单列表', storedUnionId());
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly isManager = storedRole() === 'sales_manager';
  private readonly directStore = isDirectStore();
  private readonly deliveryRange = localStorage.getItem('deliveryRange');
  private filter?: FilterResult;

  protected readonly lists = tabbedLists([
    { id: '0', label: '待配车', list: this.listOf('0') },
    { id: '1', label: '已配车', list: this.listOf('1') },
    { id: '2', label: '已实销', list: this.listOf('2') },
    { id: '3', label: '已取消', list: this.listOf('3'), fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);
  protected readonly isSheetDone = isSheetDone;

  /** A page that was opened from here may have changed the state of any order. */
  ionViewWillEnter(): void {
    this.search.enter();
    this.lists.reload();
  }

  protected controls(order: OrderListItem, tab: string) {
    const { directStore, deliveryRange, isManager, view } = this;
    return controlsOf(order, { tab, directStore, deliveryRange, isManager, isLookedAt: !!view.salesManagerFlg });
  }

  protected async openMenu(): Promise<void> {
    const filter = await this.drawer.openFilter({
      dateName: '创建日期', brandList: true, orderStatusList: true, consultant: this.isManager, carModel: true, customerSource: true,
    });
    if (!filter) {
      return;
    }
    this.filter = filter;
    const tab = this.lists.tabs.find(({ id }) => id === filter.screenData.orderStatusArr[0]) ?? this.lists.shown();
    this.lists.select(tab);
    if (!tab.fresh) {
      tab.list.reload();
    }
  }

  protected toDetails(item: OrderListItem): void {
    void this.stack.push('OrderDetailsPage', { item, tab: this.lists.shown().id });
  }

  protected toActualSalesInfo(item: OrderListItem): void {
    if (!isReady(item)) {
      if (sameCode(item.orderStatus, OrderStatus.toComplete)) {
        this.toDetails(item);
      }
    } else if (this.directStore && !isPaid(item)) {
      toast.warn('请先支付后配车');
    } else {
      void this.stack.push('ActualSalesInfoPage', { item, isCreateActualSales: true });
    }
  }

  protected toAllot(item: OrderListItem): void {
    void this.stack.push('CarInfoPage', { item });
  }

  protected toBillsDetail(item: OrderListItem): void {
    void this.stack.push('DeliveryConfirmationPage', { item });
  }

  protected pay({ orderNo }: OrderListItem): void {
    void this.payments.open(orderNo);
  }

  protected readonly toDeliveryPerson = oneAtATime(async ({ orderNo: soNo, sign, customerId }: OrderListItem) => {
    const region = this.deliveryRange === '2' ? await this.regions.choose({ noArea: '不选择' }) : undefined;
    if (this.deliveryRange === '2' && !region) {
      return;
    }
    const place = region && { city: region.city.id, county: region.area.id };
    const answer = await this.loading.during(getStoreLogicAdjustment(customerId), '').catch(() => undefined);
    const store = answer?.code === 200 && answer?.data;
    await this.stack.push('DeliveryPersonPage', { soNo, sign, ...place, ...(store && { defaultDealerCode: store }) });
  });

  protected readonly toCancel = oneAtATime(async (order: OrderListItem) => {
    const { identity: certificateNo, ctCode: certificateType, cusName, orderNo, phone } = order;
    const { dealerCode, view: { unionId } } = this;
    const isMeant = await ask('是否取消该订单？', { no: '否', yes: '是' });
    const body = { certificateNo, certificateType, cusName, dealerCode, orderNo, phone, reason: '', unionId };
    if (isMeant && (await this.submit.send(cancelOrder(body), { busy: '', reload: () => this.lists.reloadAll() }))) {
      toast.success('取消订单成功！');
    }
  });

  private listOf(orderStatus: string) {
    return pagedList<OrderListItem, FilterResult | undefined>(
      (page, keyword, filter) => getOrders(dropEmptyFields({
        dealerCode: this.dealerCode, unionId: this.view.unionId, ...(filter && queryOf(filter)), orderStatus, page, pageSize: 20, keyword,
      })),
      { filter: () => this.filter },
    );
  }
}

function queryOf(filter: FilterResult) {
  const [startCreateTime, endCreateTime] = wholeDays(filter.screenData);
  return { ...orderFilterOf(filter), startCreateTime, endCreateTime };
}
