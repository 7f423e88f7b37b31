import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { latest } from '#api/answers';
import { getUserInfoByTel } from '#api/lookups';
import {
  getPotentialCustomerPhoneEncry, getPotentialCustomerWeChatRecordGroup, type PotentialCustomerDetail, queryCustomerDetailNew,
  queryCustomerFlowRecord, queryCustomerStage, updateStarLevel,
} from '#api/potential';
import { CustomerLabels } from '#components/customer/labels';
import { showRepeatClues } from '#components/customer/repeatClues';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { Submit } from '#data/submit';
import { phone } from '#platform/phone';
import { type Code, sameCode } from '#services/codeDictionaries';
import { YesNo } from '#services/codes';
import { contact } from '#services/contact/contact';
import { localTime } from '#services/dates';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { openPage } from '#services/navigation/openPage';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { hasRole, storedRole } from '#services/session/sessionStore';
import { HandOver } from './handOver';
import { OrderTiles } from './orderTiles';
import { CustomerProfile } from './profile';
import { CustomerRecords } from './records';
import { CustomerStages } from './stages';

interface CustomerDetailsParams {
  /** The potential customer's id. */
  userId: Code;
  phone?: string;
  ORDER_TYPE?: string;
  /** A manager is viewing a consultant's customer. */
  salesManagerFlg?: boolean;
  /** The customer of an online order is another consultant's. */
  onlineOrder_isShow?: boolean;
  /** Set by the form for a follow-up record. */
  addRecordFlg?: boolean;
}

/** The page of a potential customer, with everything known and the entries to all next steps. */
@Component({
  selector: 'page-customerDetails',
  templateUrl: './customerDetails.html',
  styleUrls: ['../../../../../components/customer/cards.scss', './customerDetails.scss'],
  imports: [IonContent, IonFooter, IonHeader, CustomerLabels, CustomerProfile, CustomerRecords, CustomerStages, OrderTiles, SalesToolbar],
  providers: [HandOver],
})
export class CustomerDetails {
  readonly params = pageParams<CustomerDetailsParams>();
  protected readonly userInfo = signal<Partial<PotentialCustomerDetail>>({});
  /** The first request for the customer's record got no answer, so there is nothing to show. */
  protected readonly unreached = signal(false);
  protected readonly countInfo = figure(queryCustomerStage);
  protected readonly followUps = figure(queryCustomerFlowRecord, { counts: data => data?.factActionList?.length });
  protected readonly chats = figure(getPotentialCustomerWeChatRecordGroup);
  protected readonly customerPortrail = figure(getPotentialCustomerPhoneEncry, { counts: address => address });
  protected readonly targetId = figure(getUserInfoByTel, { counts: id => id });

  protected readonly contact = contact;
  protected readonly handOver = inject(HandOver);
  private readonly stack = inject(PageStack);
  protected readonly potentialCustomersId = this.params.userId ?? '';
  private readonly submit = inject(Submit);
  private readonly labels = viewChild.required(CustomerLabels);
  private readonly loading = inject(LoadingService);
  private readonly askCustomer = latest(queryCustomerDetailNew);
  /** The record may have changed since it was loaded. */
  private outdated = true;

  private readonly lookingOn = this.params.salesManagerFlg || this.params.onlineOrder_isShow || storedRole() === 'sales_manager';
  /** Whether the customer can be changed. Once that is ruled out, it stays so until the page closes. */
  protected readonly editable = signal(!this.lookingOn);
  protected readonly addable = computed(() => this.editable() && Number(this.userInfo().IS_CONTINUE) !== 1);
  protected readonly testdriveRole = hasRole('sales_testdrive', 'sales_manager');
  protected readonly canAllot = computed(() => {
    const { salesManagerFlg, onlineOrder_isShow, ORDER_TYPE } = this.params;
    const { POTENTIAL_CUSTOMERS_ID, GROUP_CAR_CUSTOMERS } = this.userInfo(); // without the record a tap could do nothing
    const mine = !salesManagerFlg && !onlineOrder_isShow && ORDER_TYPE !== 'Z50';
    return mine && !!POTENTIAL_CUSTOMERS_ID && hasRole('sales_manager', 'quorvel_clue_invite') && !sameCode(GROUP_CAR_CUSTOMERS, YesNo.yes);
  });

  ionViewWillEnter(): void {
    this.load();
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
    this.labels().load();
  }

