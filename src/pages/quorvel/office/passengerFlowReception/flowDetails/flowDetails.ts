import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { latest, refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import type { LinkableCustomer } from '#api/potential';
import {
  autoSearchLinkableCustomer, checkExistPcusAndOrder, checkExistPotentialCustomer, createReception, createReceptionNew,
  type ExistingCustomer, type FaceRecord, getFaceGroupFaceRecords, getReception, type ReceptionPayload, type ReceptionRecord,
  type SavedReception, updateReception,
} from '#api/reception';
import { newUuid } from '#api/records';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { sharedRecord } from '#data/sharedRecord';
import { Submit } from '#data/submit';
import { Whereabouts } from '#data/whereabouts';
import { isMobileNumber } from '#services/checks';
import { ageBandLabels, type Code, genderCodeOptions, textOptions, visitPurposeOptions } from '#services/codeDictionaries';
import { serverTimeToLocal } from '#services/dates';
import { ask, choose, tell } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne, pickTime } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { guardEdits } from '#services/navigation/guardEdits';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { hasRole, storedStore } from '#services/session/sessionStore';
import { isConsultant, type ReceptionMode } from '../modes';
import {
  type Button, canAssign, canSave, customerPage, hindranceOf, isDelivery, isPaperwork, linked, type Occasion, offerOf, type OrderCheck,
  originalOf, pageAfter, payloadOf, readVisit, type Target, UNCONFIRMED_FACE, unlinked, withFaces, WRONG_PHONE,
} from './flowForm';

interface FlowDetailsParams {
  type?: Occasion['type'];
  flowStatus?: ReceptionMode;
  status?: number;
  /** The visit as a list shows it. */
  flow?: { id: Code };
  /** The faces of a new visit, or the result of the page that changes them. */
  faceArrs?: FaceRecord[];
  faceInitUrl?: string;
  primaryFaceRecordId?: Code;
  /** The customer who has been linked to the visitor. */
  checkItem?: LinkableCustomer;
}

interface ServedVisit {
  record: ReceptionRecord;
  faces: FaceRecord[];
}

/** The form for a visit to the showroom. After the save it opens the page for the result. */
@Component({
  selector: 'page-FlowDetails',
  templateUrl: './flowDetails.html',
  styleUrl: './flowDetails.scss',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar, TextRow],
})
export class FlowDetails {
  readonly params = pageParams<FlowDetailsParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly loading = inject(LoadingService);
  private readonly whereabouts = new Whereabouts();
  private readonly lookUp = latest(autoSearchLinkableCustomer);

  private readonly type = this.params.type ?? 'detail';
  private readonly mode = this.params.flowStatus || 1;
  private readonly status = this.type === 'detail' && isConsultant(this.mode) ? 2 : (this.params.status ?? 0);
  private readonly flowId = this.type === 'add' ? undefined : this.params.flow?.id;
  private readonly uuid = this.type === 'add' ? newUuid() : undefined;
  private readonly store = storedStore()?.code ?? '';

  protected readonly formData = signal(readVisit());
  protected readonly change = changeIn(this.formData);
  private readonly record = signal<ReceptionRecord | undefined>(undefined);
  private readonly faceArrs = signal<FaceRecord[]>([]);
  private readonly orderCheck = signal<OrderCheck & { phone?: string }>({});
  /** Result of the check, as long as the form still has the same phone number. */
  private readonly order = computed(() => (this.orderCheck().phone === this.formData().phone ? this.orderCheck() : undefined));
  protected readonly offer = computed(() =>
    offerOf(this.formData(), { type: this.type, mode: this.mode, status: this.status, record: this.record() }, this.order()));
  protected readonly targetArr = computed(() => {
    const target: Target = this.formData().potentialCustomerId ? '继续跟进' : '潜客';
    return hasRole('sales_testdrive', 'sales_manager') ? textOptions<Target>(target, '试乘试驾') : textOptions(target);
  });
  protected readonly purposeOptions = visitPurposeOptions;
  protected readonly genderOptions = genderCodeOptions;

