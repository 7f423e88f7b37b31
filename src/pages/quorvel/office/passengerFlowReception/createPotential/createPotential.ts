import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ProfileDetails } from '#api/potential';
import { addPotentialCustomer, type ReceptionRecord } from '#api/reception';
import { FormRow, PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { Submit } from '#data/submit';
import { isMobileNumber } from '#services/checks';
import { genderCodeOptions, genderLabel, intentLevelOptions, labelOf } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';

interface CreatePotentialParams {
  /** The saved visit. */
  data: Partial<ReceptionRecord>;
  /** These two are results of the pages above. */
  carInfo?: CarInfo;
  potentialDetails?: ProfileDetails;
}

/** The source is always the same, since these customers have come into the store. */
const SOURCE = '自然到店';

/** Creates a potential customer from the visitor of a saved reception. */
@Component({
  selector: 'page-CreatePotential',
  templateUrl: './createPotential.html',
  imports: [FormRow, IonContent, IonHeader, PickRow, SalesToolbar, TextRow],
})
export class CreatePotential {
  readonly params = pageParams<CreatePotentialParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected readonly customerSource = SOURCE;
  protected readonly formData = signal(newCustomer(this.params.data));
  protected readonly change = changeIn(this.formData);
  /** Name of the vehicle. Only its ids are sent. */
  protected readonly intentionModelVal = signal('');
  protected readonly gender = computed(() => genderLabel(this.formData().gender));
  protected readonly intentionLevel = computed(() => labelOf(intentLevelOptions, this.formData().intentLevel));
  protected readonly isComplete = computed(() => {
    const { name, gender, mobileNo, intentLevel, remark } = this.formData();
    return [name, gender, mobileNo, intentLevel, this.intentionModelVal(), remark].every(value => value);
  });

  constructor() {
    this.stack.backPosition = this.stack.positionUnder('FlowDetails');
  }

  ionViewWillEnter(): void {
    const carInfo = takeOnce(this.params, 'carInfo');
    if (carInfo) {
      const { varietyId: intentBrandId = '', seriesId: intentSeriesId = '', model: intentModelId = '', modelName = '' } = carInfo;
      this.change({ intentBrandId, intentSeriesId, intentModelId });
      this.intentionModelVal.set(modelName);
    }
    const details = takeOnce(this.params, 'potentialDetails');
    if (details) {
      this.change({ details });
    }
  }

  protected async pickerGender(): Promise<void> {
    const gender = await pickOption(genderCodeOptions, this.formData().gender);
    if (gender) {
      this.change({ gender: gender.id });
    }
  }

  protected async pickerIntentionLevel(): Promise<void> {
    const level = await pickOption(intentLevelOptions, this.formData().intentLevel);
    if (level) {
      this.change({ intentLevel: level.id });
    }
  }

  protected pickerCar(): void {
    void this.stack.push('ModelSelectionPage');
  }

  protected toPotentialDetails(): void {
    void this.stack.push('PotentialDetails', { id: null, potentialDetailsData: this.formData().details });
  }

  protected readonly save = oneAtATime(async () => {
    const customer = this.formData();
    if (!isMobileNumber(customer.mobileNo)) {
      toast.warn('手机号格式不正确请重新输入！');
    } else if (this.isComplete()) {
      const answer = await this.submit.send(addPotentialCustomer({ ...customer, passengerSource: SOURCE }), { always: true });
      if (answer) {
        toast.success(answer.msg);
        await this.stack.closeAfter(0, this.stack.backPosition);
      }
    }
  });
}

/** Starts with the data of the reception. An unknown gender code is dropped, so that the user has to choose one. */
function newCustomer({ id, passenger }: Partial<ReceptionRecord> = {}) {
  return {
    receptionRecordId: id ?? '',
    name: passenger?.name ?? '',
    gender: genderLabel(passenger?.gender) ? String(passenger?.gender) : '',
    age: passenger?.age as string | number | undefined,
    wechatId: passenger?.wechatId ?? '',
    mobileNo: passenger?.mobileNo ?? '',
    faceImageUrl: passenger?.faceImageUrl,
    intentLevel: '',
    intentBrandId: '' as string | number,
    intentSeriesId: '' as string | number,
    intentModelId: '' as string | number,
    remark: '',
    details: undefined as ProfileDetails | undefined,
  };
}
