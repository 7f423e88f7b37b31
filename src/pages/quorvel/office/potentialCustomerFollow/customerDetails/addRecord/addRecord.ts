import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { latest } from '#api/answers';
import {
  getEnableGroupCarCustomers, getNextFollowupDate, modifyFollowInfo, type PotentialCustomerDetail, queryCustomerDetailNew,
} from '#api/potential';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { pageMessages } from '#data/pageMessages';
import { Submit } from '#data/submit';
import { type Code, followUpChannelOptions, intentLevelOptions } from '#services/codeDictionaries';
import { formatDateByPattern } from '#services/dates';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate, pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import {
  followResults, groupCarOptions, handOverOf, isComplete, newEntry, reasons, receptionChannelOptions, shownRows, vehicleFields,
} from './followUp';

interface AddRecordParams {
  userId: Code;
  /** The open follow-up action that this record completes. */
  id?: Code;
  potentialCustomersId: Code;
  customerDetailsForm?: Partial<PotentialCustomerDetail>;
  /** Set if the record is the result of a reception. */
  receptionRecordId?: Code;
  /** Going back skips the reception form. */
  addRecordBack?: boolean;
  /** The customer's vehicle, or the picker's result. */
  carInfo?: CarInfo;
  /** The result of the picker for other makers: brand and series. */
  defeatModel?: string;
}

/** The form for a follow-up record. A group-car customer is handed over instead. */
@Component({
  selector: 'page-addRecord',
  templateUrl: './addRecord.html',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, LoadState, PickRow, PictureSlot, SalesToolbar],
})
export class AddRecord {
  readonly params = pageParams<AddRecordParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly loading = inject(LoadingService);
  private readonly messages = pageMessages();

  protected readonly formData = signal(newEntry(this.params));
  protected readonly change = changeIn(this.formData);
  protected readonly rows = computed(() => shownRows(this.formData()));
  protected readonly complete = computed(() => isComplete(this.formData()));
  /** The pictures, and an empty slot for the next one. */
  protected readonly pictures = computed(() => [...(this.formData().dmsFileUrls ?? []), ''].slice(0, 3));
  /** `undefined` until the store's setting is loaded. */
  protected readonly enableGroupCarCustomers = signal<boolean | undefined>(undefined);
  /** Empty until a date can be chosen. */
  protected readonly maxNextFollowupDate = signal('');
  protected readonly isDateAwaited = computed(() => !!this.formData().intentionLevel && !this.maxNextFollowupDate());

  protected readonly contactOptions = this.params.receptionRecordId ? receptionChannelOptions : followUpChannelOptions;
  protected readonly followResultArr = this.params.receptionRecordId ? followResults.slice(0, 2) : followResults;
  protected readonly groupCarOptions = groupCarOptions;
  protected readonly intentLevelOptions = intentLevelOptions;

  private readonly nextFollowupDate = latest(getNextFollowupDate);
  /** The level and the kind of result that the date was last requested for. */
  private datedFor = '';
  /** Saving waits for these two requests. */
  private readonly groupCar = this.askGroupCar();
  private date?: Promise<void>;
  protected readonly opening = firstLoad(() => this.findAction());

  constructor() {
    if (this.params.addRecordBack) {
      this.stack.backPosition = this.stack.positionUnder('FlowDetails');
    }
  }