  protected back(): void {
    if (this.potentialCustomersId) {
      this.stack.handBack({ needRefresh: true, id: this.potentialCustomersId, addRecordFlg: this.params.addRecordFlg ?? false });
    }
    void this.stack.back();
  }

  protected readonly toggleStar = oneAtATime(async () => {
    const { POTENTIAL_CUSTOMERS_ID, STAR_LEVEL } = this.userInfo();
    if (!this.editable() || !POTENTIAL_CUSTOMERS_ID || !STAR_LEVEL) {
      return;
    }
    const starLevel = { [YesNo.yes]: YesNo.no, [YesNo.no]: YesNo.yes }[String(STAR_LEVEL)] ?? '';
    const answer = await this.submit.send(updateStarLevel({ potentialCustomerId: POTENTIAL_CUSTOMERS_ID, starLevel }));
    if (answer) {
      toast.success(answer.msg);
      this.load();
    }
  });

  protected readonly clueOfSource = oneAtATime(() => showRepeatClues(this.userInfo().CLUE_RECORD_ID, this.stack));

  protected toCustomerPortrait(): void {
    openPage(this.customerPortrail() ?? '');
  }

  protected toEditPotential(): void {
    const { POTENTIAL_CUSTOMERS_ID: potentialCustomersId } = this.userInfo();
    if (potentialCustomersId) {
      void this.stack.push('EditPotential', {
        potentialCustomersId, userId: this.potentialCustomersId, ORDER_TYPE: this.params.ORDER_TYPE,
      });
    }
  }

  protected demandEdit(): void {
    const { POTENTIAL_CUSTOMERS_ID: potentialCustomersId } = this.userInfo();
    if (potentialCustomersId) {
      void this.stack.push('DemandAnalysiisPage', { potentialCustomersId });
    }
  }

  protected readonly toAddRecord = oneAtATime(async () => {
    const customerDetailsForm = await this.newest();
    const { POTENTIAL_CUSTOMERS_ID: potentialCustomersId } = customerDetailsForm;
    if (!this.addable() || !potentialCustomersId) {
      return;
    }
    void this.stack.push('AddRecord', {
      id: customerDetailsForm.ACTION_ID,
      potentialCustomersId,
      userId: this.potentialCustomersId,
      carInfo: {
        varietyId: customerDetailsForm.INTENT_SERIES_ID,
        seriesId: customerDetailsForm.INTENT_MODEL_ID,
        model: customerDetailsForm.INTENT_PACKAGE_ID,
        modelName: customerDetailsForm.CONFIG_NAME,
      },
      customerDetailsForm,
    });
  });

  /**
   * Returns the record for a form that saves all of it: with an old one it would undo changes. It is empty if it can't be loaded, or if the
   * customer can only be viewed.
   */
  protected readonly newest = async (): Promise<Partial<PotentialCustomerDetail>> => {
    if (this.outdated && !(await this.loading.during(this.loadCustomer(), ''))) {
      toast.error('加载失败，请重试');
      return {};
    }
    return this.editable() && !this.outdated ? this.userInfo() : {}; // another tap may have asked since
  };

  protected load(): void {
    const id = this.potentialCustomersId;
    void this.loadCustomer();
    void this.countInfo.load(id);
    void this.followUps.load(id);
    void this.chats.load(id);
    void this.handOver.load(id);
  }

  /** Returns false if the customer can't be loaded. */
  private async loadCustomer(): Promise<boolean> {
    this.outdated = true;
    const answer = await this.askCustomer(this.potentialCustomersId).catch(() => null);
    if (!answer) {
      this.unreached.set(answer === null && !this.userInfo().POTENTIAL_CUSTOMERS_ID);
      return answer === undefined;
    }
    this.unreached.set(false);
    if (answer.code === 200) {
      this.outdated = false;
      const { PLAN_ACTION_DATE, ...customer }: Partial<PotentialCustomerDetail> = answer.data ?? {};
      this.userInfo.set({ ...customer, PLAN_ACTION_DATE: localTime(PLAN_ACTION_DATE, 'Y-m-d H:M:S') });
      void this.customerPortrail.load(customer.MOBILE_PHONE ?? '');
      void this.targetId.load(customer.MOBILE_PHONE ?? '');
    }
    const { POTENTIAL_CUSTOMERS_ID, ORDER_CONTINUE } = this.userInfo();
    if (!POTENTIAL_CUSTOMERS_ID || Number(ORDER_CONTINUE) === 1) {
      this.editable.set(false);
    }
    return answer.code === 200;
  }
}
