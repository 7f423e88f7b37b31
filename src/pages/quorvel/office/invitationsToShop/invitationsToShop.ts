import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getReceptionTasks, type InvitationTask, type InvitationTaskGroups, updateReceptionTask } from '#api/care';
import { FoldSection, oneOpen } from '#components/foldSection';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList, type PagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { type ListTab, tabbedLists } from '#data/tabbedLists';
import { InvitationStatus } from '#services/codes';
import { serverTimeToLocal } from '#services/dates';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { InvitationRow } from './invitationRow';
import { listWithin } from './listWithin';

interface InvitationTab extends ListTab<unknown> {
  /** The same list with its own type. Missing on the tab with all invitations. */
  days?: PagedList<InvitationTask>;
}

/** The customers whom a consultant has invited to the showroom, by day and with the result. */
@Component({
  selector: 'page-invitations-to-shop',
  templateUrl: './invitationsToShop.html',
  styleUrl: './invitationsToShop.scss',
  imports: [FoldSection, InvitationRow, IonContent, IonHeader, ListBody, ListTabs, PullRefresh, SalesSearch, SalesToolbar],
})
export class InvitationsToShopPage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '邀约到店');
  protected readonly today = this.daysTab('今日', 1);
  private readonly all = pagedList<InvitationTaskGroups>((offset, keyword) => this.ask(4, offset, keyword), {
    step: 10, ends: 'empty', read: groups => (groups ? { rows: [groups as InvitationTaskGroups] } : undefined),
  });
  protected readonly lists = tabbedLists<unknown, InvitationTab>([
    this.today,
    this.daysTab('明日', 2),
    this.daysTab('未来', 3),
    { label: '全部', list: this.all, fresh: true, uncounted: true },
  ]);
  protected readonly groups = [
    { outcome: '待接待', list: listWithin(this.all, ({ dj }) => dj) },
    { outcome: '已到店', list: listWithin(this.all, ({ yj }) => yj) },
    { outcome: '未到店', list: listWithin(this.all, ({ wd }) => wd) },
    { outcome: '已取消', list: listWithin(this.all, ({ qx }) => qx) },
  ];
  protected readonly sections = oneOpen(this.groups[0]);
  protected readonly search = wireSearch(this.lists);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  /** The last chosen day, with which the next picker starts. */
  private invateTime = '';

  constructor() {
    this.lists.reload();
  }

  ionViewWillEnter(): void {
    this.search.enter();
  }

  protected readonly updateData = oneAtATime(async (task: InvitationTask) => {
    if (await ask(`确认取消 ${task.CUSTOMER_NAME || task.MOBILE_PHONE || ''} 的邀约任务吗?`, { title: '取消邀约', no: '不取消' })) {
      await this.change(task, { invateTime: '', status: InvitationStatus.cancelled }, '取消成功');
    }
  });

  protected readonly changeDate1 = oneAtATime(async (task: InvitationTask) => {
    const now = new Date();
    const [min, max] = [serverTimeToLocal(now.toISOString()).slice(0, 10), `${now.getFullYear() + 2}-12-31`];
    const invateTime = await pickDate({ value: this.invateTime, min, max });
    if (invateTime) {
      this.invateTime = invateTime;
      if (timeOf(task.INVITATIONS_RESULT_STR) !== timeOf(invateTime)) {
        await this.change(task, { invateTime, status: '' }, '修改成功');
      }
    }
  });

  protected toCustomerDetailsPage({ POTENTIAL_CUSTOMERS_ID: userId }: InvitationTask): void {
    if (userId) {
      void this.stack.push('CustomerDetails', { userId, salesManagerFlg: this.view.salesManagerFlg });
    }
  }

  private async change(task: InvitationTask, to: { invateTime: string; status: string }, success: string): Promise<void> {
    if (await this.submit.send(updateReceptionTask({ taskId: String(task.TASK_ID), ...to }), { busy: '', reload: () => this.lists.reload() })) {
      toast.success(success);
    }
  }

  private daysTab(label: string, mark: 1 | 2 | 3) {
    const list = pagedList<InvitationTask>((offset, keyword) => this.ask(mark, offset, keyword), { step: 10, id: task => task.TASK_ID });
    return { label, list, days: list };
  }

  private ask<Mark extends 1 | 2 | 3 | 4>(mark: Mark, offset: number, contentQry: string) {
    return getReceptionTasks({ offset, limit: 10, contentQry, mark, unionId: this.view.unionId });
  }
}

/** NaN without a date, so that it never equals another one. */
const timeOf = (date: string | null | undefined) => Date.parse(String(date ?? '').replaceAll('-', '/'));
