import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import {
  getInventoryCollect, quotedList, type StockCollectQuery, type StockCollectRow, type StockDetailFilter, type VehicleLevels,
} from '#api/stock';
import { ListBody } from '#components/listBody';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { SideMenu } from '#components/sideMenu';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore, storedStoreList } from '#services/session/sessionStore';
import { coverWhile } from '../coverWhile';
import { VehicleFilter } from '../pickers/vehicleFilter';
import { noLevels } from '../pickers/vehicleLevels';

/** The stock of one or several of the user's stores, by series. */
@Component({
  selector: 'page-stock-view',
  templateUrl: './stockView.html',
  styleUrl: './stockView.scss',
  imports: [IonContent, IonHeader, ListBody, SalesSearch, SalesToolbar, SideMenu, VehicleFilter],
})
export class StockViewPage {
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  private dealerCodes = '';
  private levels: VehicleLevels = noLevels;
  /** Undefined until the first search. */
  private keyword?: string;

  protected readonly dealerList = signal((storedStoreList() ?? []).map(store => ({ ...store, checked: store.code === this.dealerCode })));
  private readonly served = pagedList<StockCollectRow, Omit<StockCollectQuery, 'limit' | 'pageNum'>>(
    (pageNum, _, filter) => getInventoryCollect({ ...filter, limit: 30, pageNum }),
    { filter: () => ({ dealerCodes: this.dealerCodes, ...this.levels, marketNaming: this.keyword }), refusal: 'warn', always: true },
  );
  /** Blank until the rows are there that were asked for. */
  protected readonly list = { ...this.served, rows: computed(() => (this.served.stale() ? [] : this.served.rows())) };
  protected readonly search = wireSearch(keyword => {
    this.keyword = keyword;
    this.list.reload();
  });

  constructor() {
    coverWhile(() => this.list.busy() && !this.search.isOpen());
  }

  /** Starts with the user's own store. Other ticked stores only count again after a confirmation. */
  ionViewWillEnter(): void {
    this.countStores([]);
  }

  protected selectDealer(code: string): void {
    if (code !== this.dealerCode) {
      this.dealerList.update(stores => stores.map(store => (store.code === code ? { ...store, checked: !store.checked } : store)));
    }
  }

  protected closeMenu(menu: SideMenu): void {
    this.countStores(this.dealerList().filter(({ code, checked }) => checked && code !== this.dealerCode).map(({ code }) => code));
    menu.close();
  }

  protected reset(): void {
    this.dealerList.update(stores => stores.map(store => ({ ...store, checked: store.code === this.dealerCode })));
    this.countStores([]);
  }

  protected narrow(levels: VehicleLevels = noLevels): void {
    this.levels = levels;
    this.list.reload();
  }

  protected toDetail({ car_system: carSystem, marketNaming }: StockCollectRow): void {
    const item: StockDetailFilter = { dealerCodes: this.dealerCodes, ...this.levels, carSystem, marketNaming };
    void this.stack.push('StockViewDetailPage', { item });
  }

  private countStores(others: string[]): void {
    this.dealerCodes = quotedList([this.dealerCode, ...others]);
    this.list.reload();
  }
}
