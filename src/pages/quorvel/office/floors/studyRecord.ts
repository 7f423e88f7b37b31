import { Component, inject, signal } from '@angular/core';
import { getCourseSeriesListByUser, getProductCompulsory, StudyCourse } from '#api/workbench';
import { Academy } from '#components/academy';
import { CourseRow } from '#components/courseRow';
import { ListBody } from '#components/listBody';
import { figure } from '#data/figure';
import { pagedList } from '#data/pagedList';
import { formatDateByPattern } from '#services/dates';
import { IdentityGate } from '#services/session/identityGate';
import { storedUserInfo } from '#services/session/sessionStore';

const SIZE = 5;

const cardNo = () => storedUserInfo()?.idCard ?? '';

/** The user's courses of this month, and those recommended. */
@Component({
  selector: 'study-record',
  templateUrl: './studyRecord.html',
  styleUrls: ['./fold.scss', './studyRecord.scss'],
  imports: [CourseRow, ListBody],
})
export class StudyRecord {
  protected readonly studyList = pagedList<StudyCourse, string>(
    (page, _keyword, time) => getCourseSeriesListByUser({ cardNo: cardNo(), page, size: SIZE, state: '3', time }),
    { size: SIZE, filter: () => formatDateByPattern(new Date(), 'YYYY-mm') },
  );
  protected readonly courses = figure(getProductCompulsory);
  protected readonly showStudy = signal(true);

  private readonly academy = inject(Academy);
  private readonly gate = inject(IdentityGate);

  constructor() {
    this.refresh();
  }

  /** Until the answer comes, and if there is none, the courses stay. */
  refresh(): void {
    this.studyList.refresh({ complete: () => {} });
    if (!this.courses()) {
      void this.courses.load(cardNo(), 1, 3);
    }
  }

  /** Loads again what has failed. */
  retry(): void {
    if (this.studyList.failed() || this.courses.failed()) {
      this.refresh();
    }
  }

  protected toClass(course: { id: string }): void {
    this.gate.withIdCard(() => void this.academy.toClass(course));
  }
}
