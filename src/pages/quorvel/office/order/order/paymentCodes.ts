import { Component, inject, input, signal } from '@angular/core';
import { getPaymentQrCode, getPayView, type PaymentCodeBody } from '#api/orders';
import { Dialogs, ownLayerCloser } from '#components/dialogBox';
import { pageMessages, type PageMessages } from '#data/pageMessages';
import { Submit } from '#data/submit';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

type PayWay = PaymentCodeBody['payWay'];

/** Shows how much of an order has to be paid, and the payment codes that the customer can scan. Each page creates its own one. */
export class PaymentCodes {
  private readonly stack = inject(PageStack);
  private readonly dialogs = inject(Dialogs);
  private readonly submit = inject(Submit);
  private readonly messages = pageMessages();

  readonly open = oneAtATime(async (orderNo: string) => {
    const answer = await this.submit.send(getPayView(orderNo), { busy: '' });
    const amount = answer?.data?.awaitPayAmount;
    if (answer && amount == null) {
      toast.error('获取待支付金额失败');
    } else if (answer && this.stack.onTop) {
      await this.dialogs.open(PaymentBox, { orderNo, amount, messages: this.messages });
    }
  });
}

/** Created anew for each order, so that a late answer can't show the code of another one. */
@Component({ selector: 'payment-box', templateUrl: './paymentBox.html', styleUrl: './paymentBox.scss' })
class PaymentBox {
  readonly orderNo = input.required<string>();
  readonly amount = input.required<number>();
  readonly messages = input.required<PageMessages>();

  protected readonly tabs: { way: PayWay; label: string }[] = [{ way: 'WX', label: '微信' }, { way: 'ALIPAY', label: '支付宝' }];
  protected readonly payWay = signal<PayWay | undefined>(undefined);
  protected readonly close = ownLayerCloser();
  protected readonly codes = signal<Partial<Record<PayWay, string>>>({});
  /** The codes whose requests are pending. */
  private readonly asked = new Set<PayWay>();

  /** Selects a way to pay at once. Only the one for the terminal ("POS") is selected when its code has come. */
  protected async show(payWay: PayWay): Promise<void> {
    if (payWay !== 'POS') {
      this.payWay.set(payWay);
    }
    if (this.codes()[payWay] || (await this.load(payWay))) {
      this.payWay.update(way => way ?? payWay);
    }
  }

  private async load(payWay: PayWay): Promise<boolean> {
    if (this.asked.has(payWay)) {
      return false;
    }
    this.asked.add(payWay);
    const body: PaymentCodeBody = { payWay, posType: payWay === 'POS' ? '2' : '', orderNo: this.orderNo(), currentPayAmount: this.amount() };
    const answer = await getPaymentQrCode(body).catch(() => this.messages().error('网络异常'));
    this.asked.delete(payWay);
    if (!answer || this.messages().refuse(answer, 'error')) {
      return false;
    }
    const picture = typeof answer.data === 'string' ? answer.data : answer.data?.qr;
    if (!picture) {
      this.messages().error('获取付款码失败');
      return false;
    }
    this.codes.update(codes => ({ ...codes, [payWay]: picture }));
    return true;
  }
}
