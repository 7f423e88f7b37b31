import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PaperCamera } from '#components/paperCamera';
import { SalesToolbar } from '#components/salesToolbar';
import { refreshMenu } from '#data/session';
import { Whereabouts } from '#data/whereabouts';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';
import { sameUser } from '#services/session/sessionStore';
import { verificationStart, verifyIdCard } from '../verifyIdCard';

/** Takes the picture of the ID card. */
@Component({
  selector: 'page-photograph',
  template: `
    <ion-header><sales-toolbar title="身份验证" backButton="true" /></ion-header>
    <ion-content [scrollY]="false">
      <paper-camera
        hint="请拍摄身份证人像面" drawing="assets/sales-icon/id-front-bg.png" note="仅用于身份验证，保障您的信息安全" [use]="verify"
      />
    </ion-content>
  `,
  imports: [IonContent, IonHeader, PaperCamera, SalesToolbar],
})
export class PhotographPage {
  private readonly sameUser = sameUser();
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);
  private readonly loadingService = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected readonly verify = async (picture: string): Promise<void> => {
    const refreshed = await this.loadingService.during(this.request(picture), '正在进行身份验证...');
    if (refreshed === undefined || !this.stack.onTop) {
      return;
    }
    if (refreshed) {
      toast.success('身份认证成功');
      await this.stack.closeAfter(1500, verificationStart(this.stack));
    } else if (this.sameUser()) {
      this.events.publish('loginRoot');
    }
  };

  /** Returns whether there is a new menu record, or nothing if the card was refused. */
  private async request(picture: string): Promise<boolean | undefined> {
    return (await verifyIdCard(picture)) ? refreshMenu(this.here).then(({ code }) => code === 200, () => false) : undefined;
  }
}
