import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type CityStore, getCityStores, getDeliveryEmployees, saveDeliveryMission, updateDeliveryMission } from '#api/delivery';
import type { Employee } from '#api/lookups';
import { Dialogs } from '#components/dialogBox';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { figure } from '#data/figure';
import { Submit } from '#data/submit';
import { type Code, sameCode } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { DeliveryDay } from './deliveryDay';

interface DeliveryPersonParams {
  soNo: string;
  /** "0" if nobody has been assigned yet. */
  sign?: Code;
  /** Ids of a region: its stores are listed instead of the user's own. */
  city?: Code;
  county?: Code;
  /** The store that delivers to this customer by default. It is listed first. */
  defaultDealerCode?: string;
}

/** Lets the user choose who delivers an order's car, and when. */
@Component({
  selector: 'page-delivery-person',
  templateUrl: './deliveryPerson.html',
  styleUrl: '../../../../../components/vehicleColumns.scss',
  imports: [IonContent, IonHeader, LoadState, SalesSearch, SalesToolbar],
})
export class DeliveryPersonPage {
  readonly params = pageParams<DeliveryPersonParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly dialogs = inject(Dialogs);

  protected readonly stores = signal<CityStore[]>([]);
  protected readonly store = signal<CityStore | undefined>(undefined);
  /** The delivery staff of the chosen store. */
  protected readonly staff = figure(async (store: string, keyword?: string) => {
    const answer = await getDeliveryEmployees(store, keyword);
    return { ...answer, data: answer.data ?? [] };
  }, { refusal: 'error' });
  protected readonly person = signal<Employee | undefined>(undefined);
  protected readonly term = signal('');
  protected readonly search = wireSearch(keyword => this.loadStaff(keyword));
  private readonly time = signal('');

  protected readonly loading = firstLoad(async refuse => {
    const { city, county, defaultDealerCode: code } = this.params;
    const preferred = code ? [{ dealerCode: code, dealerShortname: '' }] : [];
    if (!city && !county) {
      const { code: dealerCode = '', name: dealerShortname = '' } = storedStore() ?? {};
      this.show([...preferred.filter(store => store.dealerCode !== dealerCode), { dealerCode, dealerShortname }]);
      return true;
    }
    const answer = await getCityStores(city ?? '', county).catch(() => undefined);
    const found = answer && !refuse(answer, 'error') ? (answer.data ?? []) : undefined;
    this.show(found?.length === 0 ? [] : [...preferred, ...(found ?? [])]);
    return !!found || !!code;
  });

  protected chooseStore(store: CityStore): void {
    this.store.set(store);
    this.person.set(undefined);
    this.term.set('');
    this.search.forget();
    this.loadStaff();
  }

  protected isChosen({ unionId }: Employee): boolean {
    return unionId != null && unionId === this.person()?.unionId;
  }

  protected choosePerson(person: Employee): void {
    this.person.set(this.isChosen(person) ? undefined : person);
  }

  protected readonly confirm = oneAtATime(async () => {
    const person = this.person();
    if (!person) {
      toast.warn('请选择交车员');
      return;
    }
    let assigned: Promise<boolean> | undefined;
    await this.dialogs.open(DeliveryDay, { time: this.time, save: () => (assigned = this.assign(person)) });
    if (await assigned) { // also if a notification has closed the dialog before the answer came
      await this.stack.closeAfter(1500);
    }
  });

  private async assign({ unionId, userName }: Employee): Promise<boolean> {
    const { soNo = '', sign = '' } = this.params;
    const request = sameCode(sign, '0') ? saveDeliveryMission : updateDeliveryMission;
    const answer = await this.submit.send(request(soNo, unionId, userName, this.time()));
    if (answer) {
      toast.success('分配交车成功');
    }
    return !!answer;
  }

  private show(stores: CityStore[]): void {
    this.stores.set(stores);
    if (stores[0]) {
      this.chooseStore(stores[0]);
    }
  }

  private loadStaff(keyword?: string): void {
    const store = this.store();
    if (store) {
      void this.staff.load(store.dealerCode, keyword || undefined);
    }
  }
}
