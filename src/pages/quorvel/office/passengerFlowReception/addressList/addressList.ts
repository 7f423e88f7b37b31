import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type Employee, getDealerEmployeesNew } from '#api/lookups';
import { assignReception } from '#api/reception';
import { refuse } from '#api/shared/answers';
import type { Code } from '#api/shared/records';
import { Submit } from '#api/shared/submit';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { ask } from '#services/questions/ask';
import { oneAtATime } from '#services/questions/oneAtATime';
import { ToastService } from '#services/questions/toast';
import { storedStore } from '#services/session/sessionStore';
import { PageStack } from '#services/ways/pageStack';

/** Gives a visitor to one of the store's consultants. */
@Component({
  selector: 'page-addressList',
  templateUrl: './addressList.html',
  styleUrl: './addressList.scss',
  imports: [IonContent, IonHeader, LoadState, SalesToolbar],
})
export class AddressList {
  protected readonly saleConsultantsList = signal<Employee[]>([]);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly toast = inject(ToastService);
  private readonly recordId = this.stack.params['id'] as Code;

  protected readonly consultants = firstLoad(async () => {
    const answer = await getDealerEmployeesNew(storedStore()?.code ?? '', 'sales_vehicle', true);
    this.saleConsultantsList.set(answer.data ?? []);
    return !refuse(answer);
  });

  constructor() {
    this.stack.backPosition = 1;
  }

  protected readonly distribution = oneAtATime(async ({ unionId: followerId, userName: followerName }: Employee) => {
    if (await ask(followerName ?? '', { title: '分配给', person: true })) {
      const body = { recordId: this.recordId, followerId, followerName };
      if (await this.submit.send(assignReception(body), { refusal: 'warn' })) {
        this.toast.success('分配成功');
        await this.stack.closeAfter(1000, 1);
      }
    }
  });
}
