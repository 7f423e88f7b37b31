import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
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
import { withMatchedCar } from '../orderForm/rules';
import { isSigned, SignatureCard } from '../signature/signatureCard';

interface OrderAgreementParams {
  info: OrderRecord;
  model?: OrderRecord['model'];
  modelName?: string;
  /** The form of an order that can still be changed. An agreement that hasn't been saved yet edits the same record. */
  order?: OrderForm;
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

  private readonly isNew = sameCode(this.params.info?.isSignOrderDeal, '0');
  protected readonly form = new OrderForm('agreement', this.isNew ? this.params.order : undefined);
  protected readonly agreement = computed<OrderAgreement>(() => this.form.record());
  protected readonly signed = computed(() => isSigned(this.agreement()));
  private saved = false;

  protected readonly loading = firstLoad(async refuse => {
    const { info = {}, model, modelName } = this.params;
    if (this.isNew) {
      this.form.show(info);
    } else {
      const { orderNo, province, city, county } = info;
      const answer = await getAgreementByOrderNo(orderNo ?? '');
      if (refuse(answer, 'error')) {
        return false;
      }
      const agreement: OrderAgreement = answer.data ?? { deliveringDate: todayString(), model, modelName, province, city, county };
      this.form.show({ ...(isSigned(agreement) ? agreement : withMatchedCar(agreement, info)), orderNo });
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
    if (answer) {
      this.saved = true;
      await this.mask.sign(this.stack, answer.data?.base64);
    }
  });
}
