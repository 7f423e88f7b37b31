import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type LinkableCustomer, searchLinkableCustomer } from '#api/potential';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { SliceTextPipe } from '#pipes/labels';
import type { Code } from '#services/codeDictionaries';
import { LoadingService } from '#services/dialogs/loading';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { hasRole, storedStore } from '#services/session/sessionStore';

const POTENTIAL_CUSTOMERS = 1;
const SIZE = 10;

/** Lets the user find the customer with whom a visitor is linked. */
@Component({
  selector: 'page-relevance-customer',
  templateUrl: './relevanceCustomer.html',
  styleUrl: './relevanceCustomer.scss',
  imports: [IonContent, IonFooter, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar, SliceTextPipe],
})
export class RelevanceCustomerPage {
  readonly params = pageParams<{ queryVal?: string; flowId?: Code }>();
  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly queryVal = this.params.queryVal ?? '';
  private readonly flowId = String(this.params.flowId ?? '');
  private readonly storeId = storedStore()?.code ?? '';
  private readonly showAll = hasRole('passenger_entertain') ? 1 : 0;
  private opened = false;
  private readonly checked = signal<LinkableCustomer | undefined>(undefined);

  protected readonly customers = pagedList<LinkableCustomer>((page, keyword) => this.find(page, keyword), { size: SIZE });
  protected readonly search = wireSearch(keyword => this.customers.reload(keyword), { choosing: true });
  /** The chosen customer. Another search resets the choice, since the user no longer sees it. */
  protected readonly checkItem = computed(() =>
    this.customers.stale() ? undefined : this.customers.rows().find(customer => customer === this.checked()));

  constructor() {
    if (this.queryVal.trim()) {
      this.search.search(this.queryVal); // so that a tap into the box, which is empty, shows all customers
    } else {
      this.customers.reload();
    }
  }

  ionViewWillLeave(): void {
    const customer = this.checkItem();
    this.stack.handBack({ checkItem: customer && { ...customer, checked: true, customerSource: '1' } });
  }

  protected checking(customer: LinkableCustomer): void {
    this.checked.set(customer === this.checkItem() ? undefined : customer);
  }

  protected confirm({ id }: LinkableCustomer): void {
    void this.stack.push('CustomerDetails', { userId: id, salesManagerFlg: true });
  }

  protected relevance(): void {
    void this.stack.back();
  }

  /** Shows the busy indicator only for the first request: later it would interrupt typing. */
  private find(page: number, keyword: string) {
    const answer = searchLinkableCustomer(POTENTIAL_CUSTOMERS, this.storeId, keyword, page, SIZE, this.flowId, this.showAll);
    const first = !this.opened;
    this.opened = true;
    return first ? this.loading.during(answer) : answer;
  }
}
