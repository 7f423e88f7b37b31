import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { deleteMarketPicture, type DeliveryPictureRecord, getMarketPictures, unbindPictureToActual } from '#api/audits';
import type { ApiResponse } from '#api/client';
import { dropEmptyFields } from '#api/records';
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

/** The user's photos of hand-overs, each of which has to be bound to a sale. */
@Component({
  selector: 'page-delivery-picture',
  templateUrl: './deliveryPicture.html',
  styleUrl: './deliveryPicture.scss',
  imports: [IonContent, IonHeader, ListBody, ListTabs, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class DeliveryPicturePage {
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly unionId = storedUnionId();

  protected readonly noAllotList = this.listOf('0');
  protected readonly lists = tabbedLists([{ label: '未绑定', list: this.noAllotList }, { label: '已绑定', list: this.listOf('1'), uncounted: true }]);
  protected readonly search = wireSearch(this.lists);

  /** The pages opened from here add photos and bind them. */
  ionViewWillEnter(): void {
    this.search.enter();
    this.lists.reload();
  }

  protected toPictureInfo(): void {
    void this.stack.push('PictureInfoPage');
  }

  protected bind({ id }: DeliveryPictureRecord): void {
    void this.stack.push('BindCustomerPage', { id });
  }

  protected readonly delete = oneAtATime(async ({ id }: DeliveryPictureRecord) => {
    if ((await ask('确认删除？', { no: '否', yes: '是' })) && (await this.send(deleteMarketPicture(id)))) {
      toast.success('删除成功');
    }
  });

  protected readonly unBind = oneAtATime(async ({ id }: DeliveryPictureRecord) => {
    if ((await ask('确认解绑？', { no: '否', yes: '是' })) && (await this.send(unbindPictureToActual(id)))) {
      toast.success('解绑成功');
    }
  });

  private send(request: Promise<ApiResponse>) {
    return this.submit.send(request, { reload: () => this.lists.reload() });
  }

  private listOf(bindStatus: string) {
    return pagedList<DeliveryPictureRecord>(
      (page, keywords) => getMarketPictures(dropEmptyFields({ bindStatus, keywords, page, pageSize: 10, unionId: this.unionId })),
    );
  }
}
