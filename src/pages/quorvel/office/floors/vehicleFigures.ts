import { Component, computed, effect, input, model } from '@angular/core';
import {
  CarManagementFigures, getCarManagement, getInStockExplain, InStockFigures, StockFiguresQuery, StockResult,
} from '#api/allocation';
import type { ApiResponse } from '#api/client';
import { Figure, figure } from '#data/figure';
import { storedStore, storedStoreList } from '#services/session/sessionStore';

const SCOPES = [{ type: '0', word: '本店' }, { type: '1', word: '管辖' }, { type: '2', word: '体系' }];

/** The stock of this store, of the user's stores or of the dealer system, and how long it has been there. */
@Component({ selector: 'vehicle-figures', templateUrl: './vehicleFigures.html', styleUrl: './vehicleFigures.scss' })
export class VehicleFigures {
  /** Whether the user's menu has these figures. If not, they stay empty. */
  readonly granted = input.required<boolean>();
  readonly scope = model.required<string>();

  protected readonly scopes = SCOPES;
  protected readonly word = computed(() => SCOPES.find(({ type }) => type === this.scope())?.word);
  protected readonly cars = stockFigure<CarManagementFigures>(getCarManagement);
  protected readonly ages = stockFigure<InStockFigures>(getInStockExplain);

  constructor() {
    effect(() => this.refresh());
  }

  refresh(): void {
    if (!this.granted()) {
      return;
    }
    const type = this.scope();
    const stores = type === '1' ? (storedStoreList() ?? []) : [storedStore()];
    const query = { dealerCode: stores.map(store => store?.code).join(), type };
    void this.cars.load(query);
    void this.ages.load(query);
  }

  /** Loads again what has failed, or is yesterday's. */
  retry(): void {
    this.cars.renew();
    this.ages.renew();
  }
}

/** If an answer lacks a figure, its old value stays. */
function stockFigure<T extends object>(request: (query: StockFiguresQuery) => Promise<ApiResponse<string>>) {
  const figures: Figure<Partial<T>, [StockFiguresQuery]> = figure(async query => {
    const { code, data } = await request(query);
    const result = code === 200 ? (JSON.parse(data) as StockResult<T>) : undefined;
    return { code: Number(result?.resultCode), data: { ...figures(), ...result?.data } };
  });
  return figures;
}