  private readonly keepForm = guardEdits(this.type === 'detail' ? signal({}) : this.formData);
  private readonly held = computed(() => ({ visit: this.formData(), record: this.record(), faces: this.faceArrs() }));
  /** The front desk and a consultant may work on the same visit. */
  private readonly shared = sharedRecord({
    request: () => this.request(),
    read: ({ record, faces }: ServedVisit) => ({ visit: readVisit(record, faces), record, faces }),
    record: this.held,
    show: ({ visit, record, faces }) => {
      this.formData.set(visit);
      this.record.set(record);
      this.faceArrs.set(faces);
    },
    keep: this.keepForm,
  });
  protected readonly opening = firstLoad(async refuse => this.type === 'add' || this.load(refuse));

  constructor() {
    this.whereabouts.refresh();
  }

  ionViewWillEnter(): void {
    const customer = takeOnce(this.params, 'checkItem');
    if (customer) {
      void this.offerLink(customer, '是否覆盖当前内容');
    }
    const faces = takeOnce(this.params, 'faceArrs');
    if (faces?.length) {
      const [url, mark] = [takeOnce(this.params, 'faceInitUrl'), takeOnce(this.params, 'primaryFaceRecordId')];
      this.formData.update(visit => withFaces(visit, faces, this.faceArrs(), url, mark));
      this.faceArrs.set(faces);
    }
  }

  /** In the modes 2 and 5 the front desk has already set the purpose. */
  protected checkPurpose(purpose: Code): void {
    if (this.mode !== 2 && this.mode !== 5) {
      this.change({ purpose });
      if (isDelivery(this.formData())) {
        this.change({ continue: !!this.formData().potentialCustomerId });
      }
    }
  }

  protected async pickInDate(): Promise<void> {
    const held = this.formData().inDate || serverTimeToLocal(new Date().toISOString());
    const time = await pickTime({ value: held.slice(11, 16) });
    if (time) {
      this.change({ inDate: held.slice(0, 11) + time + held.slice(16) });
    }
  }

  protected async pickerAgeRange(): Promise<void> {
    const ageRange = await pickOne(ageBandLabels, label => label, this.formData().ageRange);
    if (ageRange) {
      this.change({ ageRange });
    }
  }

  protected setNumber(text: string): void {
    this.change({ inNumber: text ? Number(text) : null });
  }

  /** Searches for a customer as soon as the phone number is complete. */
  protected async changePhone(phone = ''): Promise<void> {
    this.change({ phone });
    if (phone.length !== 11 || isPaperwork(this.formData())) {
      return;
    }
    void this.checkOrder();
    const showAll = hasRole('passenger_entertain') ? 1 : 0;
    const answer = await this.loading.during(this.lookUp(this.store, phone, this.flowId, showAll)).catch(() => undefined);
    if (!answer || phone !== this.formData().phone || refuse(answer, 'error')) {
      return;
    }
    const [customer] = answer.data?.potentialList ?? [];
    if (customer && (await this.offerLink(customer, '该客户手机号已被创潜，是否关联已有潜客')) === false) {
      this.change({ phone: '' });
    }
  }

  protected toRelevanceCustomer(queryVal: string): void {
    void this.stack.push('RelevanceCustomerPage', { queryVal, flowId: this.flowId });
  }

  protected cleanUser(): void {
    this.formData.update(visit => unlinked(visit, this.record()));
  }

  protected faceUpdate(): void {
    const { faceImageUrl, primaryFaceRecordId, linkedCustomerId } = this.formData();
    if (this.status === 1 || (faceImageUrl && this.type !== 'detail')) {
      const faceInitUrl = primaryFaceRecordId ? faceImageUrl : '';
      const linkedCustomerFaceUrl = linkedCustomerId ? faceInitUrl : '';
      void this.stack.push('FaceUpdate', { faceArrs: this.faceArrs(), linkedCustomerFaceUrl, primaryFaceRecordId, faceInitUrl });
    }
  }

  protected readonly run = oneAtATime(async ({ task, receptionResult }: Button) => {
    const { phone } = this.formData();
    if (task === 'next') {
      await this.goOn();
    } else if (phone && !isMobileNumber(phone)) {
      toast.warn(WRONG_PHONE);
    } else if (task === 'assign') {
      await this.assign();
    } else {
      await this.save(receptionResult);
    }
  });

  private async save(receptionResult?: number): Promise<void> {
    if (canSave(this.formData())) {
      if (this.record() && isConsultant(this.mode)) {
        toast.warn('请继续完成该客流的建潜');
      }
      if (await this.send(createReception, receptionResult)) {
        await this.stack.closeAfter(0);
      }
    }
  }

