import { Component, computed, inject, input, output, signal } from '@angular/core';
import { type FollowUpRecord, type WeChatRecordGroup } from '../../../../../api/salesApi';
import { LevelBadge } from '../../../../../components/customerMarks';
import { phone } from '../../../../../platform/phone';
import { AudioPlayerService } from '../../../../../services/audio';
import { sameCode } from '../../../../../services/codeDictionaries';
import { PageStack } from '../../../../../services/pageStack';
import { chatRows, type ChatRow, followUpRow, type FollowUpRow } from './historyRows';

/** What was said to the customer and when: the follow-up records and the chats. */
@Component({ selector: 'customer-records', templateUrl: './records.html', styleUrl: './records.scss', imports: [LevelBadge] })
export class CustomerRecords {
  readonly customerName = input('');
  readonly followUps = input<FollowUpRecord[]>([]);
  readonly chats = input<WeChatRecordGroup[]>([]);
  /** Whether a follow-up record can be added. */
  readonly addable = input.required<boolean>();
  readonly add = output();

  /** 1 the follow-up records, 2 the chats. */
  protected readonly recordTab = signal(1);
  protected readonly factActionList = computed(() => this.followUps().map(followUpRow));
  protected readonly weChatRecordGroup = computed(() => chatRows(this.chats()));

  private readonly audio = inject(AudioPlayerService);
  private readonly stack = inject(PageStack);

  protected isRecording({ followType, telTime }: FollowUpRow): boolean {
    return sameCode(followType, 15161018) && !!telTime;
  }

  protected isChat({ type }: ChatRow): boolean {
    return sameCode(type, 1);
  }

  protected showPhotoViews({ EVIDENCE }: FollowUpRow): void {
    phone.camera.view(EVIDENCE);
  }

  protected playMedia({ telUrl }: FollowUpRow): void {
    this.audio.getAudioPlayer(telUrl);
  }

  protected toWechatRecord(item: ChatRow): void {
    void this.stack.push('WechatRecordPage', { item, CUSTOMER_NAME: this.customerName() });
  }
}
