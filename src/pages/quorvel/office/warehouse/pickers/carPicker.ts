import { computed, inject, signal, untracked } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type AllocatableVehicle, searchAllocationVins } from '#api/allocation';
import type { ApiResponse } from '#api/client';
import type { VehicleLevels } from '#api/stock';
import { LabelLines, line } from '#components/labelLines';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { pagedList, readRows } from '#data/pagedList';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { coverWhile } from '../coverWhile';
import type { OrderParams } from '../orders/orderKinds';
import { VehicleFilter } from './vehicleFilter';
import { noLevels } from './vehicleLevels';

export const carPickerParts = [
  IonContent, IonFooter, IonHeader, LabelLines, ListBody, PullRefresh, SalesSearch, SalesToolbar, TickBox, VehicleFilter,
] as const;

type Car = AllocatableVehicle & { inWarehouseName?: string };

interface CarPickerSetup<Order> {
  /** The order's field for the number of its vehicles. */
  count: 'apply_count' | 'applyCount';
  /** The vehicles of an order that exists. */
  load(order: Order): Promise<ApiResponse>;
  /** The vehicles are in `data.data`. */
  nested?: boolean;
  /** Also shows the warehouse that each vehicle goes into. */
  moving?: boolean;
}

/** The ticked vehicles, the last one first, followed by the other ones from the server. */
export function withTickedFirst<Row extends { vin: string }>(ticked: Row[], served: Row[]): Row[] {
  return [...[...ticked].reverse(), ...served.filter(({ vin }) => !ticked.some(car => car.vin === vin))];
}

const readNested = (data: unknown) => readRows<Car>((data as { data?: unknown } | null)?.data);

/** Base of the pages that let the user choose vehicles for a new order, or show those of an existing one. */
export abstract class CarPicker<Order extends { vehicles?: Car[] }> {
  readonly params = pageParams<OrderParams<Order>>();
  protected readonly list;
  protected readonly search;
  protected readonly applying;

  private readonly stack = inject(PageStack);
  private readonly setup: CarPickerSetup<Order>;
  private readonly selection = signal<Car[]>([]);
  private levels: VehicleLevels = noLevels;

  constructor(setup: CarPickerSetup<Order>) {
    this.setup = setup;
    const { formData = {} as Order, type } = this.params;
    this.applying = type === 'apply';
    const served = this.applying ? this.stock() : pagedList<Car>(
      () => setup.load(formData), { read: setup.nested ? readNested : readRows, ends: 'first', refusal: 'warn' },
    );
    this.selection.set(this.applying ? [...(formData.vehicles ?? [])] : []);
    // Ticked rows move to the top only with the next answer, so that the list doesn't change while the user taps.
    this.list = { ...served, rows: computed(() => withTickedFirst(untracked(this.selection), served.rows())) };
    this.search = wireSearch(served, { onCancel: () => (this.levels = noLevels) });
    coverWhile(() => served.busy() && !this.search.isOpen());
    served.reload();
  }

  protected linesOf({ brand, promotionNaming, vin, dealerCode, warehouseName, inWarehouseName }: Car) {
    return [
      line('品牌', brand),
      line('车型', promotionNaming),
      line('vin', vin),
      line('所属经销商', dealerCode),
      line('所在仓库', warehouseName),
      ...(this.setup.moving && !this.applying ? [line('移入仓库', inWarehouseName)] : []),
    ];
  }

  protected isTicked({ vin }: Car): boolean {
    return this.selection().some(car => car.vin === vin);
  }

  protected tick(car: Car, on: boolean): void {
    this.selection.update(cars => [...cars.filter(({ vin }) => vin !== car.vin), ...(on ? [{ ...car, checked: true }] : [])]);
  }

  protected narrow(levels: VehicleLevels): void {
    this.levels = levels;
    this.list.reload();
  }

  /** Also ends the search. Its text stays in the box. */
  protected reset(): void {
    this.search.forget();
    this.narrow(noLevels);
  }

  protected confirm(): void {
    const vehicles = this.selection();
    this.stack.handBack({ choice: { vehicles, [this.setup.count]: vehicles.length } });
    void this.stack.back();
  }

  private stock() {
    const dealerCode = storedStore()?.code ?? '';
    return pagedList<Car, VehicleLevels>(
      (pageNum, vin, levels) => searchAllocationVins({ limit: 10, pageNum, vin, ...levels, dealerCode }),
      { filter: () => this.levels, read: readNested, refusal: 'warn' },
    );
  }
}
