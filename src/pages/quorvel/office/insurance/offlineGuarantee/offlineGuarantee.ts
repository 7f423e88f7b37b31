import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getInsuranceCompanies, getInsuranceDetails, type InsuranceListItem, saveInsurance } from '#api/insurance';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { figure, whenNeeded } from '#data/figure';
import { Submit } from '#data/submit';
import { options, sameCode } from '#services/codeDictionaries';
import { RenewFlag } from '#services/codes';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate, pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { isComplete, isRequired, newPolicy, type PolicyForm, policyGroups, type PolicyRow, sentPolicy, shownPolicy } from './policy';

interface OfflineGuaranteeParams {
  insuranceInfo: Partial<InsuranceListItem>;
  /** The policy can be viewed, but not changed. */
  detailFlag?: boolean;
}

/** The policy of a sold car that was issued outside the app. */
@Component({
  selector: 'page-offline-guarantee',
  templateUrl: './offlineGuarantee.html',
  styleUrl: './offlineGuarantee.scss',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar, TextRow],
})
export class OfflineGuaranteePage {
  readonly params = pageParams<OfflineGuaranteeParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly car = this.params.insuranceInfo ?? {};
  private readonly store = storedStore();
  private readonly days = { min: todayString(), max: lastDayOfNextYear() };
  private readonly companies = figure(getInsuranceCompanies, { counts: answer => answer?.data?.length });
  private readonly neededCompanies = whenNeeded(this.companies, '保险公司加载失败，请重试');

  protected readonly detailFlag = !!this.params.detailFlag;
  protected readonly groups = policyGroups;
  protected readonly isRequired = isRequired;
  protected readonly renewals = options([RenewFlag.first, '新保'], [RenewFlag.renewal, '续保']);
  protected readonly formData = signal<PolicyForm>(newPolicy(this.car));
  protected readonly change = changeIn(this.formData);
  protected readonly completeFlag = computed(() => isComplete(this.formData()));

  protected readonly loading = firstLoad(async refuse => !this.detailFlag || this.load(refuse));

  constructor() {
    void this.companies.load();
  }

  protected enter({ field, kind }: PolicyRow, text: string): void {
    this.change({ [field]: kind === 'number' ? (text ? Number(text) : null) : text });
  }

  protected async pickDay({ field }: PolicyRow): Promise<void> {
    const day = await pickDate({ value: String(this.formData()[field] ?? ''), ...this.days });
    if (day) {
      this.change({ [field]: day });
    }
  }

  protected readonly pickerInsainCompany = oneAtATime(async () => {
    const companies = (await this.neededCompanies())?.data;
    if (!companies) {
      return;
    }
    const { insainCompany } = this.formData();
    const chosen = await pickOne(companies, ({ code_cn_desc }) => code_cn_desc, companies.find(({ code_id }) => sameCode(insainCompany, code_id)));
    if (chosen) {
      this.change({ insainCompany: chosen.code_id, insainCompanyName: chosen.code_cn_desc });
    }
  });

  protected readonly save = oneAtATime(async () => {
    if (this.completeFlag() && (await this.submit.send(saveInsurance(sentPolicy(this.formData(), this.store)), { refusal: 'warn' }))) {
      toast.success('保存成功');
      await this.stack.closeAfter(1000);
    }
  });

  private async load(refuse: Refuse): Promise<boolean> {
    const answer = await getInsuranceDetails(this.car.vin, this.car.orderNo ?? '');
    if (refuse(answer, 'error') || !answer.data) {
      return false;
    }
    this.formData.set(shownPolicy(answer.data));
    return true;
  }
}
