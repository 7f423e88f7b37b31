import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { activatePotential, getManageFailListInfo } from '#api/month';
import type { DefeatedCustomer } from '#api/records';
import { OpenLevelPipe } from '#components/customer/customerMarks';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import type { FilterResult } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { monthFilter } from '../monthFilter';
import { whoseCustomers } from '../whose';

/** The customers whom the store lost this month. They can be reactivated. */
@Component({
  selector: 'page-mp-fail-audit',
  templateUrl: './mpFailAudit.html',
  styleUrl: '../list.scss',
  imports: [CustomerRow, IonContent, IonHeader, ListBody, OpenLevelPipe, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class MpFailAuditPage {
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  protected readonly filter = monthFilter(
    { dateName: '建潜时间', consultant: true, brandList: true, potentialCustomerLevel: true }, () => this.data.reload(),
  );
  protected readonly data = pagedList<DefeatedCustomer, FilterResult | undefined>(
    (offset, contentQry, filter) => getManageFailListInfo({ ...queryOf(filter), contentQry, offset }),
    { step: 10, filter: this.filter.chosen },
  );
  protected readonly search = wireSearch(this.data);

  constructor() {
    this.data.reload();
  }

  protected toCustomerDetails({ POTENTIAL_CUSTOMERS_ID: userId, MOBILE_PHONE: phone }: DefeatedCustomer): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, phone });
    }
  }

  protected readonly activation = oneAtATime(async ({ POTENTIAL_CUSTOMERS_ID: id = '' }: DefeatedCustomer) => {
    if ((await ask('确认激活该客户吗？激活前后客户等级不变')) && (await this.submit.send(activatePotential(id), { reload: () => this.data.reload() }))) {
      toast.success('操作成功', undefined, true);
    }
  });
}

function queryOf({ screenData }: Partial<FilterResult> = {}) {
  return {
    beginTime: screenData?.startTime ?? '',
    endTime: screenData?.endTime ?? '',
    consultant: whoseCustomers(screenData?.consultantArr),
    brandId: String(screenData?.brandArr ?? ''),
    level: String(screenData?.potentialCustomerLevelArr ?? ''),
  };
}
