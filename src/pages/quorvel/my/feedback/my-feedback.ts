import { Component, Pipe, PipeTransform } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type FeedbackEntry, getQuestions, type QuestionsQuery } from '#api/my';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { pagedList } from '#data/pagedList';
import { tabbedLists } from '#data/tabbedLists';
import { storedUnionId } from '#services/session/sessionStore';
import { FeedbackArea } from './feedbackArea';
import { feedbackTypes } from './feedbackTypes';
import { PictureRow } from './pictureRow';

/** The colour of a kind of feedback; none for a kind that isn't known. */
@Pipe({ name: 'typeColour' })
export class TypeColourPipe implements PipeTransform {
  transform(type: string): string | undefined {
    return feedbackTypes.find(({ id }) => id === type)?.colour;
  }
}

/** What the user has written to the makers of the app, and their replies. */
@Component({
  selector: 'page-my-feedback',
  templateUrl: './my-feedback.html',
  styleUrl: './my-feedback.scss',
  imports: [IonContent, IonHeader, ListBody, ListTabs, PictureRow, PullRefresh, SalesToolbar, TypeColourPipe],
})
export class MyFeedbackPage extends FeedbackArea {
  protected readonly waiting = listOf('1');
  protected readonly lists = tabbedLists([
    { label: '待回复', list: this.waiting },
    { label: '已回复', list: listOf('0') },
    { label: '全部', list: listOf() },
  ]);

  constructor() {
    super();
    this.lists.reload();
  }
}

function listOf(replystatus?: QuestionsQuery['replystatus']) {
  const unionid = storedUnionId() || undefined;
  return pagedList<FeedbackEntry>(
    pagenum => getQuestions({ unionid, replystatus, pagenum, pagesize: 20 }),
    { refusal: 'error' },
  );
}
