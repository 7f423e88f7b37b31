import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type CareTaskListItem, getCustomerCareTasks } from '#api/care';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { CareTaskTypePipe, SliceTextPipe } from '#pipes/labels';
import { sameCode } from '#services/codeDictionaries';
import { Gender } from '#services/codes';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedUnionId } from '#services/session/sessionStore';

/** The buyers whom a consultant has to contact after the purchase. */
@Component({
  selector: 'page-customer-care',
  templateUrl: './customerCare.html',
  styleUrl: './customerCare.scss',
  imports: [
    CareTaskTypePipe, CustomerRow, IonContent, IonHeader, ListBody, ListTabs, PullRefresh, SalesSearch, SalesToolbar, SliceTextPipe,
  ],
})
export class CustomerCarePage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '客户关怀', storedUnionId());
  protected readonly allList = this.listOf(4);
  protected readonly lists = tabbedLists([
    { label: '今日', list: this.listOf(1, 'today') },
    { label: '明日', list: this.listOf(2, 'tomorrow') },
    { label: '全部', list: this.allList, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  private readonly stack = inject(PageStack);

  constructor() {
    this.lists.reload();
  }

  protected isWoman({ GENDER }: CareTaskListItem): boolean {
    return sameCode(GENDER, Gender.female);
  }

  protected toCustomerCareDetails({ vin }: CareTaskListItem): void {
    if (vin) {
      void this.stack.push('CustomerCareDetailsPage', { vin });
    }
  }

  private listOf(tab: number, timeType?: 'today' | 'tomorrow') {
    const { unionId } = this.view;
    return pagedList<CareTaskListItem>((pageNum, text) => {
      const wanted = { contentQry: text, modelName: text, potentialName: text, potentialTel: text };
      return getCustomerCareTasks({ pageNum, pageSize: 10, unionId, timeType, ...wanted }, unionId, tab);
    }, { id: timeType && (({ vin, taskType }) => (vin ? `${vin} ${taskType}` : undefined)) }); // in "全部" tasks stay when they are done
  }
}
