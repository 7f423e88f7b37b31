import { Component, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { getManageQueryCustInfo, type MonthPotentialCustomerRow } from '#api/month';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox, ticks } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { regionChoice } from '#data/regions';
import { localTime } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import type { RegionChoice } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { type FilterResult, leadFilterOf } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { storedNationalClueClean, storedRole } from '#services/session/sessionStore';
import { monthFilter } from '../monthFilter';
import { whoseCustomers } from '../whose';

/** The new customers of this month. A manager can give several of them to a consultant at once. */
@Component({
  selector: 'page-mp-potential-customer',
  templateUrl: './mpPotentialCustomer.html',
  styleUrls: ['../list.scss', '../../../../../components/tickBar.scss'],
  imports: [CustomerRow, IonContent, IonFooter, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar, TickBox],
})
export class MpPotentialCustomerPage {
  private readonly stack = inject(PageStack);
  private readonly regions = regionChoice();
  private readonly enableNationalClueClean = storedNationalClueClean() === 'true';
  /** The region for which the customers are meant, in stores that serve the whole country. */
  private region?: RegionChoice;

  protected readonly isManageFlg = storedRole() === 'sales_manager';
  protected readonly isAllotFlg = signal(false);
  protected readonly filter = monthFilter({
    isOnlineOrder: true, dateName: '建潜时间', consultant: true, carModel: true, potentialCustomerLevel: true, keyCustomers: true,
    potentialCustomerStatus: true, arrival: true, customerSource: true, followQry: true,
  }, () => this.data.reload());
  protected readonly data = pagedList<MonthPotentialCustomerRow, FilterResult | undefined>(
    (offset, contentQry, filter) => getManageQueryCustInfo({ ...queryOf(filter), contentQry, offset }, !!contentQry && !offset),
    { step: 10, id: row => row.POTENTIAL_CUSTOMERS_ID, ends: 'empty', filter: this.filter.chosen },
  );
  protected readonly search = wireSearch(this.data, { choosing: true });
  protected readonly ticks = ticks(this.data, isTickable);
  protected readonly isTickable = isTickable;

  constructor() {
    inject(AppEvents).on('reloadNotePage', () => this.data.reload());
    this.data.reload();
    if (this.isManageFlg && this.enableNationalClueClean) {
      void this.regions.load();
    }
  }

  protected toCustomerDetails({ POTENTIAL_CUSTOMERS_ID: userId, ORDER_TYPE, MOBILE_PHONE: phone }: MonthPotentialCustomerRow): void {
    void this.stack.push('CustomerDetails', { userId, ORDER_TYPE, phone });
  }

  protected readonly toAllot = oneAtATime(async () => {
    if (this.enableNationalClueClean) {
      const region = await this.regions.choose({ noArea: '不选择', start: this.region });
      if (!region) {
        return;
      }
      this.region = region;
    }
    const potentialCustomersId = this.ticks.rows().map(row => row.POTENTIAL_CUSTOMERS_ID).join();
    if (!potentialCustomersId) {
      toast.warn('请选择潜客', undefined, true);
      return;
    }
    const place = { city: this.region?.city.id, county: this.region?.area.id };
    await this.stack.push('ClueAddressList', { potentialCustomersId, pageOfFrom: 'customerDetails', ...place });
  });

  protected dayOf({ PLAN_ACTION_DATE }: MonthPotentialCustomerRow): string {
    return localTime(PLAN_ACTION_DATE, 'YYYY-mm-dd');
  }
}

/** Customers with certain orders must stay with their consultant. */
function isTickable({ POTENTIAL_CUSTOMERS_ID, ORDER_TYPE }: MonthPotentialCustomerRow): boolean {
  return !!POTENTIAL_CUSTOMERS_ID && ORDER_TYPE !== 'Z50';
}

function queryOf(filter: Partial<FilterResult> = {}) {
  const { screenData } = filter;
  return {
    ...leadFilterOf(filter),
    consultant: whoseCustomers(screenData?.consultantArr),
    level: String(screenData?.potentialCustomerLevelArr ?? ''),
    keyCustomers: String(screenData?.keyCustomersCheckArr ?? ''),
    potentialCustomerStatus: String(screenData?.potentialCustomerStatusCheckArr ?? ''),
    followUpTimes: String(screenData?.followUpTimesCheckArr ?? ''),
    arrival: String(screenData?.arrivalCheckArr ?? ''),
    customerSource: String(screenData?.customerSourceCheckArr ?? ''),
    recentFollowUp: String(screenData?.recentFollowUpCheckArr ?? ''),
    isOnlineOrder: String(screenData?.isOnlineOrderCheckArr ?? ''),
    followQry: screenData?.followQry ?? '',
  };
}