  ionViewWillEnter(): void {
    if (this.opening.loaded()) {
      void this.findAction();
    }
    const vehicle = takeOnce(this.params, 'carInfo');
    if (vehicle) {
      this.change(vehicleFields(vehicle));
    }
    const competitorModel = takeOnce(this.params, 'defeatModel');
    if (competitorModel) {
      this.change({ competitorModel });
    }
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ userId: this.params.userId });
  }

  protected toggleFollowResult(followResult: string): void {
    this.change({ followResult });
    this.proposeDate();
  }

  protected toggleIntentionLevel(intentionLevel: string): void {
    this.change({ intentionLevel });
    this.proposeDate();
  }

  protected pickFollowDate(): Promise<void> {
    return this.pickDay('followDate', fromToday(1), this.maxNextFollowupDate());
  }

  protected pickArrivalTime(): Promise<void> {
    return this.pickDay('arrivalTime', fromToday(0), fromToday(0, 1));
  }

  protected async pickReason(field: keyof typeof reasons): Promise<void> {
    const reason = await pickOption(reasons[field], this.formData()[`${field}Id`]);
    if (reason) {
      this.change({ [field]: reason.value, [`${field}Id`]: reason.id });
    }
  }

  protected pickVehicle(pageParams: 'intention' | 'fail'): void {
    void this.stack.push('ModelSelectionPage', { pageParams });
  }

  protected pickCompetitor(): void {
    const { intentionBrand, intentionSeries } = this.formData();
    void this.stack.push('DefeatModelPage', { pageParams: 'fail', carInfo: { brandId: intentionBrand, serise: intentionSeries } });
  }

  protected setPicture(position: number, address?: string | null): void {
    this.change({ dmsFileUrls: this.pictures().map((held, place) => (place === position ? (address ?? '') : held)).filter(picture => picture) });
  }

  protected readonly save = oneAtATime(async () => {
    if (this.isDateAwaited() || this.enableGroupCarCustomers() === undefined) {
      await this.loading.during(Promise.all([this.date, this.groupCar]), '');
    }
    if (!this.complete() || !this.stack.onTop) {
      return;
    }
    const entry = this.formData();
    if (await this.submit.send(modifyFollowInfo({ ...entry, contactCode: entry.contact }), { busy: '', always: true })) {
      toast.success('保存成功！');
      this.stack.handBack({ addRecordFlg: true });
      await this.stack.closeAfter(0, this.stack.backPosition);
    }
  });

  /** Uses the vehicle of the customer's record, not the one chosen in this form. */
  protected allocation(): void {
    const { customerDetailsForm } = this.params;
    if (customerDetailsForm && this.complete()) {
      const data = { ...handOverOf(customerDetailsForm), allotUnionId: storedUnionId(), allotName: storedUserInfo()?.name };
      void this.stack.push('ClueAddressList', { pageOfFrom: 'addRecord', data });
    }
  }

  private async pickDay(field: 'followDate' | 'arrivalTime', min: string, max: string): Promise<void> {
    const day = await pickDate({ value: this.formData()[field], min, max });
    if (day) {
      this.change({ [field]: day });
    }
  }

  /** Requests the date for another level, or once the customer is coming to the store or no longer is. Else a date that was chosen stays. */
  private proposeDate(): void {
    const { intentionLevel, followResult, followDate } = this.formData();
    const datedFor = `${intentionLevel} ${followResult === '邀约到店'}`;
    if (intentionLevel && followResult !== '战败' && (datedFor !== this.datedFor || !followDate)) {
      this.datedFor = datedFor;
      this.date = this.findDate();
    }
  }

  private async findDate(): Promise<void> {
    this.change({ followDate: '' });
    this.maxNextFollowupDate.set('');
    const { potentialCustomersId, intentionLevel, followResult } = this.formData();
    const answer = await this.nextFollowupDate(potentialCustomersId ?? '', intentionLevel, followResult === '邀约到店').catch(() => null);
    if (answer === undefined) {
      return; // there is a newer request
    }
    const followDate = (answer && !this.messages.refuse(answer, 'error') && answer.data?.nextFollowupDate) || '';
    this.change({ followDate });
    this.maxNextFollowupDate.set(followDate || '2099-12-31');
  }

  /** Only some stores ask whether it is a group-car customer, and never after a reception. */
  private async askGroupCar(): Promise<void> {
    const answer = this.params.receptionRecordId ? undefined : await getEnableGroupCarCustomers().catch(() => undefined);
    const asks = answer?.code === 200 && answer.data?.[0]?.config === 'true';
    this.enableGroupCarCustomers.set(asks);
    if (!asks) {
      this.change({ groupCarCustomers: 2 });
    }
  }

  /** If the page was opened without the id of the open action, it is in the customer's record. */
  private async findAction(): Promise<boolean> {
    const answer = this.formData().id ? undefined : await queryCustomerDetailNew(this.params.userId ?? '').catch(() => undefined);
    if (answer?.code === 200) {
      this.change({ id: answer?.data?.ACTION_ID ?? null });
    }
    return true;
  }
}

function fromToday(days: number, years = 0): string {
  const today = new Date();
  return formatDateByPattern(new Date(today.getFullYear() + years, today.getMonth(), today.getDate() + days), 'YYYY-mm-dd');
}
