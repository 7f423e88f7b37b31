import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type ActualSalesRow, getActualSales, getRejectReason } from '#api/audits';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { RoleType } from '#services/codes';
import { tell } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore, storedUnionId } from '#services/session/sessionStore';
import { controlsOf, isIdentified } from './saleControls';

/** A consultant's sales, with the steps that each still needs for the audit. */
@Component({
  selector: 'page-actual-sales',
  templateUrl: './actualSales.html',
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class ActualSalesPage {
  readonly params = pageParams<ManagerViewParams & { from?: string }>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly dealerCode = storedStore()?.code ?? '';
  private asking = false;

  protected readonly view = managerView(this.params, '实销', storedUnionId());
  protected readonly lists = tabbedLists([
    { id: '0', label: '待审核', list: this.listOf('0') },
    { id: '1', label: '已审核', list: this.listOf('1'), fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);
  protected readonly controlsOf = controlsOf;

  constructor() {
    this.lists.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
    if (takeOnce(this.params, 'from') === 'Refresh') {
      this.lists.reloadAll();
    }
  }

  protected toDetails(row: ActualSalesRow): void {
    if (!this.asking) {
      void this.stack.push('AuditingDetailPage', { actualNo: row.actualNo, navSegment: this.lists.shown().id, IDlogic: isIdentified(row) });
    }
  }

  protected toCarComment({ vin }: ActualSalesRow): void {
    void this.stack.push('BuyCarOpinonPage', { vin });
  }

  protected readonly showReason = oneAtATime(async ({ actualNo }: ActualSalesRow) => {
    this.asking = true;
    const answer = await this.submit.send(getRejectReason(actualNo));
    this.asking = false;
    if (answer && this.stack.onTop) {
      await tell(answer.data ?? '', { title: '驳回原因' });
    }
  });

  private listOf(actualStatus: string) {
    return pagedList<ActualSalesRow>(
      (page, keyword) => getActualSales(dropEmptyFields({
        roleType: RoleType.consultant, actualStatus, dealerCode: this.dealerCode, unionId: this.view.unionId, page, pageSize: 20, keyword,
      })),
    );
  }
}
