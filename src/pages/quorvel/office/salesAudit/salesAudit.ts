import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type ActualSalesRow, auditActual, getActualSales } from '#api/audits';
import { dropEmptyFields } from '#api/records';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { isSheetDone, OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { RoleType } from '#services/codes';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore, storedUnionId } from '#services/session/sessionStore';

/** The sales of a store, which its manager approves or rejects. */
@Component({
  selector: 'page-sales-audit',
  templateUrl: './salesAudit.html',
  styles: 'small { color: var(--text-soft); }',
  imports: [IonContent, IonHeader, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class SalesAuditPage {
  readonly params = pageParams<{ from?: string }>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly dealerCode = storedStore()?.code ?? '';

  protected readonly lists = tabbedLists([
    { id: '0', label: '待审核', list: this.listOf('0') },
    { id: '1', label: '已通过', list: this.listOf('1'), fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch({ ...this.lists, reload: this.lists.reloadAll });
  protected readonly isSheetDone = isSheetDone;

  constructor() {
    this.lists.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
    if (takeOnce(this.params, 'from') === 'Refresh') {
      this.lists.reloadAll();
    }
  }

  protected toDetails({ actualNo }: ActualSalesRow): void {
    void this.stack.push('AuditingDetailPage', { actualNo, navSegment: this.lists.shown().id });
  }

  protected toBillsDetail(item: ActualSalesRow): void {
    void this.stack.push('DeliveryConfirmationPage', { item, canNotEdit: true });
  }

  protected toCancel(row: ActualSalesRow): void {
    void this.audit(row, '0', '是否驳回该条实销信息？', { no: '否', yes: '是' });
  }

  protected toAudit(row: ActualSalesRow): void {
    if (row.isComplete) {
      void this.audit(row, '1', '确定通过该条实销审核？');
    } else {
      this.toDetails(row);
    }
  }

  /** The answer's `data` is a text for the user. */
  private readonly audit = oneAtATime(async ({ actualNo, salesName }: ActualSalesRow, checkResult: '0' | '1', ...question: Parameters<typeof ask>) => {
    const body = { actualNo, checkResult, dealerCode: this.dealerCode, salesName, unionId: storedUnionId() };
    const answer = (await ask(...question)) && (await this.submit.send(auditActual(body), { reload: () => this.lists.reloadAll() }));
    if (answer) {
      toast.success(answer.data);
    }
  });

  private listOf(actualStatus: string) {
    return pagedList<ActualSalesRow>(
      (page, keyword) => getActualSales(dropEmptyFields({
        roleType: RoleType.manager, actualStatus, dealerCode: this.dealerCode, page, pageSize: 20, keyword,
      })),
    );
  }
}
