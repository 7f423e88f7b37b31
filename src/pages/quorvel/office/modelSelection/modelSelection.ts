import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getVehicleModels, getVehicleSeries, VehicleModel, VehicleSeries, VehicleVariety } from '../../../../api/salesApi';
import { ListTabs } from '../../../../components/listTabs';
import { SalesToolbar } from '../../../../components/salesToolbar';
import { brandOptions } from '../../../../services/codeDictionaries';
import type { CarInfo } from '../../../../services/filter';
import { PageStack } from '../../../../services/pageStack';

/** The vehicle picker: a brand, one of its series and one of that series' models. */
@Component({
  selector: 'page-modelSelection',
  templateUrl: './modelSelection.html',
  styleUrl: '../vehicleColumns.scss',
  imports: [IonContent, IonHeader, ListTabs, SalesToolbar],
})
export class ModelSelectionPage {
  protected readonly brands = brandOptions.map(({ id, brand }) => ({ id: String(id), label: brand }));
  protected readonly navSegment = signal(this.brands[0]);
  protected readonly seriesList = computed(
    () => this.varieties().findLast(({ varietyName }) => varietyName === this.navSegment().label)?.seriesList ?? [],
  );
  protected readonly series = signal<VehicleSeries | undefined>(undefined);
  protected readonly modelList = signal<VehicleModel[]>([]);
  /** The model that was tapped. */
  protected readonly model = signal<VehicleModel | undefined>(undefined);

  private readonly stack = inject(PageStack);
  private readonly varieties = signal<VehicleVariety[]>([]);
  private carInfo?: CarInfo;

  constructor() {
    void this.load();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ pageParams: this.stack.params['pageParams'] ?? '', from: 'modelSelect', carInfo: this.carInfo });
  }

  protected navSegmentChanged(brand: (typeof this.brands)[0]): void {
    this.navSegment.set(brand);
    void this.seriesSelect(this.seriesList()[0]);
  }

  protected async seriesSelect(series?: VehicleSeries): Promise<void> {
    this.series.set(series);
    this.modelList.set([]);
    this.model.set(undefined);
    if (series) {
      const { data } = await getVehicleModels(series.seriesCode);
      if (series === this.series()) {
        this.modelList.set(data ?? []);
      }
    }
  }

  /** Without a tap the first model counts, unless the opener wants a series alone to be possible. */
  protected confirm(): void {
    const { id: varietyId, label: varietyName } = this.navSegment();
    const { seriesId = '', seriesCode = '', seriesName = '' }: Partial<VehicleSeries> = this.series() ?? {};
    const first = this.stack.params['isNotInitModel'] ? undefined : this.modelList()[0];
    const { modelId: model = '', modelName = '', modelCode = '' }: Partial<VehicleModel> = this.model() ?? first ?? {};
    this.carInfo = { varietyId, varietyName, seriesId, seriesCode, seriesName, model, modelName, modelCode };
    void this.stack.back();
  }

  private async load(): Promise<void> {
    const { data } = await getVehicleSeries();
    this.varieties.set(data ?? []);
    await this.seriesSelect(this.seriesList()[0]);
  }
}
