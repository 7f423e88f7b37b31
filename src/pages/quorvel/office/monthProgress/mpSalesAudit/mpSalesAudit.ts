import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ActualSalesRow } from '#api/audits';
import { getDealActual } from '#api/month';
import { LevelBadge } from '#components/customer/customerMarks';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList, readRows, type RowPage } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { reviewLabel } from '#services/codeDictionaries';
import { IntentLevel } from '#services/codes';
import { type FilterResult, orderFilterOf, wholeDays } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { storedRole, storedStore, storedUnionId } from '#services/session/sessionStore';
import { monthFilter } from '../monthFilter';
import { monthRoleType } from '../whose';

/** The intent levels by the short codes that sales have instead. */
const LEVELS: Record<string, number> = { 1: IntentLevel.n, 2: IntentLevel.h, 3: IntentLevel.a };

/** The sales of this month that have passed the audit, and those whose car was returned. */
@Component({
  selector: 'page-mp-sales-audit',
  templateUrl: './mpSalesAudit.html',
  imports: [IonContent, IonHeader, LevelBadge, ListBody, ListTabs, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class MpSalesAuditPage {
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly unionId = storedUnionId();
  protected readonly filter = monthFilter({
    dateName: '审核时间', consultant: storedRole() === 'sales_manager', brandList: true, carModel: true, customerSource: true,
  }, () => this.lists.reload());

  protected readonly lists = tabbedLists([
    { id: '0', label: '已通过', list: this.listOf('0'), fresh: true, uncounted: true },
    { id: '1', label: '退车中', list: this.listOf('1'), fresh: true, uncounted: true },
    { id: '2', label: '已退车', list: this.listOf('2'), fresh: true, uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  constructor() {
    this.lists.reloadAll();
  }

  protected levelOf({ status }: ActualSalesRow): number | undefined {
    return LEVELS[String(status)];
  }

  /** Whether the buyer has written a review. For returned cars the server doesn't say. */
  protected reviewOf({ isComment }: ActualSalesRow): string | undefined {
    return this.lists.shown().id === '2' ? undefined : reviewLabel(isComment);
  }

  protected toDetails({ actualNo }: ActualSalesRow): void {
    void this.stack.push('AuditingDetailPage', { actualNo });
  }

  protected toCarComment({ vin }: ActualSalesRow): void {
    void this.stack.push('BuyCarOpinonPage', { vin });
  }

  private listOf(type: string) {
    const { dealerCode, unionId } = this;
    return pagedList<ActualSalesRow, FilterResult | undefined>(
      (page, keyword, filter) =>
        getDealActual({ dealerCode, unionId, ...(filter && queryOf(filter)), roleType: monthRoleType(), type, page, pageSize: 20, keyword }),
      { filter: this.filter.chosen, read: readDeals },
    );
  }
}

/** An empty invoice code means that there is no invoice. */
function readDeals(data: unknown): RowPage<ActualSalesRow> {
  const page = readRows<ActualSalesRow>(data);
  return { ...page, rows: page.rows.map(row => (row.invoiceCode === '' ? { ...row, invoiceCode: 0 } : row)) };
}

function queryOf(filter: FilterResult) {
  const [startCheckTime, endCheckTime] = wholeDays(filter.screenData);
  return { ...orderFilterOf(filter), startCheckTime, endCheckTime };
}
