import { Component, inject, Pipe, PipeTransform } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PotentialFollowItem, searchPotentialFollow } from '#api/potential';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import type { Code } from '#services/codeDictionaries';
import { localTime } from '#services/dates';
import { FilterDrawer, FilterResult, leadFilterOf } from '#services/navigation/filter';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';

/** The day by which a follow-up is due. Planned for any time after midnight, it is due by the next day. */
@Pipe({ name: 'planDay' })
export class PlanDayPipe implements PipeTransform {
  transform(time: Code | null | undefined): string {
    return localTime(time, 'YYYY-mm-dd', 86_399_000);
  }
}

/** The potential customers whom a consultant has to follow up. */
@Component({
  selector: 'page-potential-customer-follow',
  templateUrl: './potentialCustomerFollow.html',
  styleUrl: './potentialCustomerFollow.scss',
  imports: [CustomerRow, IonContent, IonHeader, ListBody, ListTabs, PlanDayPipe, PullRefresh, SalesSearch, SalesToolbar],
})
export class PotentialCustomerFollowPage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '潜客跟进');
  protected readonly toDayList = this.listOf(0);
  protected readonly allList = this.listOf(4);
  protected readonly lists = tabbedLists([
    { label: '今日', list: this.toDayList },
    { label: '明日', list: this.listOf(3) },
    { label: '逾期', list: this.listOf(1) },
    { label: '全部', list: this.allList, fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  private readonly stack = inject(PageStack);
  private readonly drawer = inject(FilterDrawer);
  private filter?: FilterResult;

  constructor() {
    this.lists.reload();
  }

  /** Only the shown tab reloads. The others keep their rows until they load the next time. */
  protected async openMenu(): Promise<void> {
    const sections = { isOnlineOrder: true, dateName: '建潜时间', carModel: true, potentialCustomerLevel: true, followQry: true };
    const filter = await this.drawer.openFilter(sections, this.filter);
    if (filter) {
      this.filter = filter;
      this.lists.shown().list.reload();
    }
  }

  protected toCustomerDetails({ POTENTIAL_CUSTOMERS_ID: userId, ORDER_TYPE, MOBILE_PHONE: phone }: PotentialFollowItem): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, ORDER_TYPE, phone, salesManagerFlg: this.view.salesManagerFlg });
    }
  }

  private listOf(mark: number) {
    const { unionId } = this.view;
    return pagedList<PotentialFollowItem, FilterResult | undefined>(
      (offset, contentQry, filter) =>
        searchPotentialFollow({ mark, contentQry, offset, unionId, isOnlineOrder: '', ...(filter && queryOf(filter)) }),
      { step: 10, id: row => row.POTENTIAL_CUSTOMERS_ID, filter: () => this.filter },
    );
  }
}

function queryOf(filter: FilterResult) {
  const { followQry, potentialCustomerLevelArr, isOnlineOrderCheckArr } = filter.screenData;
  return { ...leadFilterOf(filter), followQry, level: potentialCustomerLevelArr.join(), isOnlineOrder: isOnlineOrderCheckArr.join() };
}
