import { Component, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type FeedbackWallEntry, getTotalUpWallDatas } from '#api/workbench';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { WallEntry } from '#components/wallEntry';
import { pagedList } from '#data/pagedList';
import { Navigation } from '#services/navigation/navigation';
import { FeedbackArea } from './feedbackArea';

/** The wall with the feedback that the makers of the app have accepted. */
@Component({
  selector: 'page-good-feedback',
  templateUrl: './good-feedback.html',
  styleUrl: './good-feedback.scss',
  imports: [IonContent, IonFooter, IonHeader, ListBody, PullRefresh, SalesToolbar, WallEntry],
})
export class GoodFeedbackPage extends FeedbackArea {
  protected readonly lists = pagedList<FeedbackWallEntry>(
    pageNumber => getTotalUpWallDatas({ pageNumber, pageSize: 20 }),
    { refusal: 'error' },
  );
  private readonly navigation = inject(Navigation);

  constructor() {
    super();
    this.lists.reload();
  }

  protected toFbStoreListPage({ questionUpWallDtos: dealerList }: FeedbackWallEntry): void {
    void this.navigation.openModal('FbStoreListPage', { dealerList }, 'modal-from-bottom1');
  }

  protected toFeedback(): void {
    void this.stack.push('FeedbackPage');
  }
}
