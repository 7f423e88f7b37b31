import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type AllocationOrder, applyAllocation, cancelAllocation, outStockAllocation } from '#api/allocation';
import { FormRow, PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { pickOne } from '#services/dialogs/pickers';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';
import { type OrderAction, OrderActions, timeStamp } from '../../orders/orderActions';
import { allocations, type OrderParams } from '../../orders/orderKinds';
import { OrderParties } from '../../orders/orderParties';
import { ownName } from '../../orders/ownName';
import { allocationTypeLabel, allocationTypeList } from '../allocationTypes';
import { missingInAllocation, newAllocation, senderSteps } from './allocationForm';

/** The form for an allocation, which passes stock vehicles on to another dealer. Also shows existing allocations. */
@Component({
  selector: 'page-allocation-apply',
  templateUrl: './allocationApply.html',
  imports: [FormRow, IonContent, IonFooter, IonHeader, OrderActions, OrderParties, PickRow, SalesToolbar],
})
export class AllocationApplyPage {
  readonly params = pageParams<OrderParams<AllocationOrder>>();
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly findName = ownName(this.dealerCode, { selfDealerCode: this.dealerCode, type: 'allocation' });

  protected readonly kind = allocations;
  protected readonly applying = this.params.type === 'apply';
  protected readonly formData = signal(this.params.formData ?? newAllocation(this.dealerCode));
  protected readonly change = changeIn(this.formData);
  protected readonly typeName = computed(() => (this.applying ? this.formData().allocationTypeName : allocationTypeLabel(this.formData())));
  protected readonly actions = computed(() => (this.applying ? [this.apply] : this.senderActions()));

  private readonly apply: OrderAction = {
    label: '确认调拨',
    question: '确认调拨?',
    missing: () => missingInAllocation(this.formData()),
    send: () => applyAllocation(this.stamped()),
  };

  /** Runs also after a picker has closed, which writes its choice into the parameters. */
  async ionViewWillEnter(): Promise<void> {
    this.change(takeOnce(this.params, 'choice') ?? {});
    if (!this.formData().companySimplename && this.formData().moveout_code === this.dealerCode) {
      this.change({ companySimplename: await this.findName() });
    }
  }

  protected async pickerAllocationType(): Promise<void> {
    const chosen = await pickOne(allocationTypeList, ({ value }) => value);
    if (chosen) {
      this.change({ allocation_type: chosen.id, allocationTypeName: chosen.value });
    }
  }

  protected open(page: 'SelectDealerPage' | 'SelectCarPage'): void {
    void this.stack.push(page, { formData: this.formData(), type: this.applying ? 'apply' : 'detail' });
  }

  private senderActions(): OrderAction[] {
    const { depart, cancel } = senderSteps(this.formData(), this.dealerCode);
    return [
      ...(depart ? [{ label: '调拨发车', question: '确认出库?', send: () => this.outStock() }] : []),
      ...(cancel ? [{ label: '调拨取消', question: '确认取消?', send: () => cancelAllocation(this.stamped()), bad: true }] : []),
    ];
  }

  private outStock() {
    const { allocation_order_no, movein_code, moveout_code } = this.formData();
    const outStockBy = storedUserInfo()?.name ?? '';
    return outStockAllocation({ allocation_order_no, movein_code, moveout_code, outStockBy, allocationOutTime: timeStamp() });
  }

  private stamped(): AllocationOrder {
    this.change({ allocateDate: timeStamp() });
    return this.formData();
  }
}