  /** Checks and saves the visit, and opens the page for its result. */
  private async goOn(): Promise<void> {
    if (isDelivery(this.formData()) && isMobileNumber(this.formData().phone) && !this.order()) {
      await this.loading.during(this.checkOrder());
      if (!this.order()) {
        toast.error('网络异常');
        return;
      }
    }
    const hindrance = hindranceOf(this.formData(), this.faceArrs(), this.order());
    if (hindrance === undefined) {
      await this.saveAndGoOn();
    } else if (hindrance) {
      toast.warn(hindrance, hindrance === UNCONFIRMED_FACE ? 2000 : undefined);
    }
  }

  private async saveAndGoOn(): Promise<void> {
    let known = false;
    if (!this.record()) {
      const found = await this.submit.send(checkExistPotentialCustomer(this.getData()));
      if (!found || !(await this.mayTakeOn(found.data ?? {}))) {
        return;
      }
      known = !!found.data?.existPotentialCustomer;
    }
    const saved = await this.send(createReceptionNew);
    if (!saved || !(known || (await this.mayTakeOn(saved)))) {
      return;
    }
    const page = known || saved.existPotentialCustomer ? customerPage(saved) : pageAfter(saved, this.formData());
    if (page) {
      void this.stack.push(...page);
    }
  }

  /** Asks the user if the visitor is already somebody's customer. */
  private async mayTakeOn({ existPotentialCustomer, potentialConsultantName }: ExistingCustomer): Promise<boolean> {
    const question = `该客户已由${potentialConsultantName ?? ''}顾问创潜，是否继续创潜？`;
    return !existPotentialCustomer || ask(question, { no: '否', yes: '是' });
  }

  /** Lets the user choose a consultant for the visitor, unless the server has already assigned one. */
  private async assign(): Promise<void> {
    const saved = canAssign(this.formData()) && (await this.send(createReception));
    if (saved && saved.followerId) {
      await tell(saved.followerName ?? '', { title: '已自动分配给', person: true });
      await this.stack.closeAfter(0);
    } else if (saved) {
      void this.stack.push('AddressList', { id: saved.id });
    }
  }

  private async send(create: (body: ReceptionPayload) => Promise<ApiResponse<SavedReception>>, receptionResult?: number) {
    const isNew = !this.record();
    const answer = isNew
      ? await this.submit.send(create({ ...this.getData(), receptionResult }))
      : await this.shared.save(held => updateReception({ ...this.getData(held), receptionResult }));
    if (answer && isNew) {
      this.keepForm();
    }
    return answer && { ...answer.data, id: answer.data?.id ?? this.flowId };
  }

  private getData({ visit, record, faces } = this.held()): ReceptionPayload {
    const { latitude, longitude } = this.whereabouts;
    return {
      ...payloadOf(visit),
      ...(record && isConsultant(this.mode) && { purpose: '' }), // the server keeps the one that the front desk has set
      storeId: this.store,
      recordId: record?.id,
      uuid: this.uuid,
      originalReceptionRecord: record ? originalOf(record) : {},
      faceRecordIds: faces.map(({ id }) => id),
      latitude: latitude ?? 0,
      longitude: longitude ?? 0,
    };
  }

  private async load(refuse: Refuse): Promise<boolean> {
    const isLoaded = await this.shared.load(refuse);
    if (isLoaded) {
      void this.checkOrder();
    }
    return isLoaded;
  }

  private async request(): Promise<ApiResponse<ServedVisit | null>> {
    const answer = await getReception(this.flowId ?? '');
    const group = answer.data?.faceGroup?.id;
    const faces = group ? await getFaceGroupFaceRecords(group) : undefined;
    return { ...(faces ?? answer), data: answer.data && { record: answer.data, faces: faces?.data?.list ?? [] } };
  }

  /** Asks whether to copy a customer's data into the form. */
  private async offerLink(customer: LinkableCustomer, question: string): Promise<boolean | undefined> {
    const agreed = await choose(question, { closable: false });
    if (agreed) {
      this.formData.update(visit => linked(visit, customer));
      void this.checkOrder();
    }
    return agreed;
  }

  private async checkOrder(): Promise<void> {
    const { phone } = this.formData();
    const answer = phone ? await checkExistPcusAndOrder({ phone }).catch(() => undefined) : undefined;
    if (answer?.code === 200 && phone === this.formData().phone) {
      this.orderCheck.set({ ...answer?.data, phone });
    }
  }
}
