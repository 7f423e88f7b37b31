import { Component, computed, inject, linkedSignal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type CareRecord, getCustomerCareTask } from '#api/care';
import { getUserInfoByTel } from '#api/lookups';
import { ContactWays, personOf } from '#components/customer/contactWays';
import { HistoryEntries } from '#components/customer/historyEntries';
import type { HistoryEntry } from '#components/customer/historyRows';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { pageMessages } from '#data/pageMessages';
import { phone } from '#platform/phone';
import { genderLabel, sameCode } from '#services/codeDictionaries';
import { Gender } from '#services/codes';
import { contact } from '#services/contact/contact';
import { LoadingService } from '#services/dialogs/loading';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedRole, storedUserInfo } from '#services/session/sessionStore';
import { careEntry, careStages } from './careTask';

interface CustomerCareDetailsParams {
  vin: string;
  /** Set by the form for a care record. It stays set. */
  needRefresh?: boolean;
}

const FAILURE = '网络异常';

/** A buyer's care task: its stages, and the contacts so far. */
@Component({
  selector: 'page-customerCareDetails',
  templateUrl: './customerCareDetails.html',
  styleUrls: ['../../../../../components/customer/cards.scss', './customerCareDetails.scss'],
  imports: [ContactWays, HistoryEntries, IonContent, IonHeader, SalesToolbar],
})
export class CustomerCareDetailsPage {
  readonly params = pageParams<CustomerCareDetailsParams>();
  protected readonly task = figure((vin: string) => this.request(vin), { counts: data => data });
  protected readonly targetId = figure(getUserInfoByTel, { counts: id => id });
  protected readonly stages = computed(() => careStages(this.task()?.careStageInfos));
  /** If a new answer has no records, the old ones stay. */
  protected readonly factActionList = linkedSignal<CareRecord[] | undefined, HistoryEntry[]>({
    source: () => this.task()?.careInfos,
    computation: (records, before) => (records?.length ? records.map(careEntry) : (before?.value ?? [])),
  });
  protected readonly isWoman = computed(() => sameCode(this.task()?.gender, Gender.female));
  protected readonly summary = computed(() => {
    const { gender, age, intentLevelName } = this.task() ?? {};
    return [genderLabel(gender), age && `${age}岁`, intentLevelName].filter(Boolean).join(' | ');
  });
  protected readonly person = computed(() => personOf(this.task()));

  protected readonly contact = contact;
  protected readonly roleIsSalesManager = storedRole() === 'sales_manager';
  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly messages = pageMessages();

  constructor() {
    void this.getDetail();
  }

  ionViewWillEnter(): void {
    if (this.params.needRefresh) {
      void this.getDetail();
    }
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }

  protected back(): void {
    if (this.params.needRefresh) {
      this.stack.handBack({ needRefresh: true });
    }
    void this.stack.back();
  }

  protected toChat(): void {
    const targetId = this.targetId();
    if (targetId) {
      void this.stack.push('DetailsPage', { name: this.task()?.CUSTOMER_NAME, targetId });
    }
  }

  protected toAddCustomerCareRecord(): void {
    void this.stack.push('AddCustomerCareRecordPage', { taskId: this.task()?.id, userName: storedUserInfo()?.name });
  }

  protected async getDetail(): Promise<void> {
    await this.loading.during(this.task.load(this.params.vin ?? ''));
    const tel = this.task()?.mobilePhone;
    if (tel) {
      void this.targetId.load(tel);
    } else {
      this.targetId.put(undefined);
    }
  }

  /** A failure is told where older records stay, since they lack the one that was just saved. */
  private request(vin: string): ReturnType<typeof getCustomerCareTask> {
    const request = getCustomerCareTask(vin);
    if (this.task()) {
      const { refuse, error } = this.messages;
      request.then(answer => refuse(answer, 'error') || answer.data || error(FAILURE), () => error(FAILURE));
    }
    return request;
  }
}
