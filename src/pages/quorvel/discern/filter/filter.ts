import { Component, computed, inject, linkedSignal, output, signal, WritableSignal } from '@angular/core';
import { getStoreKpiDealerInfo, getStoreKpiSeriesInfo, getStoreKpiWarehouseInfo, type InsightWarehouse } from '#api/insight';
import { MenuButtons } from '#components/menuButtons';
import { type Figure, figure } from '#data/figure';
import { Insight } from '../insight';
import { channelChoices, type Choice, leavesOf, pickedOf, seriesChoices, storeChoices, tapped } from './picks';

/** What a button of the bar opens: columns, from the widest choice to the narrowest. */
interface Panel {
  label: string;
  titles: string[];
  choices(): Choice[];
  /** The key that is picked in each column. */
  picks: WritableSignal<string[]>;
}

const panelOf = (label: string, titles: string[], choices: () => Choice[]): Panel => ({ label, titles, choices, picks: signal([]) });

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

  private readonly insight = inject(Insight);
  private readonly cities = lasting(figure(getStoreKpiDealerInfo));
  private readonly brands = lasting(figure(() => getStoreKpiSeriesInfo()));
  private readonly warehouses = lasting(figure(getStoreKpiWarehouseInfo));

  private readonly storePanel = panelOf('门店', ['城市', '门店'], () => storeChoices(this.cities() ?? {}));
  private readonly seriesPanel = panelOf('车系', ['车标', '车型平台', '车系'], () => seriesChoices(this.brands() ?? []));
  private readonly channelPanel = panelOf('渠道', ['平台', '主渠道', '分渠道', '子渠道'], () => channelChoices);
  /** It has a single list instead, in which any number can be picked. */
  protected readonly warehousePanel = panelOf('仓库', [], () => []);
  private confirmedWarehouses: string[] = [];

  protected readonly panels = computed(() => {
    const tab = this.insight.tabIndex();
    return [this.storePanel, ...(tab === 2 ? [this.warehousePanel] : []), ...(tab > 2 ? [this.channelPanel] : []), this.seriesPanel];
  });
  protected readonly open = signal<Panel | undefined>(undefined);
  /** The open panel, if the tab that is shown now has it. */
  protected readonly shown = computed(() => this.panels().find(offered => offered === this.open()));
  protected readonly columns = computed(() => {
    const panel = this.shown();
    if (!panel) {
      return [];
    }
    const picked = pickedOf(panel.choices(), panel.picks());
    return panel.titles.map((title, column) => ({
      title, rows: column ? (picked[column - 1]?.below ?? []) : panel.choices(), picked: picked[column],
    }));
  });
  protected readonly warehouseList = computed(() => {
    const stores = this.storePanel.choices().flatMap(({ below = [] }) => below);
    return (this.warehouses() ?? []).map(row => ({
      row, key: keyOf(row), store: stores.find(({ key }) => key === row.dealer_code)?.text ?? row.dealer_code,
    }));
  });

  load(): void {
    const dealerCodes = this.insight.dealerCodeListStr;
    void this.cities.load({ dealerCodes });
    void this.brands.load();
    void this.warehouses.load({ dealerCodes });
  }

  protected showOrHide(panel: Panel): void {
    this.open.update(open => (open === panel ? undefined : panel));
    if (panel === this.warehousePanel) {
      panel.picks.set(this.confirmedWarehouses);
    }
  }

  protected hideMask(): void {
    this.open.set(undefined);
  }

  protected click(column: number, key: string): void {
    this.open()?.picks.update(picks => tapped(picks, column, key));
  }

  protected clickWarehouse(key: string): void {
    this.warehousePanel.picks.update(keys => (keys.includes(key) ? keys.filter(other => other !== key) : [...keys, key]));
  }

  protected resest(): void {
    this.open()?.picks.set([]);
  }

  protected comfirm(): void {
    const chosen = ({ choices, picks }: Panel) => leavesOf(choices(), picks()).join();
    this.confirmedWarehouses = this.warehousePanel.picks();
    Object.assign(this.insight.params, {
      warehouse: this.confirmedWarehouses.flatMap(picked => (this.warehouses() ?? []).filter(row => keyOf(row) === picked))
        .map(row => ({ ...row, dealerCode: row.dealer_code, warehouseCode: row.warehouse_code })),
      dealerCodes: chosen(this.storePanel) || this.insight.dealerCodeListStr,
      series: chosen(this.seriesPanel),
      channel: chosen(this.channelPanel),
    });
    this.hideMask();
    this.applied.emit();
  }
}
