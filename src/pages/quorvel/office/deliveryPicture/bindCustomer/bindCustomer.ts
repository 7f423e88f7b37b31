import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type ActualSalesRow, bindPictureToActual, getNeedBindActual } from '#api/audits';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import type { Code } from '#services/codeDictionaries';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';

/** Finds the sale to which a photo of a hand-over belongs. */
@Component({
  selector: 'page-bind-customer',
  templateUrl: './bindCustomer.html',
  imports: [IonContent, IonHeader, ListBody, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class BindCustomerPage {
  readonly params = pageParams<{ id: Code }>();
  private readonly id = this.params.id ?? '';
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly dealerCode = storedStore()?.code ?? '';

  protected readonly noAllotList = pagedList<ActualSalesRow>(
    (page, keywords) => getNeedBindActual(dropEmptyFields({ dealerCode: this.dealerCode, keywords, page, pageSize: 20 })),
    { refusal: 'error' },
  );
  protected readonly search = wireSearch(this.noAllotList);

  constructor() {
    this.noAllotList.reload();
  }

  protected readonly confirm = oneAtATime(async ({ actualNo }: ActualSalesRow) => {
    const body = {
      actualNo, binder: storedUserInfo()?.name ?? '', id: this.id, unionId: storedUnionId(),
    };
    if ((await ask('确认绑定该客户？', { no: '否', yes: '是' })) && (await this.submit.send(bindPictureToActual(body)))) {
      toast.success('绑定成功');
      await this.stack.closeAfter(0);
    }
  });
}
