import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { bindCusWechat, type EnterpriseChatFriend, getBindingCusWechat, getUnboundingCusWechat, synchroWechat } from '#api/my';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { tabbedLists } from '#data/tabbedLists';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { storedUnionId } from '#services/session/sessionStore';

/** The code of the answer if the friend isn't a customer yet. */
const NO_CUSTOMER = 201;

/** The user's friends in the enterprise chat, each of which can be bound to a customer's record. */
@Component({
  selector: 'page-enterpriseWechat',
  templateUrl: './enterpriseWechat.html',
  styleUrl: './enterpriseWechat.scss',
  imports: [IonContent, IonHeader, ListBody, ListTabs, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class EnterpriseWechatPage {
  private readonly unionId = storedUnionId();
  /** Has the back end fetch the friends from the enterprise chat. The lists load in any case. */
  private readonly synchronised = synchroWechat(this.unionId).catch(() => undefined);
  protected readonly unbound = this.listOf(getUnboundingCusWechat);
  protected readonly lists = tabbedLists([
    { label: '待绑定', list: this.unbound, uncounted: true },
    { label: '已绑定', list: this.listOf(getBindingCusWechat), uncounted: true },
  ]);
  protected readonly search = wireSearch(this.lists);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  constructor() {
    this.lists.reload();
  }

  protected readonly toBind = oneAtATime(async ({ USERID, EXTERNAL_USERID }: EnterpriseChatFriend) => {
    const answer = await this.submit.send(
      bindCusWechat(this.unionId, USERID, EXTERNAL_USERID), { refusal: 'warn', always: true, wayOn: NO_CUSTOMER, reload: () => this.lists.reload() },
    );
    if (answer?.code === NO_CUSTOMER) {
      await this.offerLead(answer?.msg);
    } else if (answer) {
      toast.success(answer.msg);
    }
  });

  private async offerLead(reason?: string): Promise<void> {
    if (await ask(reason || '该好友还不是您的潜客', { yes: '去自建' })) {
      void this.stack.push('CreateCluePage');
    }
  }

  private listOf(request: typeof getBindingCusWechat) {
    return pagedList<EnterpriseChatFriend>(async (offset, keyword) => {
      await this.synchronised;
      return request(this.unionId, keyword || undefined, 10, offset);
    }, { step: 10, ends: 'empty' });
  }
}
