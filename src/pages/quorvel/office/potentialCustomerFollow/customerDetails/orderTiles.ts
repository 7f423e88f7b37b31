import { Component, inject, input } from '@angular/core';
import type { PotentialCustomerDetail } from '#api/potential';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PageStack } from '#services/navigation/pageStack';
import { isDirectStore, isFranchiseStore } from '#services/session/sessionStore';

/** Entries to a customer's order, quotation and contract. */
@Component({ selector: 'order-tiles', templateUrl: './orderTiles.html', styleUrl: './orderTiles.scss' })
export class OrderTiles {
  /** Returns the customer's newest record. A new order starts with its vehicle. */
  readonly customer = input.required<() => Promise<Partial<PotentialCustomerDetail>>>();

  protected readonly directStore = isDirectStore();
  private readonly sellsOnline = this.directStore || isFranchiseStore();
  private readonly stack = inject(PageStack);

  protected readonly createOrder = oneAtATime(async () => {
    const userInfo = await this.customer()();
    if (!userInfo.POTENTIAL_CUSTOMERS_ID) {
      return;
    }
    if (this.sellsOnline) {
      void this.stack.push('OnlineOrderPage', { potentialCustomerId: userInfo.POTENTIAL_CUSTOMERS_ID, userInfo });
    } else {
      void this.stack.push('CreateOrderPage', { userInfo });
    }
  });

  protected readonly toQuote = oneAtATime(async () => {
    const userInfo = this.sellsOnline ? await this.customer()() : {};
    if (userInfo.POTENTIAL_CUSTOMERS_ID) {
      void this.stack.push('OnlineOrderPage', { potentialCustomerId: userInfo.POTENTIAL_CUSTOMERS_ID, userInfo, quote: true });
    }
  });
}
