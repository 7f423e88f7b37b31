import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { getFeedbackFollowRecords, saveFeedbackFollowRecord, type UnifyFeedback } from '#api/messages';
import { picturesIn } from '#api/records';
import { type LabelLine, LabelLines, line } from '#components/labelLines';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { Submit } from '#data/submit';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';

const WRITERS: Record<string, string> = { 1: '厂家用户', 2: '用户' };

/** Feedback of a customer with the replies to it, to which the store can add one. */
@Component({
  selector: 'page-problem-feeback',
  templateUrl: './problemFeeback.html',
  styleUrl: './problemFeeback.scss',
  imports: [IonContent, IonFooter, IonHeader, LabelLines, PictureSlot, SalesToolbar],
})
export class ProblemFeebackPage {
  readonly params = pageParams<{ feebackDetails: UnifyFeedback }>();
  private readonly stack = inject(PageStack);
  private readonly feebackDetails: Partial<UnifyFeedback> = this.params.feebackDetails ?? {};
  protected readonly lines = linesOf(this.feebackDetails);
  protected readonly imgArr = picturesIn(this.feebackDetails.contents?.[0]?.imageList);
  protected readonly content = signal('');
  protected readonly recodeList = computed(() =>
    (this.records()?.data ?? []).map(record => ({ ...record, writer: WRITERS[String(record.followSourceType)] ?? '经销商' })));

  private readonly subject = [this.feebackDetails.unifyFeedbackId ?? '', storedStore()?.code ?? '', storedUserInfo()?.tel ?? ''] as const;
  private readonly records = figure(() => getFeedbackFollowRecords(...this.subject), { counts: data => data });
  private readonly submit = inject(Submit);

  constructor() {
    void this.records.load();
  }

  protected readonly save = oneAtATime(async () => {
    const reload = () => void this.records.load(); // if the answer was lost, the reply may be there all the same
    if (this.content() && (await this.submit.send(saveFeedbackFollowRecord(...this.subject, this.content()), { reload }))) {
      toast.success('提交成功');
      this.content.set('');
      await this.stack.closeAfter(1500);
    }
  });
}

function linesOf(entry: Partial<UnifyFeedback>): LabelLine[] {
  return [
    line('用户昵称：', entry.nickname),
    line('手机号：', entry.mobile),
    line('车型：', entry.carTypeName),
    line('车款：', [entry.carTypeName, entry.carStyleName].filter(Boolean).join(' ')),
    line('反馈内容：', entry.contents?.[0]?.content),
    line('反馈时间：', entry.createDate),
    line('反馈来源：', entry.channelName),
    line('反馈门店：', entry.dealerName),
    line('状态：', entry.followStatusName),
    line('最近处理时间：', { text: entry.lastModifyDate ?? '', tone: 'warn' }),
    line('首次回复响应时长：', entry.firstResponseTimeDesc),
  ];
}
