import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { WeChatRecord } from '#api/potential';
import { SalesToolbar } from '#components/salesToolbar';
import type { Code } from '#services/codeDictionaries';
import { localTime } from '#services/dates';
import { pageParams } from '#services/navigation/pageStack';

interface WechatRecordParams {
  item: { MSG_TIME?: Code; CONSULTANT_NAME?: string; RECORDS?: WeChatRecord[] };
  CUSTOMER_NAME?: string;
}

/** What a customer and a consultant wrote to each other. */
@Component({
  selector: 'page-wechatRecord',
  templateUrl: './wechatRecord.html',
  styleUrl: './wechatRecord.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class WechatRecordPage {
  readonly params = pageParams<WechatRecordParams>();
  protected readonly weChatRecordGroupDetails = this.params.item;
  protected readonly title = `${this.params.CUSTOMER_NAME ?? ''}和${this.params.item?.CONSULTANT_NAME ?? ''}`;

  protected _formatDate(time: Code): string {
    return localTime(time, 'HH:MM');
  }
}
