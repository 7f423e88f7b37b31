import { Component, computed, inject, OnInit, signal } from '@angular/core';
import { IonContent, IonFooter } from '@ionic/angular';
import { getOnlineOrderPlatformList } from '#api/identity';
import { getDealerEmployeesNew } from '#api/lookups';
import { DateRange } from '#components/dateRange';
import { MenuButtons } from '#components/menuButtons';
import { SalesSearch } from '#components/salesSearch';
import { sameCode, textOptions } from '#services/codeDictionaries';
import { toast } from '#services/dialogs/toast';
import type { FilterResult, FilterStart, ScreenData, ScreenParamData } from '#services/navigation/filter';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedRole, storedStore, storedUnionId } from '#services/session/sessionStore';
import { rangeToSend } from './range';
import { type Choice, type Section, sections } from './sections';

/** What the user chose last, on whatever page: the next drawer shows it again. */
let memory = { unionId: storedUnionId(), chosen: new WeakSet<Choice>() };

function forget(): void {
  memory = { unionId: storedUnionId(), chosen: new WeakSet() };
}

/** The filter drawer of the list pages. */
@Component({
  selector: 'page-screen-view',
  templateUrl: './screenView.html',
  styleUrl: './screenView.scss',
  imports: [DateRange, IonContent, IonFooter, MenuButtons, SalesSearch],
})
export class ScreenViewPage implements OnInit {
  readonly params = pageParams<FilterStart & { paramData: ScreenParamData }>();

  protected readonly paramData = this.params.paramData ?? {};
  protected readonly startTime = signal(this.params.screenData?.startTime ?? '');
  protected readonly endTime = signal(this.params.screenData?.endTime ?? '');
  protected readonly followQry = signal(this.params.screenData?.followQry ?? '');
  protected readonly serchContent = signal('');
  protected readonly carInfo = signal<FilterStart['carInfo']>(undefined);
  protected readonly carName = computed(() => {
    const car = this.carInfo() || {};
    return car.modelName || car.seriesName || car.varietyName;
  });

  /** The options that the server has. */
  private readonly served = signal<Partial<Record<Section['name'], Choice[]>>>({});
  private readonly sections = computed(() =>
    sections.map(section => ({
      ...section,
      title: (section.titleIn && this.paramData[section.titleIn]) || section.title,
      options: section.options ?? this.served()[section.name] ?? [],
    })),
  );
  protected readonly shown = computed(() =>
    this.sections().filter(({ name, options }) => this.paramData[name] && (name !== 'onlineOrderPlatform' || options.length)),
  );

  private readonly stack = inject(PageStack);
  /** Outside the manager view users can only filter by themselves. */
  private consultantLocked = false;

  ngOnInit(): void {
    if (memory.unionId !== storedUnionId()) {
      forget();
    }
    if (this.paramData.consultant) {
      void this._getSaleConsultantsList();
    }
    if (this.paramData.onlineOrderPlatform) {
      void this._getOnlineOrderPlatformList();
    }
  }

  /** Also on the way back from the vehicle picker, which leaves its choice in the parameters. */
  ionViewWillEnter(): void {
    this.carInfo.set(this.params.carInfo);
  }

  protected isChosen(option: Choice): boolean {
    return memory.chosen.has(option);
  }

  protected toggle({ name, options = [], single }: Section, option: Choice): void {
    if (name === 'consultant' && this.consultantLocked) {
      toast.warn('请切换到经理角色进行操作');
      return;
    }
    const wasChosen = this.isChosen(option);
    (single ? options : [option]).forEach(other => memory.chosen.delete(other));
    if (!wasChosen) {
      memory.chosen.add(option);
    }
  }

  protected chooseCar(): void {
    this.params.carInfo = undefined; // so that the vehicle is empty if the user leaves the picker without a choice
    void this.stack.push('ModelSelectionPage', { isNotInitModel: true });
  }

  protected reset(): void {
    [this.startTime, this.endTime, this.followQry, this.carInfo].forEach(field => field.set(''));
    this.params.carInfo = ''; // the page reads it again when one above it closes
    forget();
  }

  protected closeMenu(): void {
    const range = rangeToSend({ startTime: this.startTime(), endTime: this.endTime(), followQry: this.followQry() });
    if (typeof range === 'string') {
      toast.warn(range);
      return;
    }
    const chosen = this.sections()
      .filter(({ result }) => result)
      .map(({ result, options }) => [result, options.filter(option => this.isChosen(option)).map(({ id }) => id)]);
    const screenData = { ...range, serchContent: this.serchContent().trim(), ...Object.fromEntries(chosen) } as ScreenData;
    void this.stack.dismiss({ screenData, carInfo: this.carInfo() } satisfies FilterResult);
  }

  private async _getSaleConsultantsList(): Promise<void> {
    const { code, data } = await getDealerEmployeesNew(storedStore()?.code ?? '', 'sales_vehicle,quorvel_clue_clean', true);
    if (code !== 200) {
      return;
    }
    const consultant = (data ?? []).map(({ unionId, userName }) => ({ id: unionId, value: userName }));
    const own = consultant.find(({ id }) => sameCode(storedUnionId(), id));
    if (own && storedRole() !== 'sales_manager' && !this.paramData.consultantCheckboxFlg) {
      memory.chosen.add(own);
      this.consultantLocked = true;
    }
    this.served.update(served => ({ ...served, consultant }));
  }

  private async _getOnlineOrderPlatformList(): Promise<void> {
    const { code, data } = await getOnlineOrderPlatformList();
    if (code === 200) {
      const onlineOrderPlatform = textOptions(...(data ?? []).map(({ name }) => name));
      this.served.update(served => ({ ...served, onlineOrderPlatform }));
    }
  }
}
