import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refreshMenu, Whereabouts } from '#api/session';
import { CameraPreview, takePreview } from '#components/cameraPreview';
import { SalesToolbar } from '#components/salesToolbar';
import { AppEvents } from '#services/events';
import { ask } from '#services/questions/ask';
import { LoadingService } from '#services/questions/loading';
import { ToastService } from '#services/questions/toast';
import { sameUser } from '#services/session/sessionStore';
import { PageStack } from '#services/ways/pageStack';
import { verifyIdCard } from '../verifyIdCard';

/** Takes the picture of the ID card. */
@Component({
  selector: 'page-photograph',
  templateUrl: './photograph.html',
  styleUrl: './photograph.scss',
  imports: [CameraPreview, IonContent, IonHeader, SalesToolbar],
})
export class PhotographPage {
  protected readonly picture = signal('');
  private readonly sameUser = sameUser();
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  protected readonly showCamera = this.stack.atRest;
  private readonly events = inject(AppEvents);
  private readonly toast = inject(ToastService);
  private readonly loadingService = inject(LoadingService);

  constructor() {
    this.stack.guard(() => !!this.picture() || ask('拍摄尚未完成，确定退出吗？', { no: '暂不退出' }));
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected async takePhotoFn(): Promise<void> {
    const picture = await takePreview({ width: 960, height: 1280, quality: 85 }).catch(failure => this.toast.error(failure));
    if (!picture || !this.showCamera()) {
      return;
    }
    this.picture.set(`data:image/jpeg;base64,${picture}`);
    if (await this.loadingService.during(verifyIdCard(picture), '正在进行身份验证...')) {
      await this.finish();
    }
  }

  private async finish(): Promise<void> {
    const menu = await refreshMenu(this.here).catch(() => undefined);
    if (Number(menu?.code) === 200) {
      this.toast.success('身份认证成功');
      await this.stack.closeAfter(1500, 1);
    } else if (this.sameUser()) {
      this.events.publish('loginRoot');
    }
  }
}
