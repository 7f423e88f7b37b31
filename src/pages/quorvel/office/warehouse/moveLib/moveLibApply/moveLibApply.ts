import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { applyMoveLib, cancelMoveLib, type MoveOrder, searchMoveVinInfoByNo } from '#api/moves';
import { FormRow, PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { figure } from '#data/figure';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { type OrderAction, OrderActions } from '../../orders/orderActions';
import { moves, type OrderParams } from '../../orders/orderKinds';
import { OrderParties } from '../../orders/orderParties';
import { ownName } from '../../orders/ownName';
import { warehouseChoice } from '../../warehouseChoice';
import { auditActions, missingInMove, moveBody, newMove, senderSteps } from '../moveSteps';

/** The form for a move of stock vehicles into a warehouse of another dealer. Also shows existing moves. */
@Component({
  selector: 'page-moveLib-apply',
  templateUrl: './moveLibApply.html',
  imports: [FormRow, IonContent, IonFooter, IonHeader, OrderActions, OrderParties, PickRow, SalesToolbar],
})
export class MoveLibApplyPage {
  readonly params = pageParams<OrderParams<MoveOrder>>();
  private readonly stack = inject(PageStack);
  private readonly warehouses = warehouseChoice();
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly cars = figure(searchMoveVinInfoByNo, { refusal: 'warn' });
  private readonly findName = ownName(this.dealerCode);

  protected readonly kind = moves;
  protected readonly applying = this.params.type === 'apply';
  protected readonly formData = signal(this.params.formData ?? newMove(this.dealerCode));
  protected readonly change = changeIn(this.formData);
  protected readonly actions = computed(() => (this.applying ? [this.apply] : this.senderActions()));

  private readonly apply: OrderAction = {
    label: '确认申请',
    question: '确认申请?',
    missing: () => missingInMove(this.formData()),
    send: () => applyMoveLib(moveBody(this.formData())),
  };

  /** Runs also after a picker has closed, which writes its choice into the parameters. */
  async ionViewWillEnter(): Promise<void> {
    this.change(takeOnce(this.params, 'choice') ?? {});
    const { vin, moveInCode, companySimplename } = this.formData();
    if (!this.applying) {
      if (!vin) {
        void this.findWarehouses();
      }
      return;
    }
    if (moveInCode) {
      void this.warehouses.load(moveInCode);
    }
    if (!companySimplename) {
      this.change({ companySimplename: await this.findName() });
    }
  }

  /** Resets the warehouse of a new order, since it belongs to the receiver. */
  protected open(page: 'MoveSelectDealerPage' | 'MoveSelectCarPage'): void {
    if (this.applying) {
      this.change({ inWarehouseName: '' });
    }
    void this.stack.push(page, { formData: this.formData(), type: this.applying ? 'apply' : 'detail' });
  }

  protected async pickerInWarehouse(): Promise<void> {
    const { moveInCode } = this.formData();
    if (!moveInCode) {
      toast.warn('请选择移入方');
      return;
    }
    const inWarehouseName = await this.warehouses.pick(moveInCode);
    if (inWarehouseName) {
      this.change({ inWarehouseName });
    }
  }

  private senderActions(): OrderAction[] {
    const { audit, cancel } = senderSteps(this.formData(), this.dealerCode);
    return [
      ...(audit ? auditActions(this.formData(), this.dealerCode) : []),
      ...(cancel ? [{ label: '移库取消', question: '确认取消?', send: () => cancelMoveLib(moveBody(this.formData())), bad: true }] : []),
    ];
  }

  private async findWarehouses(): Promise<void> {
    await this.cars.load(this.formData().moveLibOrderNo);
    const { vin, outWarehouseName, inWarehouseName } = this.cars() ?? this.formData();
    this.change({ vin, outWarehouseName, inWarehouseName });
  }
}
