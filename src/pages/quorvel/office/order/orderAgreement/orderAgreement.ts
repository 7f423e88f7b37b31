import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import { getAgreementByOrderNo, type OrderAgreement, type OrderRecord, saveOrderAgreement } from '#api/orders';
import { CodeMask } from '#components/codeMask';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import { isValidMobileNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { OrderForm } from '../orderForm/orderForm';
import { OrderRows } from '../orderForm/orderRows';
import { SignatureCard } from '../signature/signatureCard';

interface OrderAgreementParams {
  /** The order form's own record. */
  info: OrderRecord;
  model?: OrderRecord['model'];
  modelName?: string;
}

/** The agreement for an order, which the customer signs on their own phone. */
@Component({
  selector: 'page-order-agreement',
  templateUrl: './orderAgreement.html',
  imports: [IonContent, IonHeader, LoadState, OrderRows, SalesToolbar, SignatureCard],
})
export class OrderAgreementPage {
  readonly params = pageParams<OrderAgreementParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly mask = inject(CodeMask);

  protected readonly form = new OrderForm('agreement');
  protected readonly agreement = computed<OrderAgreement>(() => this.form.record());
  protected readonly signed = computed(() => sameCode(this.agreement().isSign, '1'));
  private saved = false;

  protected readonly loading = firstLoad(async () => {
    const { info = {}, model, modelName } = this.params;
    if (sameCode(info.isSignOrderDeal, '0')) {
      this.form.show({ ...info }, info);
    } else {
      const answer = await getAgreementByOrderNo(info.orderNo ?? '');
      if (refuse(answer, 'error')) {
        return false;
      }
      const { province, city, county } = info;
      this.form.show(answer.data ?? { orderNo: info.orderNo, deliveringDate: todayString(), model, modelName, province, city, county });
      if (answer.data) {
        sessionStorage.setItem('orderAgreement', JSON.stringify(answer.data));
      }
    }
    return true;
  });

  ionViewWillEnter(): void {
    this.form.takeVehicle();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'needRefresh' : '' });
  }

  protected readonly save = oneAtATime(async () => {
    if (!this.form.complete()) {
      return;
    }
    if (!isValidMobileNumber(this.agreement().phone)) {
      toast.warn('请输入正确的手机号码');
      return;
    }
    const answer = await this.submit.send(saveOrderAgreement(this.agreement()));
    this.saved ||= !!answer;
    const code = answer?.data?.base64;
    if (code) {
      await this.mask.sign(this.stack, code);
    } else if (answer) {
      toast.success('保存成功');
    }
  });
}
