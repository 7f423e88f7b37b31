import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import {
  getPotentialFollowInfo, type PotentialCustomerBody, type PotentialFollowInfo, type ProfileDetails, updatePotentialCustomer,
} from '#api/potential';
import { PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { sharedRecord } from '#data/sharedRecord';
import { isMobileNumber } from '#services/checks';
import { type Code, genderCodeOptions, genderLabel, intentLevelOptions, labelOf } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { guardEdits } from '#services/navigation/guardEdits';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';

interface EditPotentialParams {
  potentialCustomersId: Code;
  /** Only handed back to the page that opened this one. */
  userId?: Code;
  ORDER_TYPE?: string;
  /** These are results of the pages above. */
  potentialDetailsData?: ProfileDetails;
  carInfo?: CarInfo;
}

/** Changes a potential customer's profile. */
@Component({
  selector: 'page-editPotential',
  templateUrl: './editPotential.html',
  imports: [IonContent, IonHeader, LoadState, PickRow, SalesToolbar, TextRow],
})
export class EditPotential {
  readonly params = pageParams<EditPotentialParams>();
  private readonly stack = inject(PageStack);

  protected readonly formData = signal(readProfile({}));
  protected readonly change = changeIn(this.formData);
  protected readonly phoneIsFixed = this.params.ORDER_TYPE === 'Z50';
  protected readonly gender = computed(() => genderLabel(this.formData().gender));
  protected readonly intentionLevel = computed(() => labelOf(intentLevelOptions, this.formData().intentionLevel));
  /** A stored level counts even if it can't be chosen here, such as that of a customer who has ordered. */
  protected readonly isComplete = computed(() => {
    const { uname, phone, intentionLevel, modelVal } = this.formData();
    return !!(uname && phone && intentionLevel && modelVal);
  });
  private readonly potentialCustomersId = this.params.potentialCustomersId ?? '';
  private readonly shared = sharedRecord({
    request: () => getPotentialFollowInfo(this.potentialCustomersId),
    read: readProfile,
    record: this.formData,
    show: profile => this.formData.set(profile),
    keep: guardEdits(this.formData),
    together: [['brand', 'series', 'model', 'modelVal'], ['province', 'city', 'district']],
  });
  private custmerInfoChanged = false;

  protected readonly profile = firstLoad(refuse => this.shared.load(refuse));

  ionViewWillEnter(): void {
    const potentialDetailsData = takeOnce(this.params, 'potentialDetailsData');
    if (potentialDetailsData) {
      this.change({ potentialDetailsData });
    }
    const carInfo = takeOnce(this.params, 'carInfo');
    if (carInfo) {
      const { varietyId: brand = '', seriesId: series = '', model = '', modelName: modelVal = '' } = carInfo;
      this.change({ brand, series, model, modelVal });
    }
  }

  protected async pickerGender(): Promise<void> {
    const chosen = await pickOption(genderCodeOptions);
    if (chosen) {
      this.change({ gender: chosen.id });
    }
  }

  protected async pickerIntentionLevel(): Promise<void> {
    const chosen = await pickOption(intentLevelOptions);
    if (chosen) {
      this.change({ intentionLevel: chosen.id });
    }
  }

  protected pickerCarType(): void {
    void this.stack.push('ModelSelectionPage');
  }

  protected toPotentialDetails(): void {
    const { potentialDetailsData } = this.formData();
    void this.stack.push('PotentialDetails', { id: this.params.potentialCustomersId, potentialDetailsData });
  }

  protected readonly save = oneAtATime(async () => {
    if (!isMobileNumber(this.formData().phone ?? '')) {
      toast.warn('手机号格式不正确请重新输入!');
      return;
    }
    if (!this.isComplete()) {
      return;
    }
    if (await this.shared.save(profile => updatePotentialCustomer(this.potentialCustomersId, sentProfile(profile)))) {
      this.custmerInfoChanged = true;
      toast.success('保存成功');
      await this.stack.closeAfter(800);
    }
  });

  protected back(): void {
    if (this.custmerInfoChanged) {
      this.stack.handBack({ needRefresh: true, userId: this.params.userId });
    }
    void this.stack.back();
  }
}

/** The form's record. Missing fields stay missing and null stays null, so that the save doesn't change them. */
function readProfile(info: PotentialFollowInfo) {
  const potentialDetailsData: ProfileDetails = {
    familyCon: info.FAMILY_CON,
    postName: info.POST_NAME,
    availCar: info.AVAIL_CAR,
    availCarColor: info.AVAIL_CARCOLOR,
    availCarYear: info.AVAIL_CARYEAR,
    availCarmile: info.AVAIL_CARMILE,
    isUsedCar: info.IS_USED_CAR,
    competitor: info.COMPETITOR,
    showPoint: info.SHOW_POINT,
    avocation: info.AVOCATION,
    province: info.PROVINCE,
    city: info.CITY,
    district: info.DISTRICT,
    address: info.ADDRESS,
  };
  return {
    uname: info.CUSTOMER_NAME,
    gender: info.GENDER,
    wx: info.OPEN_ID,
    phone: info.MOBILE_PHONE,
    intentionLevel: info.INTENT_LEVEL,
    customerSource: info.THREE_LEVEL_LABEL,
    brand: info.INTENT_SERIES_ID,
    series: info.INTENT_MODEL_ID,
    model: info.INTENT_PACKAGE_ID,
    modelVal: info.CONFIG_NAME,
    potentialDetailsData,
  };
}

type Profile = ReturnType<typeof readProfile>;

function sentProfile({ uname = '', phone = '', brand, series, model, ...form }: Profile): PotentialCustomerBody {
  return {
    customerName: uname,
    gender: String(form.gender ?? ''),
    openId: form.wx,
    mobilePhone: phone,
    intentLevel: String(form.intentionLevel),
    customerFrom: form.customerSource,
    CONFIG_NAME: model,
    intentList: [{ intentBrandId: brand, intentSeriesId: series, intentModelId: model }],
    ...form.potentialDetailsData,
  };
}
