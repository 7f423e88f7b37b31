import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getOrderInfo, getOrderInfoApp, type OrderListItem, updateOrder, updateOrderApp } from '#api/orders';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { sharedRecord } from '#data/sharedRecord';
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
import { sentOrder, withMatchedCar } from '../orderForm/rules';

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
  private readonly payments = new PaymentCodes();
  private readonly orderNo = this.params.item?.orderNo ?? '';

  protected readonly form = new OrderForm('order');
  protected readonly tab = Number(this.params.tab ?? 0);
  protected readonly hasBar = !this.params.disabled && !this.params.deliveryTask && storedRole() !== 'sales_manager';
  protected readonly locked = this.tab > 0 || !this.hasBar;
  protected readonly canSign = computed(() => this.tab < 3 && !sameCode(this.form.record().orderStatus, OrderStatus.toComplete));

  private readonly order = sharedRecord({
    request: () => (this.form.directStore ? getOrderInfoApp : getOrderInfo)(this.orderNo),
    read: order => ({ ...order, orderNo: this.orderNo, deliveringDate: serverTimeToLocal(order.deliveringDate).split(' ')[0] }),
    record: this.form.record,
    show: order => this.form.show(order),
    keep: this.locked ? undefined : guardEdits(this.form.record),
    together: [['province', 'city', 'county']],
    settle: (edited, newest) => {
      const { color, colorId } = sameCode(edited.model, this.form.record().model ?? '') ? edited : newest; // a colleague's model has its own
      return withMatchedCar({ ...edited, color, colorId }, newest);
    },
  });
  private saved = false;

  protected readonly loading = firstLoad(refuse => this.order.load(refuse));

  ionViewWillEnter(): void {
    if (this.loading.loaded()) {
      this.form.takeVehicle();
      if (takeOnce(this.params, 'from') === 'needRefresh') {
        void this.order.renew();
      }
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
    if (await this.order.save(order => (directStore ? updateOrderApp : updateOrder)(sentOrder(order, directStore)))) {
      this.saved = true;
      toast.success('保存订单成功！');
      const { orderNo } = this;
      if (!(await offerCar(this.stack, !directStore && complete() ? { fromOrderDetails: true, item: { orderNo } } : undefined))) {
        await this.stack.closeAfter(0);
      } else if (await this.stack.shown()) {
        await this.order.renew(); // the save has changed its state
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
    if ((await this.order.renew()) && this.form.verify()) {
      const info = this.form.record();
      await this.stack.push('OrderAgreementPage', { info, model: info.model, modelName: info.modelName, order: this.locked ? undefined : this.form });
    }
  });

  protected readonly toPurchaseContract = oneAtATime(async () => {
    if (this.tab) {
      await this.stack.push('PurchaseContractPage', { info: this.form.record() });
    }
  });
}
