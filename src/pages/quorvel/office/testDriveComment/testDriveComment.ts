import { Component, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getTestDriveSurvey, type TestDriveSurveyAnswer } from '#api/testDrives';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { StarRating } from '#components/starRating';
import { type Code, sameCode } from '#services/codeDictionaries';
import { pageParams } from '#services/navigation/pageStack';

/** How a customer rated a test drive. */
@Component({
  selector: 'page-testDriveComment',
  templateUrl: './testDriveComment.html',
  styles: `
    h2 { display: flex; flex-wrap: wrap; gap: var(--gap-small); align-items: center; margin: 0; font-size: var(--size-large); }
    span { color: var(--text-soft); font-size: var(--size-body); font-weight: normal; }
    p { margin: var(--gap-small) 0; overflow-wrap: anywhere; }
    small { color: var(--text-soft); }
  `,
  imports: [IonContent, IonHeader, LoadState, SalesToolbar, StarRating],
})
export class TestDriveCommentPage {
  readonly params = pageParams<{ testDriveId?: Code }>();
  protected readonly commentList = signal<TestDriveSurveyAnswer[]>([]);
  protected readonly isRated = ({ type }: TestDriveSurveyAnswer) => sameCode(type, 0);
  protected readonly loading = firstLoad(async refuse => {
    const answer = await getTestDriveSurvey(this.params.testDriveId ?? '');
    this.commentList.set(Array.isArray(answer.data) ? answer.data : []);
    return !refuse(answer, 'error', { always: true, text: '获取评价失败' });
  });
}
