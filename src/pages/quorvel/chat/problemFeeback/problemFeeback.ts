import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { getFeedbackFollowRecords, saveFeedbackFollowRecord, type UnifyFeedback } from '#api/messages';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { Submit } from '#data/submit';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';
import { type CardLine, CardLines } from '../cardLines';

const WRITERS: Record<string, string> = { 1: '厂家用户', 2: '用户' };

/** What a customer has written to the store, and the answers; the store adds its own. */
@Component({
  selector: 'page-problem-feeback',
  templateUrl: './problemFeeback.html',
  styleUrl: './problemFeeback.scss',
  imports: [CardLines, IonContent, IonFooter, IonHeader, PictureSlot, SalesToolbar],
})
export class ProblemFeebackPage {
  private readonly stack = inject(PageStack);
  private readonly feebackDetails = (this.stack.params['feebackDetails'] ?? {}) as Partial<UnifyFeedback>;
  protected readonly lines = linesOf(this.feebackDetails);
  protected readonly imgArr = (this.feebackDetails.contents?.[0]?.imageList ?? []).filter(Boolean);
  protected readonly content = signal('');
  protected readonly recodeList = computed(() =>
    (this.records()?.data ?? []).map(record => ({ ...record, writer: WRITERS[String(record.followSourceType)] ?? '经销商' })));

  private readonly subject = [this.feebackDetails.unifyFeedbackId ?? '', storedStore()?.code ?? '', storedUserInfo()?.tel ?? ''] as const;
  private readonly records = figure(() => getFeedbackFollowRecords(...this.subject), data => data);
  private readonly submit = inject(Submit);

  constructor() {
    void this.records.load();
  }

  protected type(event: Event): void {
    this.content.set((event.target as HTMLTextAreaElement).value);
  }

  protected readonly save = oneAtATime(async () => {
    if (this.content() && (await this.submit.send(saveFeedbackFollowRecord(...this.subject, this.content())))) {
      toast.success('提交成功');
      this.content.set('');
      await this.stack.closeAfter(1500);
    }
  });
}

function linesOf(entry: Partial<UnifyFeedback>): CardLine[] {
  return [
    { label: '用户昵称：', value: entry.nickname },
    { label: '手机号：', value: entry.mobile },
    { label: '车型：', value: entry.carTypeName },
    { label: '车款：', value: [entry.carTypeName, entry.carStyleName].filter(Boolean).join(' ') },
    { label: '反馈内容：', value: entry.contents?.[0]?.content },
    { label: '反馈时间：', value: entry.createDate },
    { label: '反馈来源：', value: entry.channelName },
    { label: '反馈门店：', value: entry.dealerName },
    { label: '状态：', value: entry.followStatusName },
    { label: '最近处理时间：', value: entry.lastModifyDate, colour: 'warn' },
    { label: '首次回复响应时长：', value: entry.firstResponseTimeDesc },
  ];
}
