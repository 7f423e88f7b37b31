import { Component, computed, ElementRef, inject, signal, viewChild, WritableSignal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { latest, refuse } from '#api/answers';
import { getStoreInformation } from '#api/leads';
import type { Employee } from '#api/lookups';
import { Dialogs } from '#components/dialogBox';
import { DriveDay } from '#components/driveDay';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pageMessages } from '#data/pageMessages';
import { regionChoice } from '#data/regions';
import type { Code } from '#services/codeDictionaries';
import { todayString } from '#services/dates';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { isDealerConfigOn, storedStoreList } from '#services/session/sessionStore';
import { type Assignee, flowOf, type ClueAddressListParams } from './flows';

interface StoreTab {
  code: string;
  name: string;
  /** `undefined` until they are loaded. */
  employees: WritableSignal<Employee[] | undefined>;
  /** The stores of a region come without their employees: these are loaded whenever the store is selected. */
  asks: boolean;
}

const storeTab = (code: string, name: string, employees?: Employee[]): StoreTab =>
  ({ code, name, employees: signal(employees), asks: !employees });

/** Lets the user choose the employee who gets a lead, a customer or a test drive. */
@Component({
  selector: 'page-clueAddressList',
  templateUrl: './clueAddressList.html',
  styleUrl: './clueAddressList.scss',
  imports: [IonContent, IonHeader, LoadState, SalesSearch, SalesToolbar],
})
export class ClueAddressList {
  readonly params = pageParams<ClueAddressListParams>();
  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);
  private readonly loading = inject(LoadingService);
  private readonly dialogs = inject(Dialogs);
  private readonly messages = pageMessages();
  private readonly flow = flowOf(this.params);

  protected readonly title = this.flow.title;
  protected readonly rightTextTwo = this.flow.otherRegions && isDealerConfigOn('testDriveAllocationAll') ? '省市' : '';
  protected readonly stores = signal<StoreTab[]>([]);
  protected readonly store = signal<StoreTab | undefined>(undefined);
  protected readonly keyword = signal('');
  protected readonly search = wireSearch(keyword => this.keyword.set(keyword));
  /** The employees of the selected store that match the search, `undefined` until they are loaded. */
  protected readonly shownEmployees = computed(() => {
    const store = this.store();
    return store ? store.employees()?.filter(({ userName }) => (userName ?? '').includes(this.keyword())) : [];
  });
  protected readonly person = computed(() =>
    this.store()?.employees()?.find(({ unionId }) => unionId != null && unionId === this.checked()));

  private readonly employeeColumn = viewChild<ElementRef<HTMLElement>>('employeeColumn');
  private readonly checked = signal<Code | undefined>(undefined);
  private readonly askForStores = latest((refuse: Refuse) => (this.region.city ? this.storesOfRegion(refuse) : this.ownStores(refuse)));
  private readonly regions = regionChoice();
  private region = { city: this.params.city ?? '', county: this.params.county ?? '' };
  private day = todayString();
  protected readonly loadingEmployees = firstLoad(refuse => this.loadEmployees(refuse));
  protected readonly loadingStores = firstLoad(refuse => this.showStores(refuse));

  constructor() {
    if (this.rightTextTwo) {
      void this.regions.load();
    }
  }

  protected chooseStore(store: StoreTab): void {
    this.checked.set(undefined);
    this.store.set(store);
    this.employeeColumn()?.nativeElement.scrollTo(0, 0);
    void this.loadingEmployees.again();
  }

  protected choosePerson({ unionId }: Employee): void {
    this.checked.set(unionId);
  }

  protected readonly openRegions = oneAtATime(async () => {
    const region = await this.regions.choose({ noArea: '不选择' });
    if (region) {
      this.region = { city: String(region.city.id), county: String(region.area.id) };
      await this.loading.during(this.loadingStores.again(), '').catch(() => toast.error('网络异常'));
    }
  });

  protected readonly confirm = oneAtATime(async () => {
    const [store, person] = [this.store(), this.person()];
    if (!store || !person) {
      toast.warn('请选择顾问');
      return;
    }
    if (this.flow.asksDay) {
      const day = await this.dialogs.open<string>(DriveDay, { day: this.day });
      if (!day) {
        return;
      }
      this.day = day;
    }
    const { unionId, userName } = person;
    let answered = false;
    while (!answered && (await ask(userName, { title: '分配给', person: true }))) {
      answered = await this.distribute({ unionId, userName, dealer: store.code, day: this.day });
    }
  });

  /** Returns whether there was an answer. If not, the user can try again. */
  private async distribute(to: Assignee): Promise<boolean> {
    const { success, refusal, failure = '网络异常', subject, quiet } = this.flow;
    const answer = await this.loading.during(this.flow.send(this.params, to), '').catch(() => undefined);
    if (!quiet) {
      this.events.publish('reloadNotePage'); // whatever came back: the server may have acted although its answer was lost
    }
    if (!answer) {
      toast.error(failure);
    } else if (!refuse(answer, refusal)) {
      toast.success(success ?? answer.msg);
      await this.stack.closeAfter(0, subject && this.stack.positionUnder(subject));
    }
    return !!answer;
  }

  private async showStores(refuse: Refuse): Promise<boolean> {
    const stores = await this.askForStores(refuse);
    if (stores?.length) {
      this.stores.set(stores);
      this.chooseStore(stores[0]);
    }
    return stores !== null;
  }

  private async loadEmployees(refuse: Refuse): Promise<boolean> {
    const store = this.store();
    if (store?.asks) {
      const answer = await this.flow.employees(store.code);
      if (refuse(answer)) {
        return false;
      }
      store.employees.update(held => answer.data?.[0]?.info ?? held ?? []);
    }
    return true;
  }

  private async storesOfRegion(refuse: Refuse): Promise<StoreTab[] | null> {
    const answer = await getStoreInformation(this.region.city, this.region.county);
    if (refuse(answer)) {
      return null;
    }
    if (!answer.data?.length) {
      this.messages.warn('该地区没有可选的门店');
    }
    return (answer.data ?? []).map(({ dealerCode, dealerShortname }) => storeTab(dealerCode, dealerShortname));
  }

  private async ownStores(refuse: Refuse): Promise<StoreTab[] | null> {
    const answer = await this.flow.employees((storedStoreList() ?? []).map(({ code }) => code).join());
    return refuse(answer) ? null : (answer.data ?? []).map(({ dealerCode, info }) => storeTab(dealerCode, dealerCode, info ?? []));
  }
}
