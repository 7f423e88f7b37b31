import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PictureWays } from '#components/pictureWays';
import { SalesToolbar } from '#components/salesToolbar';
import { Pictures } from '#data/pictures';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { invoiceSender } from '../invoiceSender';

/** Lets the user take or choose the picture of an invoice for a loan application. */
@Component({
  selector: 'page-upload-fapiao',
  template: `
    <ion-header><sales-toolbar title="上传发票" backButton="true" /></ion-header>
    <ion-content>
      <picture-ways
        title="请拍摄发票" hint="确保拍摄发票的清晰完整" drawing="assets/sales-icon/upload-fapiao-bg.png" (shoot)="start('camera')" (album)="start('album')"
      />
    </ion-content>
  `,
  styles: 'ion-content { --background: var(--card); text-align: center; }',
  imports: [IonContent, IonHeader, PictureWays, SalesToolbar],
})
export class UploadFapiaoPage {
  readonly params = pageParams<{ orignSeqNo: string }>();
  private readonly stack = inject(PageStack);
  private readonly pictures = inject(Pictures);
  private readonly send = invoiceSender(this.params.orignSeqNo);

  /** Only one at a time, whether from the camera or from the album. */
  protected readonly start = oneAtATime(async (way: 'camera' | 'album') => {
    if (way === 'camera') {
      await this.stack.push('ShotFapiaoPage', { orignSeqNo: this.params.orignSeqNo ?? '' });
      return;
    }
    const picture = await this.pictures.take('album');
    if (picture) {
      await this.send(picture);
    }
  });
}
