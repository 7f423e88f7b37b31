import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import {
  getContractByOrderNo, getContractDict, getPurchaseContractByOrderNo, type PurchaseContractRecord, saveVehicleContract, type ServedContract,
} from '#api/contracts';
import { getOrderInfo, type OrderRecord } from '#api/orders';
import { ChoiceChips } from '#components/choiceChips';
import { CodeMask } from '#components/codeMask';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { sharedRecord } from '#data/sharedRecord';
import { isValidMobileNumber } from '#services/checks';
import { orderDictionaries, sameCode } from '#services/codeDictionaries';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { dictionary } from '../orderForm/dictionary';
import { amountOf } from '../orderForm/rules';
import { isSigned, SignatureCard } from '../signature/signatureCard';
import {
  type Choice, type ChoiceTexts, contractOf, isComplete, isInstalment, isPaidInFull, readContract, sentContract, yearsAhead,
} from './contract';

interface PurchaseContractParams {
  /** The order, if its form has opened this page. */
  info?: OrderRecord;
  /** The loan application that needs the contract. In that case even a signed contract can be changed. */
  orignSeqNo?: string;
}

/** The order as it is by now, since it may have got another car, and its contract, if there is one yet. */
interface Served {
  order: OrderRecord;
  contract?: ServedContract | null;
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
  private readonly mask = inject(CodeMask);
  private readonly choose = dictionary(getContractDict);
  private saved = false;
  private lastDay = lastDayOfNextYear();

  protected readonly lists = orderDictionaries;
  protected readonly amountOf = amountOf;
  protected readonly isInstalment = isInstalment;
  protected readonly isPaidInFull = isPaidInFull;
  protected readonly isSigned = isSigned;
  protected readonly contract = signal<PurchaseContractRecord>({});
  protected readonly change = changeIn(this.contract);
  protected readonly texts = signal<ChoiceTexts>({});
  protected readonly complete = computed(() => isComplete(this.contract()));
  protected readonly locked = computed(() => this.isLocked(this.contract()));

  private readonly shared = sharedRecord({
    request: () => this.request(),
    read: ({ order, contract }: Served) => (contract ? readContract(contract, order) : { contract: contractOf(order), texts: {} }),
    record: () => ({ contract: this.contract(), texts: this.texts() }),
    show: ({ contract, texts }) => {
      this.contract.set(contract);
      this.texts.set(texts);
      this.allow(texts.loanTerm);
    },
    isFinal: ({ contract }) => this.isLocked(contract),
  });
  protected readonly loading = firstLoad(refuse => this.shared.load(refuse));

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'needRefresh' : '' });
  }

  protected async pick(field: Choice): Promise<void> {
    const chosen = await this.choose(field, this.texts()[field]);
    if (chosen) {
      this.texts.update(texts => ({ ...texts, [field]: chosen.codeCnDesc }));
      this.change({ [field]: chosen.codeId });
      if (field === 'loanTerm') {
        this.allow(chosen.codeCnDesc);
      }
    }
  }

  protected async pickBirthday(): Promise<void> {
    const birth = await pickDate({ value: this.contract().birth, min: '1940-01-01', max: todayString() });
    if (birth) {
      this.change({ birth, cusBirthday: birth });
    }
  }

  protected async pickDay(field: 'expirationDate' | 'receivedDate'): Promise<void> {
    const day = await pickDate({ value: this.contract()[field], min: todayString(), max: this.lastDay });
    if (day) {
      this.change({ [field]: day });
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
    const answer = await this.shared.save(({ contract }) => saveVehicleContract(sentContract(contract)));
    if (answer) {
      this.saved = true;
      await this.mask.sign(this.stack, answer.data?.base64);
    }
  });

  private isLocked(contract: PurchaseContractRecord): boolean {
    return isSigned(contract) && !this.params.orignSeqNo;
  }

  private async request(): Promise<ApiResponse<Served | null>> {
    const { info = {}, orignSeqNo } = this.params;
    if (orignSeqNo) {
      const answer = await getPurchaseContractByOrderNo(orignSeqNo);
      return { ...answer, data: answer.data && { order: {}, contract: answer.data } };
    }
    const { orderNo = '' } = info;
    const answer = await getOrderInfo(orderNo);
    const order = { ...info, ...answer.data, orderNo };
    const isThere = this.saved || sameCode(order.isSignContract, '1'); // the order may not know of it before it is signed
    if (answer.code !== 200 || !answer.data || (!isThere && sameCode(order.isSignContract, '0'))) {
      return { ...answer, data: answer.data && { order } };
    }
    const contract = await getContractByOrderNo(orderNo);
    return { ...contract, data: contract.data || !isThere ? { order, contract: contract.data } : null };
  }

  /** Sets the latest date that can be chosen: it is later for a long loan. */
  private allow(term?: string): void {
    const years = yearsAhead(term);
    if (years) {
      this.lastDay = `${new Date().getFullYear() + years}-12-31`;
    }
  }
}
