import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { changeCarByOrder, type ChangeCarBody, type VehicleInfo } from '#api/delivery';
import { getOrderInfo, type OrderListItem } from '#api/orders';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import { Whereabouts } from '#data/whereabouts';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import { pickedVehicle, savedVehicle } from '../vehicle/pickedVehicle';

interface CarInfoParams {
  item: Partial<OrderListItem>;
  /** Set by the vehicle picker. */
  checkedVin?: { vin?: string };
}

/** Puts another vehicle on an order. */
@Component({
  selector: 'page-car-info',
  templateUrl: './carInfo.html',
  imports: [FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar],
})
export class CarInfoPage {
  readonly params = pageParams<CarInfoParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly here = new Whereabouts();
  private readonly pickedVehicle = pickedVehicle();
  private readonly order = { ...this.params.item };

  protected readonly vin = signal('');
  /** Data of the chosen vehicle, empty until they are loaded. */
  protected readonly vehicle = signal<Partial<VehicleInfo>>({});
  protected readonly rows: { label: string; field: Exclude<keyof VehicleInfo, 'numberOfSeats' | 'engineCapacity'>; link?: boolean }[] = [
    { label: '物料号', field: 'vsn' },
    { label: '车系', field: 'seriesName' },
    { label: '车型配置', field: 'modelName', link: true },
    { label: '型号', field: 'modelNumber' },
    { label: '颜色', field: 'color', link: true },
    { label: '发动机号', field: 'engineNumber' },
    { label: '合格证号', field: 'qualifiedNumber' },
    { label: '制造日期', field: 'madeDate' },
    { label: '基地代码', field: 'baseCode' },
    { label: '车型代码', field: 'modelCode' },
  ];

  /** Somebody may have changed the car since the list was loaded. A refused order shows the list's: another one can be chosen all the same. */
  protected readonly loading = firstLoad(async refuse => {
    const answer = await getOrderInfo(this.order.orderNo ?? '');
    if (!refuse(answer, 'error') && answer.data) {
      this.order.vin = answer.data.vin;
    }
    this.vin.set(this.order.vin ?? '');
    return true;
  });

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  async ionViewDidEnter(): Promise<void> {
    const vin = this.params.checkedVin?.vin;
    if (vin) {
      this.vin.set(vin);
      const vehicle = await this.pickedVehicle();
      if (vehicle) {
        this.vehicle.set(vehicle);
      }
    }
  }

  protected pickVIN(): void {
    this.vehicle.set({});
    void this.stack.push('VINPage', { dealerCode: storedStore()?.code, promotionNaming: this.order.modelName });
  }

  protected readonly changeCar = oneAtATime(async () => {
    const vehicle = this.vehicle();
    if (!vehicle.vin || vehicle.vin === this.order.vin) {
      return;
    }
    if (!this.here.known) {
      this.here.refresh();
    }
    if (await this.submit.send(changeCarByOrder(this.bodyOf(vehicle)))) {
      toast.success('更换车辆成功');
      await this.stack.closeAfter(1500);
    }
  });

  private bodyOf(vehicle: Partial<VehicleInfo>): ChangeCarBody {
    const { latitude, longitude } = this.here;
    const user = storedUnionId();
    const name = storedUserInfo()?.name ?? '';
    return {
      ...savedVehicle(vehicle), colorSimple: vehicle.colorSimple || '', orderNo: this.order.orderNo, salesName: name, unionId: user,
      operatorId: user, operatorName: name, latitude, longitude,
    } as ChangeCarBody;
  }
}
