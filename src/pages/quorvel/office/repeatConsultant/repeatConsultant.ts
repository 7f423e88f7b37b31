import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { checkPotentialCollision, type CollisionRecord, getPotentialCollisionList } from '#api/leads';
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
import { sameCode } from '#services/codeDictionaries';
import { YesNo } from '#services/codes';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PageStack } from '#services/navigation/pageStack';

/** Customers whom two consultants claim. A manager gives each to one of them. */
@Component({
  selector: 'page-repeat-consultant',
  templateUrl: './repeatConsultant.html',
  styleUrl: './repeatConsultant.scss',
  imports: [CustomerRow, IonContent, IonHeader, ListBody, ListTabs, OpenLevelPipe, PullRefresh, RowButton, SalesSearch, SalesToolbar, TickBox],
})
export class RepeatConsultantPage {
  protected readonly notAuditList = this.listOf(0);
  protected readonly lists = tabbedLists([
    { label: '待审核', list: this.notAuditList },
    { label: '已审核', list: this.listOf(1), fresh: true },
  ]);
  protected readonly search = wireSearch({ ...this.lists, reload: this.lists.reloadAll }, { choosing: true });
  /** For each row at most one of the two consultants can be ticked. */
  protected readonly oldChecked = ticks(this.notAuditList);
  protected readonly newChecked = ticks(this.notAuditList);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  constructor() {
    this.lists.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
  }

  protected checked(row: CollisionRecord, on: boolean, box: typeof this.oldChecked): void {
    this.oldChecked.set(row, on && box === this.oldChecked);
    this.newChecked.set(row, on && box === this.newChecked);
  }

  protected oldKeeps({ PROCESSED_STATUS }: CollisionRecord): boolean {
    return sameCode(PROCESSED_STATUS, YesNo.no);
  }

  protected readonly toAllot = oneAtATime(async (row: CollisionRecord) => {
    const isNew = this.newChecked.has(row);
    if (!isNew && !this.oldChecked.has(row)) {
      return;
    }
    const [consultant, name] = isNew ? [row.CURR_CONSULTANT, row.CURR_CONSULTANT_NAME] : [row.OLD_CONSULTANT, row.OLD_CONSULTANT_NAME];
    if (await ask(`确定将该潜客分配给 ${name ?? ''} 顾问？`)) {
      const request = checkPotentialCollision({ consultant: String(consultant), id: String(row.ID) });
      await this.submit.send(request, { reload: () => this.lists.reloadAll() });
    }
  });

  protected toCustomerDetails({ POTENTIAL_CUSTOMERS_ID: userId }: CollisionRecord): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, salesManagerFlg: true });
    }
  }

  private listOf(mark: number) {
    return pagedList<CollisionRecord>((offset, contentQry) => getPotentialCollisionList({ mark, offset, limit: 5, contentQry }), { step: 5 });
  }
}
