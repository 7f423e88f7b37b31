import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { LabelLines, line } from '#components/labelLines';
import { SalesToolbar } from '#components/salesToolbar';

/** A sample of a work order for a test drive; its buttons do nothing. */
@Component({
  selector: 'page-test-drive-order',
  template: `
    <ion-header><sales-toolbar title="试驾工单" backButton="true" /></ion-header>
    <ion-content>
      <section class="card"><label-lines [lines]="lines" /></section>
      <button type="button" class="main-button save ready">试驾确认</button>
      <button type="button" class="main-button save outlined">取消</button>
    </ion-content>
  `,
  styles: '.save { border-radius: var(--touch); }',
  imports: [IonContent, IonHeader, LabelLines, SalesToolbar],
})
export class TestDriveOrderPage {
  protected readonly lines = [
    line('客户姓名：', '陈禾'),
    line('客户手机号：', '13800009001'),
    line('试驾车型：', '青岚'),
    line('试驾时间：', '2026-05-16 10:30'),
    line('经销商：', '青禾店'),
    line('备注详情：', '客户希望体验高速路段和自动泊车，会带家人一起到店，请提前准备儿童座椅，并安排熟悉新能源车型的顾问陪同。'),
    line('试驾状态：', { text: '待试驾', tone: 'warn' }),
  ];
}
