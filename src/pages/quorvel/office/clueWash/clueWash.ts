import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { activateClue, getClueDetail, getCurDateTime, saveClueFollow } from '#api/leads';
import { ChoiceChips } from '#components/choiceChips';
import { ContactWays } from '#components/customer/contactWays';
import { FollowUps } from '#components/customer/followUps';
import { CustomerLabels } from '#components/customer/labels';
import { showRepeatClues } from '#components/customer/repeatClues';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { regionChoice } from '#data/regions';
import { Submit } from '#data/submit';
import {
  clueValidityOptions, type Code, genderCodeOptions, intentLevelOptions, invalidClueReasonOptions, options,
} from '#services/codeDictionaries';
import { ClueValidity } from '#services/codes';
import type { Person } from '#services/contact/contact';
import { localTime, todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate, pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedNationalClueClean, storedUnionId } from '#services/session/sessionStore';
import { formOf, isComplete, numberOf, reasonOf, regionFields, shownRows, vehicleFields, type WashForm, washRecordOf } from './wash';

interface ClueWashParams {
  id: Code;
  tel?: string;
  /** The lead can be viewed, but not changed. */
  detail?: boolean;
  /** An invalid lead becomes valid again. */
  activation?: boolean;
  /** The picker's result. */
  carInfo?: CarInfo;
}

const results = options(...clueValidityOptions.map(({ value, text }): [string, string] => [value, text]));

/** Washes a lead: the consultant reaches the customer and records what came of it. */
@Component({
  selector: 'page-clue-wash',
  templateUrl: './clueWash.html',
  styleUrl: './clueWash.scss',
  imports: [
    ChoiceChips, ContactWays, CustomerLabels, FollowUps, FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar, TextRow,
  ],
})
export class ClueWashPage {
  readonly params = pageParams<ClueWashParams>();
  private readonly id = this.params.id ?? '';
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected readonly formData = signal<WashForm>({ id: '' });
  protected readonly change = changeIn(this.formData);
  protected readonly rows = computed(() => shownRows(this.formData()));
  protected readonly ready = computed(() => isComplete(this.formData()));
  protected readonly isValid = computed(() => this.formData().clean_result === ClueValidity.valid);
  protected readonly region = computed(() => {
    const { province, city, county } = this.formData();
    return [province, city, county].filter(Boolean).join(' ');
  });
  protected readonly person = computed((): Person => {
    const clue = this.formData();
    return {
      customerName: clue.customerName,
      mobilePhone: clue.tel,
      age: clue.age,
      gender: clue.gender,
      consultantName: clue.CONSULTANT_NAME,
      source: clue.CUSTOMER_FROM,
      createdTime: clue.PLAN_ACTION_DATE,
      intentLevel: clue.INTENT_LEVEL_NAME,
      modelName: clue.MODEL_NAME,
    };
  });
  protected readonly washResultList = this.params.activation ? results.slice(0, 1) : results;
  protected readonly genderOptions = genderCodeOptions;
  protected readonly levelOptions = intentLevelOptions;

  private readonly enableNationalClueClean = storedNationalClueClean() === 'true';
  private readonly outsideRegions = regionChoice({ outside: true });
  private readonly regions = regionChoice();
  /** Pending while the date of the next call is asked for. Only the save waits for it. */
  private dated = Promise.resolve();

  protected readonly clue = firstLoad(async refuse => {
    const answer = await getClueDetail(this.id);
    if (refuse(answer, 'error') || !answer.data) {
      return false;
    }
    this.formData.set(formOf(answer.data));
    this.dated = this.findNextDate();
    return true;
  });

  constructor() {
    if (!this.params.detail) {
      void this.outsideRegions.load();
      if (this.enableNationalClueClean) {
        void this.regions.load();
      }
    }
  }

  ionViewWillEnter(): void {
    const vehicle = takeOnce(this.params, 'carInfo');
    if (vehicle && Object.keys(vehicle).length) {
      this.change(vehicleFields(vehicle));
    }
  }

  protected chooseResult(result?: string): void {
    this.change({ clean_result: result });
    this.dated = this.findNextDate();
  }

  protected readonly clueOfSource = oneAtATime(() => showRepeatClues(this.formData().id, this.stack));

  protected pickerCar(): void {
    void this.stack.push('ModelSelectionPage');
  }

  protected async pickArrival(): Promise<void> {
    const expectedNextDate = await pickDate({ value: this.formData().expectedNextDate, min: todayString() });
    if (expectedNextDate) {
      this.change({ expectedNextDate });
    }
  }

  protected async pickReason(): Promise<void> {
    const reason = await pickOption(invalidClueReasonOptions, reasonOf(this.formData()));
    if (reason) {
      this.change({ invalidReason: reason.value });
    }
  }

  protected async pickRegion(): Promise<void> {
    const region = await this.outsideRegions.choose({ noArea: '不选择', noProvince: '无意向省市区' });
    if (region) {
      this.change(regionFields(region));
    }
  }

  protected readonly save = oneAtATime(async (toMe: boolean) => {
    if (!this.checks()) {
      return;
    }
    const request = this.params.activation ? activateClue : saveClueFollow;
    const saved = this.dated.then(() => request(washRecordOf(this.formData(), toMe ? numberOf(storedUnionId()) : '')));
    const answer = await this.submit.send(saved, { busy: '' });
    if (answer) {
      toast.success(answer.msg);
      await this.stack.closeAfter(0);
    }
  });

  /** Gives the lead to a colleague. If the store washes leads for the whole country, the user first chooses the colleague's region. */
  protected readonly assign = oneAtATime(async () => {
    if (this.enableNationalClueClean ? !this.ready() : !this.checks()) {
      return;
    }
    const region = this.enableNationalClueClean ? await this.regions.choose({ noArea: '不选择' }) : undefined;
    if (region || !this.enableNationalClueClean) {
      await this.stack.push('ClueAddressList', {
        pageOfFrom: 'clueWash',
        createPotentialCustomerData: washRecordOf(this.formData(), ''),
        activation: this.params.activation,
        city: region?.city.id,
        county: region?.area.id,
      });
    }
  });

  /** For a pending lead the server sets the date of the next call. */
  private async findNextDate(): Promise<void> {
    if (this.formData().clean_result === ClueValidity.pending) {
      const nextDate = localTime((await getCurDateTime().catch(() => undefined))?.data, 'YYYY-mm-dd');
      if (nextDate) {
        this.change({ nextDate });
      }
    }
  }

  private checks(): boolean {
    if (!this.ready()) {
      toast.warn('请填写必填项！');
    }
    return this.ready();
  }
}
