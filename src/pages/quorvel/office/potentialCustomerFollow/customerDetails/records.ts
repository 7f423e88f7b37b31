import { Component, computed, inject, input, output, signal } from '@angular/core';
import type { FollowUpRecord, WeChatRecordGroup } from '#api/potential';
import { FollowUps } from '#components/customer/followUps';
import { chatRows, type ChatRow } from '#components/customer/historyRows';
import { sameCode } from '#services/codeDictionaries';
import { PageStack } from '#services/navigation/pageStack';

/** The customer's history: follow-up records and chats. */
@Component({
  selector: 'customer-records',
  templateUrl: './records.html',
  styleUrls: ['../../../../../components/customer/timeLine.scss', './records.scss'],
  imports: [FollowUps],
})
export class CustomerRecords {
  readonly customerName = input('');
  readonly followUps = input<FollowUpRecord[]>([]);
  readonly chats = input<WeChatRecordGroup[]>([]);
  /** Whether a follow-up record can be added. */
  readonly addable = input.required<boolean>();
  readonly add = output();

  /** 1 the follow-up records, 2 the chats. */
  protected readonly recordTab = signal(1);
  protected readonly weChatRecordGroup = computed(() => chatRows(this.chats()));

  private readonly stack = inject(PageStack);

  protected isChat({ type }: ChatRow): boolean {
    return sameCode(type, 1);
  }

  protected toWechatRecord(item: ChatRow): void {
    void this.stack.push('WechatRecordPage', { item, CUSTOMER_NAME: this.customerName() });
  }
}
