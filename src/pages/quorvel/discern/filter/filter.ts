import { Component, computed, inject, linkedSignal, output, signal } from '@angular/core';
import { getStoreKpiDealerInfo, getStoreKpiSeriesInfo, getStoreKpiWarehouseInfo, type InsightWarehouse } from '#api/insight';
import { MenuButtons } from '#components/menuButtons';
import { type Figure, figure } from '#data/figure';
import { Insight } from '../insight';
import { channelChoices, leavesOf, pickedOf, seriesChoices, storeChoices, tapped } from './picks';

const STORES = 1;
const WAREHOUSES = 2;
const SERIES = 3;
const CHANNELS = 4;

const keyOf = ({ dealer_code, warehouse_code }: InsightWarehouse) => `${dealer_code} ${warehouse_code}`;

/** Keeps a list after a change of store until the new one has been loaded: what was chosen in it still counts. */
function lasting<List, A extends unknown[]>(list: Figure<List, A>) {
  const held = linkedSignal<List | undefined, List | undefined>({ source: list, computation: (served, before) => served ?? before?.value });
  return Object.assign(held, { load: list.load });
}

/** The filter bar with its panels. The choices take effect with "确定". */
@Component({ selector: 'insight-filter', templateUrl: './filter.html', styleUrl: './filter.scss', imports: [MenuButtons] })
export class InsightFilter {
  readonly applied = output();

  /** The open panel, or 0. */
  protected readonly dropDownIndex = signal(0);
  protected readonly panels = computed(() => {
    const tab = this.insight.tabIndex();
    return [
      { index: STORES, label: '门店' },
      ...(tab === 2 ? [{ index: WAREHOUSES, label: '仓库' }] : []),
      ...(tab > 2 ? [{ index: CHANNELS, label: '渠道' }] : []),
      { index: SERIES, label: '车系' },
    ];
  });
  protected readonly columns = computed(() => {
    const panel = this.dropDownIndex();
    if (!this.panels().some(({ index }) => index === panel) || panel === WAREHOUSES) {
      return [];
    }
    const choices = this.choices()[panel];
    const picked = pickedOf(choices, this.picks()[panel]);
    return TITLES[panel].map((title, column) => ({
      title, rows: column ? (picked[column - 1]?.below ?? []) : choices, picked: picked[column],
    }));
  });
  protected readonly showsWarehouses = computed(() => this.dropDownIndex() === WAREHOUSES && this.insight.tabIndex() === 2);
  protected readonly warehouseList = computed(() =>
    (this.warehouses() ?? []).map(row => ({ row, key: keyOf(row), store: this.storeNames()[row.dealer_code] ?? row.dealer_code })));
  protected readonly warehouseCache = signal<string[]>([]);

  private readonly insight = inject(Insight);
  private readonly cities = lasting(figure(getStoreKpiDealerInfo));
  private readonly brands = lasting(figure(() => getStoreKpiSeriesInfo()));
  private readonly warehouses = lasting(figure(getStoreKpiWarehouseInfo));
  private readonly choices = computed(() => ({
    [STORES]: storeChoices(this.cities() ?? {}), [SERIES]: seriesChoices(this.brands() ?? []), [CHANNELS]: channelChoices,
  }) as Record<number, typeof channelChoices>);
  private readonly storeNames = computed(() =>
    Object.fromEntries(this.choices()[STORES].flatMap(({ below = [] }) => below).map(({ key, text }) => [key, text])));
  private readonly picks = signal<Record<number, string[]>>({ [STORES]: [], [SERIES]: [], [CHANNELS]: [] });
  private warehouseSelected: string[] = [];

  load(): void {
    const dealerCodes = this.insight.dealerCodeListStr;
    void this.cities.load({ dealerCodes });
    void this.brands.load();
    void this.warehouses.load({ dealerCodes });
  }

  protected showOrHide(panel: number): void {
    this.dropDownIndex.update(open => (open === panel ? 0 : panel));
    if (panel === WAREHOUSES) {
      this.warehouseCache.set(this.warehouseSelected);
    }
  }

  protected hideMask(): void {
    this.dropDownIndex.set(0);
  }

  protected click(column: number, key: string): void {
    const panel = this.dropDownIndex();
    this.picks.update(picks => ({ ...picks, [panel]: tapped(picks[panel], column, key) }));
  }

  protected clickWarehouse(key: string): void {
    this.warehouseCache.update(keys => (keys.includes(key) ? keys.filter(other => other !== key) : [...keys, key]));
  }

  protected resest(): void {
    if (this.dropDownIndex() === WAREHOUSES) {
      this.warehouseCache.set([]);
    } else {
      this.picks.update(picks => ({ ...picks, [this.dropDownIndex()]: [] }));
    }
  }

  protected comfirm(): void {
    const chosen = (panel: number) => leavesOf(this.choices()[panel], this.picks()[panel]).join();
    this.warehouseSelected = this.warehouseCache();
    Object.assign(this.insight.params, {
      warehouse: this.warehouseSelected.flatMap(picked => (this.warehouses() ?? []).filter(row => keyOf(row) === picked))
        .map(row => ({ ...row, dealerCode: row.dealer_code, warehouseCode: row.warehouse_code })),
      dealerCodes: chosen(STORES) || this.insight.dealerCodeListStr,
      series: chosen(SERIES),
      channel: chosen(CHANNELS),
    });
    this.hideMask();
    this.applied.emit();
  }
}

const TITLES: Record<number, string[]> = {
  [STORES]: ['城市', '门店'],
  [SERIES]: ['车标', '车型平台', '车系'],
  [CHANNELS]: ['平台', '主渠道', '分渠道', '子渠道'],
};
