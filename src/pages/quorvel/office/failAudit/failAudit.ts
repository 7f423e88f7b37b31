import { Component, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type AuditLostFollowBody, auditPlLostFollow, getPlLostFollowList, type LostFollowItem } from '#api/audits';
import { OpenLevelPipe } from '#components/customer/customerMarks';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox, ticks } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { ask, askText } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

/** Customers whom consultants have reported as lost. A manager approves that or rejects it. */
@Component({
  selector: 'page-fail-audit',
  templateUrl: './failAudit.html',
  styleUrls: ['./failAudit.scss', '../../../../components/tickBar.scss'],
  imports: [CustomerRow, IonContent, IonFooter, IonHeader, ListBody, ListTabs, OpenLevelPipe, PullRefresh, RowButton, SalesSearch, SalesToolbar, TickBox],
})
export class FailAuditPage {
  protected readonly notAuditList = this.listOf(0);
  protected readonly lists = tabbedLists([{ label: '待审核', list: this.notAuditList }, { label: '已审核', list: this.listOf(1) }]);
  protected readonly search = wireSearch(this.lists, { choosing: true });
  protected readonly ticks = ticks(this.notAuditList);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  /** The last reason and the rows that it was for, so that it shows again if it couldn't be sent. */
  private unsent = { ids: '', reason: '' };

  constructor() {
    this.lists.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
  }

  protected toCustomerDetails({ POTENTIAL_CUSTOMERS_ID: userId }: LostFollowItem): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, salesManagerFlg: true });
    }
  }

  /** The consultant keeps the customer. The reason may be empty. */
  protected readonly reject = oneAtATime(async (rows: LostFollowItem[]) => {
    const value = idsOf(rows) === this.unsent.ids ? this.unsent.reason : '';
    const reason = this.hasAny(rows) ? await askText('确定驳回该条战败审核？', { placeholder: '请输入驳回原因', value }) : undefined;
    if (reason !== undefined) {
      this.unsent = { ids: idsOf(rows), reason };
      await this.decide(rows, '0', reason);
    }
  });

  protected readonly approve = oneAtATime(async (rows: LostFollowItem[]) => {
    if (this.hasAny(rows) && (await ask('确定通过该条战败审核？'))) {
      await this.decide(rows, '2');
    }
  });

  private hasAny({ length }: LostFollowItem[]): boolean {
    if (!length) {
      toast.warn('请选择潜客', undefined, true);
    }
    return length > 0;
  }

  private async decide(rows: LostFollowItem[], operationMark: AuditLostFollowBody['operationMark'], reviewResult = ''): Promise<void> {
    const request = auditPlLostFollow({ operationMark, ids: idsOf(rows), reviewResult });
    if (await this.submit.send(request, { reload: () => this.lists.reload() })) {
      toast.success('操作成功', undefined, true);
    }
  }

  private listOf(isAudit: 0 | 1) {
    return pagedList<LostFollowItem>(
      (offset, contentQry) => getPlLostFollowList({ isAudit, offset, limit: 10, contentQry, isFailed: 'YES' }), { step: 10 },
    );
  }
}

const idsOf = (rows: LostFollowItem[]) => rows.map(({ ACTION_ID }) => ACTION_ID).join();
