import { Component, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { latest } from '#api/answers';
import { getStorageInfo, type StockVehicle } from '#api/delivery';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pageMessages } from '#data/pageMessages';
import { ServerTimePipe } from '#pipes/times';
import { phone } from '#platform/phone';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';

interface VINParams {
  dealerCode?: string;
  /** Name of the model whose vehicles are offered. */
  promotionNaming?: string;
  /** These two are only handed back to the page that opened this one. */
  fromCustomer?: boolean;
  fromOrderDetails?: boolean;
}

/** Lets the user choose one of the store's vehicles. */
@Component({
  selector: 'page-vin',
  templateUrl: './VIN.html',
  styleUrls: ['../../../../../components/vehicleColumns.scss', './VIN.scss'],
  imports: [IonContent, IonFooter, IonHeader, LoadState, SalesSearch, SalesToolbar, ServerTimePipe],
})
export class VINPage {
  readonly params = pageParams<VINParams>();
  protected readonly vehicles = signal<StockVehicle[]>([]);
  protected readonly checkedVin = signal<StockVehicle | undefined>(undefined);
  /** "取消" lists all vehicles again, but doesn't reset the search, so the next tap into the empty box loads once more. */
  protected readonly search = { ...wireSearch(text => void this.load(text)), cancel: () => void this.load() };

  private readonly stack = inject(PageStack);
  private readonly messages = pageMessages();
  private readonly find = latest(getStorageInfo);
  private tapped?: StockVehicle;
  private saved = false;

  protected readonly loading = firstLoad(() => this.load());

  ionViewWillLeave(): void {
    const { promotionNaming, fromCustomer, fromOrderDetails } = this.params;
    this.stack.handBack({ promotionNaming, ...(this.saved && { checkedVin: this.checkedVin(), fromCustomer, fromOrderDetails }) });
  }

  /** Searches for a scanned code. If the user cancels the scan, all vehicles are listed. */
  protected readonly getScanner = oneAtATime(async () => {
    try {
      await this.load((await phone.camera.scan()) ?? '');
    } catch (failure) {
      toast.error(failure);
    }
  });

  protected choose(vehicle: StockVehicle): void {
    this.tapped = vehicle;
    this.checkedVin.set(vehicle);
  }

  protected save(): void {
    this.saved = true;
    void this.stack.back();
  }

  /** Returns whether a list is there: this one, or that of a newer search. */
  private async load(vin?: string): Promise<boolean> {
    const { dealerCode = '', promotionNaming = '' } = this.params;
    const answer = await this.find({ dealerCode, promotionNaming, vin }).catch(() => null);
    if (answer === null) {
      this.messages.error('系统出错');
    }
    if (!answer || this.messages.refuse(answer, 'warn', { always: vin === undefined && answer.code === 500 })) {
      return answer === undefined;
    }
    const vehicles = answer.data ?? [];
    this.tapped = vehicles.find(({ vin }) => vin === this.tapped?.vin);
    this.vehicles.set(vehicles);
    this.checkedVin.update(chosen => this.tapped ?? vehicles[0] ?? chosen);
    return true;
  }
}
