import { Component, computed, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type AllocationOrder, type AllocationVehicle, completeAllocation, getAllocationVinInfo } from '#api/allocation';
import { FormRow } from '#components/formRow';
import { LabelLines, line } from '#components/labelLines';
import { firstLoad, LoadState } from '#components/loadState';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { sameCode } from '#services/codeDictionaries';
import { AllocationStatus } from '#services/codes';
import { pageParams } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';
import { type OrderAction, OrderActions, timeStamp } from '../../../orders/orderActions';
import { allocations, type OrderParams } from '../../../orders/orderKinds';
import { OrderParties } from '../../../orders/orderParties';
import { RECEIPT_MODE, ReceiptPlace } from '../../../receiptPlace';
import { warehouseChoice } from '../../../warehouseChoice';
import { newAllocation } from '../../allocationApply/allocationForm';
import { allocationTypeLabel } from '../../allocationTypes';
import { isWaiting, missingInReceipt } from './receipt';

/** Receives the vehicles of an allocation into the store's warehouses. */
@Component({
  selector: 'page-complete-detail',
  templateUrl: './completeDetail.html',
  styleUrl: '../../../orders/receipt.scss',
  imports: [FormRow, IonContent, IonFooter, IonHeader, LabelLines, LoadState, OrderActions, OrderParties, RowButton, SalesToolbar, TickBox],
})
export class CompleteDetailPage {
  readonly params = pageParams<OrderParams<AllocationOrder>>();
  protected readonly formData = this.params.formData ?? newAllocation('');
  protected readonly kind = allocations;
  protected readonly typeName = allocationTypeLabel(this.formData);
  protected readonly isWaiting = isWaiting;
  protected readonly vinList = signal<AllocationVehicle[]>([]);
  protected readonly actions: OrderAction[];

  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly here = new ReceiptPlace();
  private readonly warehouses = warehouseChoice();
  private readonly ticked = computed(() => this.vinList().filter(({ checked }) => checked));
  /** Loaded only once, so that ticks and choices stay if a notification opens another page above this one. */
  protected readonly vehicles = firstLoad(async refuse => {
    const answer = await getAllocationVinInfo(this.formData.allocation_order_no);
    this.vinList.set(answer.data ?? []);
    return !refuse(answer);
  });

  constructor() {
    const { movein_code, allocation_order_status } = this.formData;
    const open = movein_code === this.dealerCode && !sameCode(allocation_order_status, AllocationStatus.received);
    this.actions = open
      ? [{ label: '收车', question: '确认收车?', missing: () => missingInReceipt(this.ticked()), send: () => this.receive() }]
      : [];
    void this.warehouses.load(this.dealerCode);
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected linesOf(car: AllocationVehicle) {
    return [
      line('品牌', car.marketNaming),
      line('车型', car.promotionNaming),
      line('vin', car.vin),
      line('所属经销商', this.dealerCode),
      line('状态', isWaiting(car) ? '待收车' : '已收车'),
      line('所在仓库', car.inWarehouseName || '暂未指定仓库'),
    ];
  }

  protected async pickerWarehouse(car: AllocationVehicle): Promise<void> {
    const inWarehouseName = await this.warehouses.pick(this.dealerCode);
    if (inWarehouseName) {
      this.change(car, { inWarehouseName });
    }
  }

  /** Finds the row by its VIN, since `car` may be an older copy of it. */
  protected change({ vin }: AllocationVehicle, values: Partial<AllocationVehicle>): void {
    this.vinList.update(cars => cars.map(car => (car.vin === vin ? { ...car, ...values } : car)));
  }

  private receive() {
    return completeAllocation({
      dealerCode: this.dealerCode, allocationNo: this.formData.allocation_order_no, ...this.here.position, address: '',
      receiptBy: storedUserInfo()?.name ?? '', receiptRemark: '', mode: RECEIPT_MODE, allocationEnterTime: timeStamp(),
      vinList: this.ticked(),
    });
  }
}
