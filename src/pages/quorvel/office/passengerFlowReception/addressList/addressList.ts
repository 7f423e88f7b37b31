import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { underAnyCode } from '#api/answers';
import { type Employee, getDealerEmployeesNew } from '#api/lookups';
import { assignReception } from '#api/reception';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import type { Code } from '#services/codeDictionaries';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';

/** Lets the front desk assign a visitor to one of the store's consultants. */
@Component({
  selector: 'page-addressList',
  templateUrl: './addressList.html',
  styleUrl: './addressList.scss',
  imports: [IonContent, IonHeader, LoadState, SalesToolbar],
})
export class AddressList {
  readonly params = pageParams<{ id: Code }>();
  private readonly id = this.params.id ?? '';
  protected readonly saleConsultantsList = signal<Employee[]>([]);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected readonly consultants = firstLoad(async refuse => {
    const answer = await underAnyCode(getDealerEmployeesNew(storedStore()?.code ?? '', 'sales_vehicle', true));
    this.saleConsultantsList.set(answer.data ?? []);
    return !refuse(answer);
  });

  constructor() {
    this.stack.backPosition = this.stack.positionUnder('FlowDetails');
  }

  protected readonly distribution = oneAtATime(async ({ unionId: followerId, userName: followerName }: Employee) => {
    if (await ask(followerName ?? '', { title: '分配给', person: true })) {
      const body = { recordId: this.id, followerId, followerName };
      if (await this.submit.send(assignReception(body), { refusal: 'warn' })) {
        toast.success('分配成功');
        await this.stack.closeAfter(1000, this.stack.backPosition);
      }
    }
  });
}
