import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getUnifyFeedbackContentList, type UnifyFeedback } from '#api/messages';
import { line } from '#components/labelLines';
import { ListBody } from '#components/listBody';
import { SalesToolbar } from '#components/salesToolbar';
import { pagedList, readRows } from '#data/pagedList';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { BUYING, feedbackIn } from '../feedbackZones';
import { type Card, MessageCard } from '../messageCard';

/** What users of the community app have written to the store this year, about buying or about using a car. */
@Component({
  selector: 'page-tong-club',
  template: `
    <ion-header><sales-toolbar [title]="params.title ?? ''" backButton="true" rightIcon="assets/sales-icon/three-point.png" rightName="菜单" /></ion-header>
    <ion-content>
      <list-body [list]="messageLists" empty="暂无通知~">
        @for (row of rows(); track $index) {
          <message-card [card]="row.card" [time]="row.entry.createDate" (open)="toProblemFeeback(row.entry)" />
        }
      </list-body>
    </ion-content>
  `,
  imports: [IonContent, IonHeader, ListBody, MessageCard, SalesToolbar],
})
export class TongClubPage {
  readonly params = pageParams<{ title: string }>();
  private readonly stack = inject(PageStack);
  /** The period ends as the page opens, so that the rows don't shift from page to page. */
  private readonly query = feedbackIn(this.params.title);
  protected readonly messageLists = pagedList<UnifyFeedback>(
    pageNo => getUnifyFeedbackContentList({ ...this.query, pageNo, pageSize: 10 }),
    { refusal: 'error', read: data => readRows((data as { data?: unknown } | null)?.data) },
  );
  protected readonly rows = computed(() => this.messageLists.rows().map(entry => ({ entry, card: this.cardOf(entry) })));

  constructor() {
    this.messageLists.reload();
  }

  protected toProblemFeeback(feebackDetails: UnifyFeedback): void {
    void this.stack.push('ProblemFeebackPage', { feebackDetails });
  }

  private cardOf({ mobile, createDate, followStatusName }: UnifyFeedback): Card {
    return {
      title: '桐桐邦问题反馈',
      lines: [
        line('反馈类型：', this.params.title === BUYING ? '购车' : '用车'),
        line('手机号：', mobile),
        line('反馈时间：', createDate),
        line('工单状态：', followStatusName),
      ],
    };
  }
}
