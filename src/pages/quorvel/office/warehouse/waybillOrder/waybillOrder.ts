import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getVinInfo, signWaybillVehicle } from '#api/stock';
import { FormRow, PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { pageMessages } from '#data/pageMessages';
import { Submit } from '#data/submit';
import { phone } from '#platform/phone';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { storedStore } from '#services/session/sessionStore';
import { timeStamp } from '../orders/orderActions';
import { RECEIPT_MODE, ReceiptPlace } from '../receiptPlace';
import { warehouseChoice } from '../warehouseChoice';
import { emptyWaybill, missingInWaybill, signStatusList, withVin } from './waybill';

/** Receives a vehicle that the factory has shipped to the store. */
@Component({
  selector: 'page-waybill-order',
  templateUrl: './waybillOrder.html',
  styleUrl: './waybillOrder.scss',
  imports: [FormRow, IonContent, IonHeader, PickRow, SalesToolbar],
})
export class WaybillOrderPage {
  protected readonly formData = signal(emptyWaybill);
  protected readonly missing = computed(() => missingInWaybill(this.formData()));
  private readonly change = changeIn(this.formData);

  private readonly submit = inject(Submit);
  private readonly loading = inject(LoadingService);
  private readonly messages = pageMessages();
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly here = new ReceiptPlace();
  private readonly warehouses = warehouseChoice();
  /** The code of the answer about the vehicle, 0 without an answer. Undefined until the VIN is complete. */
  private lookup?: Promise<number>;

  constructor() {
    void this.warehouses.load(this.dealerCode);
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected setVin(vin: string): void {
    if (vin !== this.formData().vin) {
      this.formData.update(waybill => withVin(waybill, vin));
      this.lookup = vin.length === 17 ? this._searchVinInfo(vin) : undefined;
    }
  }

  protected readonly getScanner = oneAtATime(async () => {
    try {
      this.setVin((await phone.camera.scan()) ?? this.formData().vin);
    } catch (failure) {
      toast.error(failure, 1500, true);
    }
  });

  protected async pickerSignStatus(): Promise<void> {
    const state = await pickOne(signStatusList, ({ value }) => value);
    if (state) {
      this.change({ signStatus: state.value, signCode: state.id });
    }
  }

  protected async pickerWarehouse(): Promise<void> {
    const warehouseName = await this.warehouses.pick(this.dealerCode);
    if (warehouseName) {
      this.change({ warehouseName });
    }
  }

  protected readonly dealerSignSave = oneAtATime(async () => {
    this.setVin(this.formData().vin.replace(/\s/g, ''));
    const { vin, vehiclePlatformCode } = this.formData();
    if (this.lookup && !vehiclePlatformCode && !(await this.loading.during(this.lookedUp(vin), ''))) {
      toast.error('网络异常');
      return;
    }
    if (vin !== this.formData().vin) {
      return; // the VIN has changed meanwhile
    }
    const missing = this.missing();
    if (missing) {
      toast.warn(missing);
    } else if (await this.submit.send(this.receive(), { refusal: 'warn', always: true })) {
      toast.success('签收成功');
    }
  });

  private receive() {
    const { dealerCode } = this;
    const { vin, deliveryOrderNo, warehouseName, signCode: vehicleStatus } = this.formData();
    return signWaybillVehicle({
      vin, deliveryOrderNo, grade: 5, warehouseName, vehicleStatus, ...this.here.position, dealerCode, receiptBy: dealerCode,
      recieveDate: timeStamp(), recieveWay: RECEIPT_MODE,
    });
  }

  /** Returns whether there is an answer about the vehicle. Sends the request once more if it was refused or got no answer. */
  private async lookedUp(vin: string): Promise<boolean> {
    if ((await this.lookup) !== 200) {
      this.lookup = this._searchVinInfo(vin);
    }
    return !!(await this.lookup);
  }

  private async _searchVinInfo(vin: string): Promise<number> {
    const answer = await getVinInfo(vin, this.dealerCode).catch(() => undefined);
    if (answer && vin === this.formData().vin) {
      if (answer.code === 200 && answer.data?.vin) {
        const { promotionNaming, colorName, vehiclePlatformCode, deliveryOrderNo } = answer.data;
        this.change({ promotionNaming, colorName, vehiclePlatformCode, deliveryOrderNo });
      } else {
        this.messages.warn('没有此vin码数据');
      }
    }
    return answer?.code ?? 0;
  }
}
