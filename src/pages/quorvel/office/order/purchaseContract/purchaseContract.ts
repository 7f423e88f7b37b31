import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import {
  getContractByOrderNo, getContractDict, getPurchaseContractByOrderNo, type PurchaseContractRecord, saveVehicleContract,
} from '#api/contracts';
import type { OrderRecord } from '#api/orders';
import { ChoiceChips } from '#components/choiceChips';
import { CodeMask } from '#components/codeMask';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { Submit } from '#data/submit';
import { isValidMobileNumber } from '#services/checks';
import { type Code, sameCode } from '#services/codeDictionaries';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { dictionary } from '../orderForm/dictionary';
import { SignatureCard } from '../signature/signatureCard';
import { type ChoiceTexts, contractOf, isComplete, isSigned, readContract, sentContract, yearsAhead } from './contract';
import { type Chips, type ChoiceEntry, contractRows, type DateEntry, type TextEntry } from './contractRows';

interface PurchaseContractParams {
  /** The order, if its form has opened this page. */
  info?: OrderRecord;
  /** The loan application that needs the contract. In that case even a signed contract can be changed. */
  orignSeqNo?: string;
}

/** The contract of a purchase, which the customer signs on their own phone. */
@Component({
  selector: 'page-purchase-contract',
  templateUrl: './purchaseContract.html',
  styles: `
    section { margin-bottom: var(--gap); }
    fieldset { margin-left: auto; }
  `,
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar, SignatureCard, TextRow],
})
export class PurchaseContractPage {
  readonly params = pageParams<PurchaseContractParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly mask = inject(CodeMask);
  private readonly choose = dictionary(getContractDict);
  private saved = false;
  private lastDay = lastDayOfNextYear();

  protected readonly groups = contractRows;
  protected readonly contract = signal<PurchaseContractRecord>({});
  protected readonly set = changeIn(this.contract);
  protected readonly texts = signal<ChoiceTexts>({});
  protected readonly complete = computed(() => isComplete(this.contract()));
  protected readonly locked = computed(() => isSigned(this.contract()) && !this.params.orignSeqNo);

  protected readonly loading = firstLoad(async refuse => {
    const { info = {}, orignSeqNo } = this.params;
    const isNew = !orignSeqNo && (sameCode(info.isSignContract, '0') || !info.orderNo);
    const answer = isNew ? undefined : await (orignSeqNo ? getPurchaseContractByOrderNo(orignSeqNo) : getContractByOrderNo(info.orderNo!));
    if (answer && refuse(answer, 'error')) {
      return false;
    }
    if (answer?.data) {
      const { contract, texts } = readContract(answer.data);
      this.contract.set({ ...contract, orderNo: info.orderNo ?? contract.orderNo });
      this.texts.set(texts);
      this.allow(texts.loanTerm);
    } else if (orignSeqNo || sameCode(info.isSignContract, '1')) {
      return false;
    } else {
      this.contract.set(contractOf(info));
    }
    return true;
  });

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'needRefresh' : '' });
  }

  protected enter({ kind, field }: TextEntry | Chips, value: Code): void {
    this.set({ [field]: kind !== 'number' ? value : value ? Number(value) : null });
  }

  protected async pick({ field }: ChoiceEntry): Promise<void> {
    const chosen = await this.choose(field, this.texts()[field]);
    if (chosen) {
      this.texts.update(texts => ({ ...texts, [field]: chosen.codeCnDesc }));
      this.set({ [field]: chosen.codeId });
      if (field === 'loanTerm') {
        this.allow(chosen.codeCnDesc);
      }
    }
  }

  protected async pickDay({ field }: DateEntry): Promise<void> {
    const isBirthday = field === 'birth';
    const range = isBirthday ? { min: '1940-01-01', max: todayString() } : { min: todayString(), max: this.lastDay };
    const date = await pickDate({ value: this.contract()[field], ...range });
    if (date) {
      this.set({ [field]: date, ...(isBirthday && { cusBirthday: date }) });
    }
  }

  protected readonly save = oneAtATime(async () => {
    if (!this.complete()) {
      return;
    }
    if (!isValidMobileNumber(this.contract().phone)) {
      toast.warn('请输入正确的手机号码');
      return;
    }
    const answer = await this.submit.send(saveVehicleContract(sentContract(this.contract())));
    this.saved ||= !!answer;
    if (answer) {
      await this.mask.sign(this.stack, answer.data?.base64);
    }
  });

  /** Sets the latest date that can be chosen: it is later for a long loan. */
  private allow(term?: string): void {
    const years = yearsAhead(term);
    if (years) {
      this.lastDay = `${new Date().getFullYear() + years}-12-31`;
    }
  }
}
