import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { type CardLine, CardLines } from '../cardLines';

/** A sample of a work order for a test drive; its buttons do nothing. */
@Component({
  selector: 'page-test-drive-order',
  template: `
    <ion-header><sales-toolbar title="试驾工单" backButton="true" /></ion-header>
    <ion-content>
      <section class="card"><card-lines [lines]="lines" /></section>
      <button type="button" class="main-button save ready">试驾确认</button>
      <button type="button" class="main-button save outlined">取消</button>
    </ion-content>
  `,
  styles: '.save { border-radius: var(--touch); }',
  imports: [CardLines, IonContent, IonHeader, SalesToolbar],
})
export class TestDriveOrderPage {
  protected readonly lines: CardLine[] = [
    { label: '客户姓名：', value: '陈禾' },
    { label: '客户手机号：', value: '13800009001' },
    { label: '试驾车型：', value: '青岚' },
    { label: '试驾时间：', value: '2026-05-16 10:30' },
    { label: '经销商：', value: '青禾店' },
    { label: '备注详情：', value: '客户希望体验高速路段和自动泊车，会带家人一起到店，请提前准备儿童座椅，并安排熟悉新能源车型的顾问陪同。' },
    { label: '试驾状态：', value: '待试驾', colour: 'warn' },
  ];
}
