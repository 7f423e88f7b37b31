import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type FeedbackEntry, getAllOptimal } from '#api/my';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { pagedList, type Refreshable } from '#data/pagedList';
import { FeedbackArea } from './feedbackArea';

/** Recent changes of the app, with the store that had asked for each. */
@Component({
  selector: 'page-optimize',
  templateUrl: './optimize.html',
  styleUrl: './optimize.scss',
  imports: [IonContent, IonHeader, ListBody, PullRefresh, SalesToolbar],
})
export class OptimizePage extends FeedbackArea {
  protected readonly feedbackList = pagedList<FeedbackEntry>(
    pagenum => getAllOptimal({ fixupwall: 0, pagenum, pagesize: 30 }),
    { refusal: 'error' },
  );
  /** Ends the pull after a second, even if the answer hasn't come yet. */
  protected readonly pulled: Refreshable = {
    refresh: control => {
      this.feedbackList.refresh(control);
      setTimeout(() => control.complete(true), 1000);
    },
  };

  constructor() {
    super();
    this.feedbackList.reload();
  }
}
