import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { inputNewActual, updateActualSales } from '#api/delivery';
import { getOrderInfo } from '#api/orders';
import { ListTabs } from '#components/listTabs';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { sharedRecord } from '#data/sharedRecord';
import { Whereabouts } from '#data/whereabouts';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { pickedVehicle } from '../vehicle/pickedVehicle';
import { problemOf, regionFields, sentSale, vehicleOfSale } from './sale';
import { SaleFields, saleTabs } from './saleFields';
import { readOrder, SaleForm, senderOf } from './saleForm';

interface ActualSalesInfoParams {
  item: { orderNo?: string; actualNo?: string };
  /** Creates a sale; otherwise an existing one is changed. */
  isCreateActualSales?: boolean;
  /** "CustomerDetails" if the order has just been created from a customer's page. */
  fromPage?: string;
  fromCustomer?: boolean;
  fromOrderDetails?: boolean;
  /** The vehicle picker hands back the model that it was opened with. */
  promotionNaming?: string;
}

/** Puts a vehicle of the store's stock on an order and registers its sale. */
@Component({
  selector: 'page-actual-sales-info',
  templateUrl: './actualSalesInfo.html',
  imports: [IonContent, IonHeader, ListTabs, LoadState, SaleFields, SalesToolbar],
})
export class ActualSalesInfoPage {
  readonly params = pageParams<ActualSalesInfoParams>();
  protected readonly tabs = saleTabs;
  protected readonly tab = signal(this.tabs[0]);
  protected readonly form = new SaleForm();

  private readonly stack = inject(PageStack);
  private readonly here = new Whereabouts();
  private readonly pickedVehicle = pickedVehicle();
  private readonly orderNo = this.params.item?.orderNo || this.params.item?.actualNo || '';
  private readonly fromCustomer = this.params.fromPage === 'CustomerDetails' || !!this.params.fromCustomer;
  private updated = false;
  /** Whether another vehicle is being chosen. Until it has been loaded the form still holds the old one. */
  private picking = false;

  private readonly order = sharedRecord({
    request: () => getOrderInfo(this.orderNo),
    read: readOrder,
    record: this.form.record,
    show: sale => this.form.open(sale),
    together: [Object.keys(vehicleOfSale({})), ...regionFields],
  });
  protected readonly loading = firstLoad(refuse => this.order.load(refuse));

  constructor() {
    if (this.fromCustomer) {
      this.stack.backPosition = this.stack.positionOf('CustomerDetails'); // skips the form that created the order
    }
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  async ionViewDidEnter(): Promise<void> {
    const vehicle = await this.pickedVehicle();
    const isMeant = vehicle && (vehicle.modelName === this.params.promotionNaming || (await ask('选择VIN与订单车型不符，确认是否继续配车？', { no: '否', yes: '是' })));
    if (isMeant && this.stack.onTop) {
      this.form.set(vehicleOfSale(vehicle));
    }
    this.picking = false;
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.updated ? 'needRefresh' : '' });
  }

  protected pickVehicle(): void {
    const { fromCustomer, params: { fromOrderDetails, promotionNaming } } = this;
    this.picking = true;
    void this.stack.push('VINPage', {
      fromCustomer, fromOrderDetails, dealerCode: storedStore()?.code, promotionNaming: promotionNaming || this.form.sale().vehicleConfig,
    });
  }

  protected readonly save = oneAtATime(async () => {
    const sale = this.form.sale();
    if (!sale.vin || this.picking) {
      return;
    }
    const problem = problemOf(sale);
    if (problem) {
      toast.warn(problem);
      return;
    }
    if (!this.here.known) {
      this.here.refresh();
    }
    const isNew = this.params.isCreateActualSales;
    if (await this.order.save(({ sale }) => (isNew ? inputNewActual : updateActualSales)(sentSale(sale, this.sender())))) {
      this.updated = !isNew;
      toast.success(isNew ? '实销信息录入成功' : '保存实销信息成功');
      const opener = this.fromCustomer ? 'CustomerDetails' : 'OrderDetailsPage';
      await this.stack.closeAfter(1500, isNew ? this.stack.positionUnder(opener) : undefined);
    }
  });

  private sender() {
    const { orderNo, here } = this;
    return { ...senderOf(here), orderNo, actualNo: this.params.item?.actualNo || orderNo };
  }
}
