import { computed, effect, inject, signal, type WritableSignal } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { getRegionByAddress, getVehicleColors, recognizeExitEntryPermit, recognizeIdCard } from '#api/lookups';
import { getActivityOffers, getPaymentOptional, getServicePackage, type OrderRecord } from '#api/orders';
import { type RegionNames, regionText } from '#components/regionRow';
import { figure } from '#data/figure';
import { birthdayFromIdNumber } from '#services/checks';
import { type Code, labelOf, orderDictionaries, sameCode } from '#services/codeDictionaries';
import { CertificateType, Gender } from '#services/codes';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { pickDate, pickOne, pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { isDirectStore, isFranchiseStore } from '#services/session/sessionStore';
import { type FormKind, hasRegion, hasRequired, isPaidOffline } from './rules';

/** Data recognised in the picture of a certificate. */
interface Papers {
  number: string;
  address: string;
  name: string;
  sex: string;
}

/** The record of an order while the user edits it, and the choices of its rows. */
export class OrderForm {
  readonly record: WritableSignal<OrderRecord>;
  /** Province, city and county as one text. Unlike `regionText` it also shows a region that lacks one of them. */
  readonly region: WritableSignal<string>;
  readonly directStore = isDirectStore();
  readonly franchiseStore = isFranchiseStore();
  /** Code of the vehicle's series, by which a direct store's services are requested. A new order starts with the model's name instead. */
  readonly series: WritableSignal<string | undefined>;
  readonly colors = offered(getVehicleColors, () => [this.record().model]);
  readonly extras = {
    optionalList: offered(getPaymentOptional, () => [this.isDirect && this.record().dealerCode, this.record().modelName]),
    activityOffersList: offered(getActivityOffers, () => [this.isDirect && this.record().dealerCode, this.record().modelName]),
    servicePackageList: offered(getServicePackage, () => [this.isDirect && this.record().dealerCode, this.series()]),
  };

  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly params = pageParams<{ carInfo?: CarInfo }>();
  readonly kind: FormKind;
  readonly isAgreement: boolean;

  /** Whether everything but the names of the region is filled in. */
  private readonly isNearlyComplete = computed(() => {
    const order = this.record();
    return hasRequired(order, this.kind, this.directStore) && (this.isAgreement || !!this.region());
  });
  readonly complete = computed(() => this.isNearlyComplete() && hasRegion(this.record()));

  /** With another form as `shared`, both edit the same record. */
  constructor(kind: FormKind, shared?: OrderForm) {
    this.kind = kind;
    this.isAgreement = kind === 'agreement';
    const { record, region, series } = shared ?? { record: signal({}), region: signal(''), series: signal(undefined) };
    this.record = record;
    this.region = region;
    this.series = series;
  }

  /** Whether the form has the rows of direct stores. Agreements never have them. */
  get isDirect(): boolean {
    return this.directStore && !this.isAgreement;
  }

  show(order: OrderRecord): void {
    this.record.set(order);
    this.region.set(regionText(order));
    this.series.update(series => series ?? order.seriseCode);
  }

  change(values: OrderRecord): void {
    this.record.update(order => ({ ...order, ...values }));
  }

  /** Changes fields that are required. If only the names of the region are missing after that, a warning says so. */
  set(values: OrderRecord): void {
    this.change(values);
    this.verify();
  }

  verify(): boolean {
    if (!this.isAgreement && this.isNearlyComplete() && !hasRegion(this.record())) {
      toast.warn('请选择居住省市县区');
    }
    return this.complete();
  }

  /** Takes over the vehicle that the picker has handed back. */
  takeVehicle(): void {
    const car = takeOnce(this.params, 'carInfo');
    if (car?.model) {
      this.change({ model: car.model, modelName: car.modelName || this.record().modelName, color: '' });
      this.series.update(series => car.seriesCode || series);
    }
    this.verify();
  }

  pickModel(): void {
    void this.stack.push('ModelSelectionPage');
  }

  async pickType(): Promise<void> {
    const type = await pickOption(orderDictionaries.certificateTypeList, this.record().ctCode);
    if (type) {
      const emptied = { identity: '', address: '', positivePicture: '', negativePicture: '' };
      this.set({ ctCode: type.id, ...(this.kind !== 'newOrder' && emptied) });
    }
  }

  async pickColor(): Promise<void> {
    const colors = await this.colors();
    const chosen = await pickOne(colors, ({ color }) => color, colors.find(({ color }) => color === this.record().color));
    if (chosen) {
      this.set({ color: chosen.color, colorId: chosen.colorId });
    }
  }

  async pickUse(): Promise<void> {
    const use = await pickOption(orderDictionaries.vehicleUseList, this.record().vehicleUse);
    if (use) {
      this.set({ vehicleUse: use.id });
    }
  }

  async pickDay(): Promise<void> {
    const deliveringDate = await pickDate({ value: this.record().deliveringDate, min: todayString(), max: lastDayOfNextYear() });
    if (deliveringDate) {
      this.set({ deliveringDate });
    }
  }

  setChannel(subsPay: string): void {
    this.set({ subsPay, ...(!this.isAgreement && !isPaidOffline({ subsPay }) && { paymentIcons: '' }) });
  }

  setRegion(names: RegionNames): void {
    const { province, city, county } = names;
    this.region.set([province, city, county].join(' ').trim());
    this.set({ ...names });
  }

  label(list: keyof typeof orderDictionaries, field: keyof OrderRecord): string {
    return labelOf(orderDictionaries[list], this.record()[field] as string) ?? '';
  }

  /** Fills the form with the data in the picture of a certificate's front. What can't be read replaces nothing. */
  readonly recognise = async (picture: string): Promise<void> => {
    const papers = await readPapers(picture, this.record().ctCode).catch(() => undefined);
    if (!papers) {
      return;
    }
    const { number: identity, address } = papers;
    const cusBirthday = this.kind === 'newOrder' ? { cusBirthday: birthdayFromIdNumber(identity) } : {};
    this.set({ ...(identity && { identity, ...cusBirthday }), ...(address && { address }) });
    if (address) {
      await this.findRegion(address);
    }
    if (identity) {
      void this.takePerson(papers); // it may ask, for which the indicator must go
    }
  };

  private async takePerson({ name, sex }: Papers): Promise<void> {
    if (sex && !this.isAgreement) {
      this.change({ gender: sex === '男' ? Gender.male : Gender.female });
    }
    if (!name) {
      return;
    }
    const current = this.record().cusName?.trim();
    const isPermit = sameCode(this.record().ctCode, CertificateType.permit);
    if (isPermit || this.isAgreement) {
      this.set({ cusName: name });
    } else if (current && current !== name) {
      await this.loading.ended();
      if ((await this.stack.shown()) && (await ask('身份证识别出的姓名与当前姓名不一致，是否替换？', { yes: '替换' }))) {
        this.set({ cusName: name });
      }
    }
  }

  /** Finds the region in an address. The answer is dropped if the user has changed region or address meanwhile. */
  private async findRegion(text: string): Promise<void> {
    const place = () => JSON.stringify([this.record().address, this.region()]);
    const before = place();
    const answer = await getRegionByAddress(text).catch(() => undefined);
    const region = answer?.code === 200 ? answer?.data?.region : undefined;
    if (!region || place() !== before) {
      return;
    }
    const { provRegionName: province, cityRegionName: city, areaRegionName: county } = region;
    const names = { province: province ?? '', city: city ?? '', county: county ?? '' };
    const real = { realProvince: names.province, realCity: names.city, realCounty: names.county };
    this.change({ address: answer?.data.tmpAddress ?? '', ...(!this.isAgreement && real) });
    this.setRegion(names);
  }
}

/** Loads what is offered for a vehicle as soon as all arguments are known. The returned function loads it again if that has failed. */
function offered<T, A extends Code[]>(request: (...args: A) => Promise<ApiResponse<T[]>>, given: () => unknown[]): () => Promise<T[]> {
  const loading = inject(LoadingService);
  const list = figure(request);
  const wanted = computed(given, { equal: (a, b) => a.join() === b.join() });
  const load = async () => {
    if (wanted().every(Boolean)) {
      await list.load(...(wanted() as A));
    }
  };
  effect(() => void load());
  return async () => {
    if (!list()) {
      await loading.during(load(), '');
    }
    return list() ?? [];
  };
}

async function readPapers(picture: string, type: OrderRecord['ctCode']): Promise<Papers | undefined> {
  const image = encodeURIComponent(picture.replace('data:image/*;charset=utf-8;base64,', ''));
  if (sameCode(type, CertificateType.idCard)) {
    const { code, data } = await recognizeIdCard(image);
    const card = code === 200 ? data?.result : undefined;
    return card && { number: card.number ?? '', address: card.address ?? '', name: card.name ?? '', sex: card.sex ?? '' };
  }
  if (sameCode(type, CertificateType.permit)) {
    const { code, data } = await recognizeExitEntryPermit(image);
    const words = code === 200 ? data?.words_result : undefined;
    const read = (caption: string) => words?.[caption]?.words ?? '';
    return words && { number: read('公民身份号码'), address: read('住址'), name: read('姓名'), sex: read('性别') };
  }
  return undefined;
}
