import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getVehicleModels, getVehicleSeries, VehicleModel, VehicleSeries, VehicleVariety } from '#api/potential';
import { ListTabs } from '#components/listTabs';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { brandOptions } from '#services/codeDictionaries';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack } from '#services/navigation/pageStack';

interface ModelSelectionParams {
  /** Returned to the opener unchanged. */
  pageParams?: string;
  /** Lets the user choose a series without a model. */
  isNotInitModel?: boolean;
}

/** The vehicle picker: a brand, one of its series and one of that series' models. */
@Component({
  selector: 'page-modelSelection',
  templateUrl: './modelSelection.html',
  styleUrl: '../../../../components/vehicleColumns.scss',
  imports: [IonContent, IonHeader, ListTabs, LoadState, SalesToolbar],
})
export class ModelSelectionPage {
  readonly params = pageParams<ModelSelectionParams>();
  protected readonly brands = brandOptions.map(({ id, brand }) => ({ id: String(id), label: brand }));
  protected readonly navSegment = signal(this.brands[0]);
  protected readonly seriesList = computed(() => {
    const variety = this.varieties().filter(({ varietyName }) => varietyName === this.navSegment().label).at(-1);
    return variety?.seriesList?.filter(({ seriesName }) => seriesName) ?? [];
  });
  protected readonly series = signal<VehicleSeries | undefined>(undefined);
  protected readonly modelList = signal<VehicleModel[]>([]);
  /** The model that was tapped. */
  protected readonly model = signal<VehicleModel | undefined>(undefined);

  private readonly stack = inject(PageStack);
  private readonly varieties = signal<VehicleVariety[]>([]);
  /** The user has tapped "保存" before everything was loaded that it needs. Choosing another series cancels that. */
  protected readonly waiting = signal(false);
  private carInfo?: CarInfo;
  protected readonly models = firstLoad(refuse => this.loadModels(refuse));
  protected readonly vehicles = firstLoad(async refuse => {
    const answer = await getVehicleSeries();
    if (refuse(answer, 'error')) {
      return false;
    }
    this.varieties.set(answer.data ?? []);
    this.show(this.seriesList()[0]);
    return true;
  });
  private readonly needed = this.params.isNotInitModel ? [this.vehicles] : [this.vehicles, this.models];
  private readonly pending = computed(() => this.needed.some(({ loaded, failed }) => !loaded() && !failed()));

  constructor() {
    effect(() => {
      if (this.waiting() && !this.pending()) {
        this.waiting.set(false);
        untracked(() => this.needed.every(({ loaded }) => loaded()) && this.confirm());
      }
    });
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ pageParams: this.params.pageParams ?? '', from: 'modelSelect', carInfo: this.carInfo });
  }

  protected navSegmentChanged(brand: (typeof this.brands)[0]): void {
    this.navSegment.set(brand);
    this.seriesSelect(this.seriesList()[0]);
  }

  protected seriesSelect(series?: VehicleSeries): void {
    this.waiting.set(false);
    this.show(series);
  }

  /** Takes the first model if the user hasn't chosen one. Without a model only `isNotInitModel` lets the series be taken. */
  protected confirm(): void {
    if (this.pending()) {
      this.waiting.set(true);
      return;
    }
    const { id: varietyId, label: varietyName } = this.navSegment();
    const { seriesId = '', seriesCode = '', seriesName = '' }: Partial<VehicleSeries> = this.series() ?? {};
    const first = this.params.isNotInitModel ? undefined : this.modelList()[0];
    const { modelId: model = '', modelName = '', modelCode = '' }: Partial<VehicleModel> = this.model() ?? first ?? {};
    if (!model && !this.params.isNotInitModel) {
      toast.warn('请选择车型');
      return;
    }
    this.carInfo = { varietyId, varietyName, seriesId, seriesCode, seriesName, model, modelName, modelCode };
    void this.stack.back();
  }

  private show(series?: VehicleSeries): void {
    this.series.set(series);
    this.modelList.set([]);
    this.model.set(undefined);
    void this.models.again();
  }

  private async loadModels(refuse: Refuse): Promise<boolean> {
    const series = this.series();
    const answer = series && (await getVehicleModels(series.seriesCode).catch(() => null));
    if (series !== this.series()) {
      return false; // another series has been chosen meanwhile
    }
    this.modelList.set((answer?.data ?? []).filter(({ modelName }) => modelName));
    return answer !== null && !(answer && refuse(answer, 'error'));
  }
}
