import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import { PictureWays } from '#components/pictureWays';
import { SalesToolbar } from '#components/salesToolbar';
import { refreshMenu } from '#data/session';
import { Whereabouts } from '#data/whereabouts';
import { phone } from '#platform/phone';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { verificationStart, verifyIdCard } from '../verifyIdCard';

/** Offers the ways to hand in a picture of the ID card. */
@Component({
  selector: 'page-id-card-center',
  template: `
    <ion-header><sales-toolbar title="身份验证" backButton="true" /></ion-header>
    <ion-content>
      <picture-ways
        title="请拍摄本人的二代身份证" hint="确保拍摄证件的清晰完整" drawing="assets/sales-icon/upload-bg.png" (shoot)="toPhotograph()" (album)="pickImage()"
      />
    </ion-content>
  `,
  styles: 'ion-content { --background: var(--card); }',
  imports: [IonContent, IonHeader, PictureWays, SalesToolbar],
})
export class IdCardCenterPage {
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  private readonly loadingService = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected toPhotograph(): void {
    void this.stack.push('PhotographPage');
  }

  protected readonly pickImage = oneAtATime(async () => {
    const picture = await phone.camera.pick().catch(failure => toast.error(failure));
    if (!picture) {
      return;
    }
    const menu = await this.loadingService.during(this.verify(picture), '正在进行身份验证...');
    if (menu && !refuse(menu, 'error')) {
      toast.success('身份认证成功');
      await this.stack.closeAfter(1500, verificationStart(this.stack));
    }
  });

  private async verify(picture: string) {
    return (await verifyIdCard(picture)) && (await refreshMenu(this.here).catch(() => toast.error('网络超时')));
  }
}
