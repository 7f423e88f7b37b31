import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PaperCamera } from '#components/paperCamera';
import { SalesToolbar } from '#components/salesToolbar';
import { pageParams } from '#services/navigation/pageStack';
import { invoiceSender } from '../invoiceSender';

/** Takes the picture of an invoice. */
@Component({
  selector: 'page-shot-fapiao',
  template: `
    <ion-header><sales-toolbar title="拍摄发票" backButton="true" /></ion-header>
    <ion-content [scrollY]="false">
      <paper-camera hint="请拍摄发票正面" drawing="assets/sales-icon/fapiao-front-bg.png" [use]="send" />
    </ion-content>
  `,
  styles: 'paper-camera { --frame: var(--accent); }',
  imports: [IonContent, IonHeader, PaperCamera, SalesToolbar],
})
export class ShotFapiaoPage {
  readonly params = pageParams<{ orignSeqNo: string }>();
  protected readonly send = invoiceSender(this.params.orignSeqNo);
}
