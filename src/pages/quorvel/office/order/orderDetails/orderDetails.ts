import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getOrderInfo, getOrderInfoApp, type OrderListItem, type OrderRecord, updateOrder, updateOrderApp } from '#api/orders';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import { isValidMobileNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { OrderStatus } from '#services/codes';
import { serverTimeToLocal } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { guardEdits } from '#services/navigation/guardEdits';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedRole } from '#services/session/sessionStore';
import { PaymentCodes } from '../order/paymentCodes';
import { offerCar } from '../orderForm/offerCar';
import { OrderForm } from '../orderForm/orderForm';
import { OrderRows } from '../orderForm/orderRows';
import { sentOrder, withEdits } from '../orderForm/rules';

interface OrderDetailsParams {
  item: Pick<OrderListItem, 'orderNo'>;
  /** Tab of the list that opened the form. Only orders from tab "0" can be edited. */
  tab?: string;
  disabled?: boolean;
  deliveryTask?: boolean;
  /** "needRefresh" if a page above has changed the order. */
  from?: string;
}

/** An order, which can be changed until a car is matched. */
@Component({
  selector: 'page-order-details',
  templateUrl: './orderDetails.html',
  imports: [IonContent, IonHeader, LoadState, OrderRows, SalesToolbar],
})
export class OrderDetailsPage {
  readonly params = pageParams<OrderDetailsParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly payments = new PaymentCodes();
  private readonly orderNo = this.params.item?.orderNo ?? '';

  protected readonly form = new OrderForm('order');
  protected readonly tab = Number(this.params.tab ?? 0);
  protected readonly hasBar = !this.params.disabled && !this.params.deliveryTask && storedRole() !== 'sales_manager';
  protected readonly locked = this.tab > 0 || !this.hasBar;
  protected readonly canSign = computed(() => this.tab < 3 && !sameCode(this.form.record().orderStatus, OrderStatus.toComplete));

  private readonly keepForm = this.locked ? () => {} : guardEdits(this.form.record);
  /** The order as it was last loaded or saved. */
  private kept: OrderRecord = {};
  private saved = false;
  /** The order on the server may have changed since it was loaded: its state, or what has been signed. */
  private outdated = false;

  protected readonly loading = firstLoad(async refuse => {
    const answer = await this.request();
    return !refuse(answer, 'error') && this.keep(answer.data);
  });

  ionViewWillEnter(): void {
    if (this.loading.loaded()) {
      this.form.takeVehicle();
      this.outdated ||= takeOnce(this.params, 'from') === 'needRefresh';
      void this.refresh();
    }
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved && this.form.complete() ? 'needRefresh' : '' });
  }

  protected readonly save = oneAtATime(async () => {
    const { record, directStore, complete } = this.form;
    if (!isValidMobileNumber(record().phone)) {
      toast.warn('请输入正确的手机号码');
      return;
    }
    const order = record();
    const sent = sentOrder(order, directStore);
    if (await this.submit.send((directStore ? updateOrderApp : updateOrder)(sent))) {
      this.kept = structuredClone(order);
      this.keepForm();
      this.saved = this.outdated = true;
      toast.success('保存订单成功！');
      const { orderNo } = this;
      if (!(await offerCar(this.stack, !directStore && complete() ? { fromOrderDetails: true, item: { orderNo } } : undefined))) {
        await this.stack.closeAfter(0);
      }
    }
  });

  protected toPay(): void {
    if (this.form.complete()) {
      void this.payments.open(this.orderNo);
    }
  }

  /** What the agreement changes in an order that can still be changed shows here, too. */
  protected readonly toWrite = oneAtATime(async () => {
    if ((await this.refresh()) && this.form.verify()) {
      const info = this.form.record();
      await this.stack.push('OrderAgreementPage', { info, model: info.model, modelName: info.modelName, order: this.locked ? undefined : this.form });
    }
  });

  protected readonly toPurchaseContract = oneAtATime(async () => {
    if (this.tab && (await this.refresh())) {
      await this.stack.push('PurchaseContractPage', { info: this.form.record() });
    }
  });

  private request() {
    return (this.form.directStore ? getOrderInfoApp : getOrderInfo)(this.orderNo);
  }

  /** Reloads the order if it may have changed, since an old one could lead to a second contract. Returns whether it is up to date. */
  private async refresh(): Promise<boolean> {
    const answer = this.outdated ? await this.submit.send(this.request()) : undefined;
    if (answer && this.keep(answer.data)) {
      this.outdated = false;
    }
    return !this.outdated;
  }

  /** Shows a newly loaded order together with the changes that the user has already made. */
  private keep(served: OrderRecord | null | undefined): boolean {
    if (!served) {
      return false;
    }
    const order = { ...served, orderNo: this.orderNo, deliveringDate: serverTimeToLocal(served.deliveringDate).split(' ')[0] };
    const edited = withEdits(order, this.kept, this.form.record());
    this.form.show(order);
    this.keepForm();
    this.kept = structuredClone(order);
    this.form.show(edited);
    this.form.series.update(series => series ?? order.seriseCode);
    return true;
  }
}
