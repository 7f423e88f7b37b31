import { Component, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type EShopOrder, getSmpsOrderListInfo, getTtbClientToken } from '#api/orders';
import type { PotentialCustomerDetail } from '#api/potential';
import { dropEmptyFields } from '#api/records';
import { GenderIcon } from '#components/customer/customerMarks';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { figure } from '#data/figure';
import { pagedList } from '#data/pagedList';
import { ServerTimePipe } from '#pipes/times';
import type { Code } from '#services/codeDictionaries';
import { toast } from '#services/dialogs/toast';
import { openPage } from '#services/navigation/openPage';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { isFranchiseStore } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';

interface OnlineOrderParams {
  potentialCustomerId: Code;
  userInfo: Partial<PotentialCustomerDetail>;
  /** A tap opens the order's page in the community app, not the form for a new order. */
  quote?: boolean;
}

/** A customer's online orders. Each can be turned into an order of the store. */
@Component({
  selector: 'page-online-order',
  templateUrl: './onlineOrder.html',
  styleUrls: ['./onlineOrder.scss', '../../../../../components/addBar.scss'],
  imports: [GenderIcon, IonContent, IonFooter, IonHeader, ListBody, PullRefresh, RowButton, SalesSearch, SalesToolbar, ServerTimePipe],
})
export class OnlineOrderPage {
  readonly params = pageParams<OnlineOrderParams>();
  private readonly stack = inject(PageStack);
  private readonly userInfo = this.params.userInfo ?? {};
  protected readonly canAdd = !this.params.quote && !isFranchiseStore();

  protected readonly list = pagedList<EShopOrder>(
    (offset, keyword) => {
      const { potentialCustomerId, quote } = this.params;
      return getSmpsOrderListInfo(dropEmptyFields({ potentialCustomerId, offset, limit: 10, keyword, showAll: !!quote }));
    },
    { first: 0, ends: 'short' },
  );
  protected readonly search = wireSearch(this.list);
  private readonly token = figure(getTtbClientToken, { refusal: 'error' });

  constructor() {
    void this.token.load();
  }

  ionViewWillEnter(): void {
    this.search.enter();
    this.list.reload();
  }

  protected choose({ E_SHOP_ORDER_NO: oldSoNo, SERIES: series, TOTAL_PRICE: amount }: EShopOrder): void {
    if (this.params.quote && !oldSoNo) {
      toast.warn('该订单没有订单号，无法打开');
    } else if (this.params.quote) {
      const address = `${appConfig.communityHost}ttb/html/business/jumpPage.html`;
      openPage(`${address}?token=${this.token() ?? ''}&orderSn=${encodeURIComponent(oldSoNo)}`, { white: true });
    } else {
      void this.stack.push('CreateOrderPage', { userInfo: this.userInfo, oldSoNo, series, amount });
    }
  }

  protected add(): void {
    void this.stack.push('CreateOrderPage', { userInfo: this.userInfo });
  }
}
