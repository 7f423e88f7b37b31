import { Component, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { inStockMoveLib, type MoveOrder, type MoveVehicle, searchMoveVinInfoByNo } from '#api/moves';
import { FormRow } from '#components/formRow';
import { LabelLines, line } from '#components/labelLines';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { type Code, labelOf, options } from '#services/codeDictionaries';
import { MoveStatus } from '#services/codes';
import { pageParams } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { type OrderAction, OrderActions, timeStamp } from '../../../orders/orderActions';
import { moves, type OrderParams } from '../../../orders/orderKinds';
import { OrderParties } from '../../../orders/orderParties';
import { RECEIPT_MODE, ReceiptPlace } from '../../../receiptPlace';
import { auditActions, newMove, receiverSteps } from '../../moveSteps';
import { eachInTurn } from './eachInTurn';

const titles = options<Code>([MoveStatus.inAudit, '移库审核'], [MoveStatus.approved, '移库收车']);

/** Shows a move to its receiver, who audits it and then receives the vehicles. */
@Component({
  selector: 'page-move-complete-detail',
  templateUrl: './movecCompleteDetail.html',
  styleUrl: '../../../orders/receipt.scss',
  imports: [FormRow, IonContent, IonFooter, IonHeader, LabelLines, LoadState, OrderActions, OrderParties, SalesToolbar],
})
export class MoveCompleteDetailPage {
  readonly params = pageParams<OrderParams<MoveOrder>>();
  protected readonly formData = this.params.formData ?? newMove('');
  protected readonly kind = moves;
  protected readonly title = labelOf(titles, this.formData.moveOrderStatus) ?? '移库查看';
  protected readonly vinList = signal<MoveVehicle[]>([]);
  protected readonly actions: OrderAction[];

  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly here = new ReceiptPlace();
  /** Sends only the vehicles that have not been accepted yet. */
  private readonly receive = eachInTurn((car: MoveVehicle) => this.receiveOne(car));
  protected readonly vehicles = firstLoad(async refuse => {
    const answer = await searchMoveVinInfoByNo(this.formData.moveLibOrderNo);
    this.vinList.set(answer.data?.data ?? []);
    return !refuse(answer);
  });

  constructor() {
    const { audit, receive } = receiverSteps(this.formData, this.dealerCode);
    const receipt: OrderAction = {
      label: '收车',
      question: '确认收车?',
      missing: () => (this.vinList().length ? undefined : '没有可收的车辆'),
      send: () => this.receive(this.vinList()),
    };
    this.actions = [...(receive ? [receipt] : []), ...(audit ? auditActions(this.formData, this.dealerCode) : [])];
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected linesOf({ vin, vsn, inWarehouseName }: MoveVehicle) {
    return [line('vin', vin), line('vsn', vsn), line('移入仓库', inWarehouseName)];
  }

  private receiveOne({ vin, inWarehouseName: warehouseName = '' }: MoveVehicle) {
    const { dealerCode } = this;
    return inStockMoveLib({
      moveVehicleNo: this.formData.moveLibOrderNo, vin, dealerCode, warehouseName, ...this.here.position, address: '',
      receiptBy: dealerCode, receiptRemark: '', mode: RECEIPT_MODE, moveEnterTime: timeStamp(),
    });
  }
}
