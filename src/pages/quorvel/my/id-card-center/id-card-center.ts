import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refreshMenu, Whereabouts } from '#api/session';
import { SalesToolbar } from '#components/salesToolbar';
import { phone } from '#platform/phone';
import { LoadingService } from '#services/questions/loading';
import { oneAtATime } from '#services/questions/oneAtATime';
import { ToastService } from '#services/questions/toast';
import { PageStack } from '#services/ways/pageStack';
import { verifyIdCard } from '../verifyIdCard';

/** Offers the ways to hand in a picture of the ID card. */
@Component({
  selector: 'page-id-card-center',
  templateUrl: './id-card-center.html',
  styleUrl: './id-card-center.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class IdCardCenterPage {
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  private readonly toast = inject(ToastService);
  private readonly loadingService = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected toPhotograph(): void {
    void this.stack.push('PhotographPage');
  }

  protected readonly pickImage = oneAtATime(async () => {
    const picture = await phone.camera.pick().catch(failure => this.toast.error(failure));
    if (!picture) {
      return;
    }
    const menu = await this.loadingService.during(this.verify(picture), '正在进行身份验证...');
    if (menu && Number(menu.code) === 200) {
      this.toast.success('身份认证成功');
      await this.stack.closeAfter(1500, 1);
    }
  });

  private async verify(picture: string) {
    return (await verifyIdCard(picture)) && (await refreshMenu(this.here).catch(() => this.toast.error('网络超时')));
  }
}
