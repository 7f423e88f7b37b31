import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type Amount, createOrderRecord, createOrderRecordApp, type OrderRecord } from '#api/orders';
import type { PotentialCustomerDetail } from '#api/potential';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import { isValidMobileNumber } from '#services/checks';
import { CertificateType } from '#services/codes';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUnionId } from '#services/session/sessionStore';
import { offerCar } from '../orderForm/offerCar';
import { OrderForm } from '../orderForm/orderForm';
import { OrderRows } from '../orderForm/orderRows';
import { sentOrder } from '../orderForm/rules';

interface CreateOrderParams {
  userInfo: Partial<PotentialCustomerDetail>;
  /** Number of the online order that this one is created from. The next two fields come from it, too. */
  oldSoNo?: string;
  amount?: Amount;
  series?: string;
}

/** Creates an order for a potential customer. */
@Component({
  selector: 'page-create-order',
  templateUrl: './createOrder.html',
  imports: [IonContent, IonHeader, OrderRows, SalesToolbar],
})
export class CreateOrderPage {
  readonly params = pageParams<CreateOrderParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected readonly form = new OrderForm('newOrder');

  constructor() {
    this.form.show(newOrder(this.params, this.form.directStore));
    this.form.series.set(this.form.record().modelName);
  }

  ionViewWillEnter(): void {
    this.form.takeVehicle();
  }

  protected readonly createOrderFn = oneAtATime(async () => {
    const { record, directStore } = this.form;
    const { customerId, phone } = record();
    if (!customerId) {
      toast.warn('没有潜客Id不能创建订单');
      return;
    }
    const isComplete = this.form.verify();
    if (!isValidMobileNumber(phone)) {
      toast.warn('请输入正确的手机号码');
      return;
    }
    const order = sentOrder(record(), directStore);
    const answer = await this.submit.send<{ orderNo?: string } | unknown>((directStore ? createOrderRecordApp : createOrderRecord)(order));
    if (answer) {
      toast.success('创建订单成功！');
      const { orderNo } = (answer.data ?? {}) as { orderNo?: string };
      const canMatch = !directStore && isComplete && orderNo;
      await offerCar(this.stack, canMatch ? { fromPage: 'CustomerDetails', item: { orderNo } } : undefined);
      await this.stack.closeAfter(0); // at once, or when the user comes back from choosing the car
    }
  });
}

function newOrder({ userInfo = {}, oldSoNo, amount, series }: Partial<CreateOrderParams>, directStore: boolean): OrderRecord {
  return {
    ctCode: CertificateType.idCard, optionalList: [], activityOffersList: [], servicePackageList: [], otherOffers: '',
    dealerCode: storedStore()?.code, unionId: storedUnionId(), remark: series,
    ...(oldSoNo && { oldSoNo, buyTotal: amount }), ...(directStore && { subscription: '1000' }),
    cusName: userInfo.CUSTOMER_NAME || '', phone: userInfo.MOBILE_PHONE || '', resource: userInfo.THREE_LEVEL_LABEL || '其他',
    salesManId: userInfo.CONSULTANT || '', salesName: userInfo.CONSULTANT_NAME || '', gender: userInfo.GENDER || '',
    customerId: userInfo.POTENTIAL_CUSTOMERS_ID || '', cusLevel: userInfo.INTENT_LEVEL_NAME || '',
    varietyId: userInfo.INTENT_SERIES_ID, varietyName: userInfo.SERIES_NAME, seriesId: userInfo.INTENT_MODEL_ID,
    seriesName: userInfo.MODEL_NAME, model: userInfo.INTENT_PACKAGE_ID, modelName: userInfo.CONFIG_NAME,
  };
}
