import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '../../../../api/answers';
import type { ApiResponse } from '../../../../api/client';
import { collectFace, matchFace } from '../../../../api/salesApi';
import { refreshMenu, refreshUserInfo, Whereabouts } from '../../../../api/session';
import { requestLogout } from '../../../../api/signOut';
import { FaceCamera, takeFace } from '../../../../components/faceCamera';
import { SalesToolbar } from '../../../../components/salesToolbar';
import { AppEvents } from '../../../../services/events';
import { LoadingService } from '../../../../services/loading';
import { oneAtATime } from '../../../../services/oneAtATime';
import { PageStack } from '../../../../services/pageStack';
import { PushService } from '../../../../services/pushService';
import { clearSession, sameUser, storedMenu, storedUserInfo } from '../../../../services/sessionStore';
import { ToastService } from '../../../../services/toast';

/** The time that a message is on the screen. */
const toastTime = () => new Promise(resolve => setTimeout(resolve, 1500));

/** Collects the user's face or, where the server asks for it, compares it with the collected one. */
@Component({
  selector: 'page-portrait-scan',
  templateUrl: './portrait-scan.html',
  imports: [FaceCamera, IonContent, IonHeader, SalesToolbar],
})
export class PortraitScanPage {
  protected readonly showCamera = signal(false);
  protected readonly isWait = signal(false);
  private readonly avatar = storedUserInfo()?.icon ?? '';
  private readonly menu = storedMenu();
  private readonly sameUser = sameUser();
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);
  private readonly jPush = inject(PushService);
  private readonly toast = inject(ToastService);
  private readonly loadingService = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  ionViewDidEnter(): void {
    this.showCamera.set(true);
  }

  ionViewWillLeave(): void {
    this.showCamera.set(false);
  }

  protected readonly takePhotoFn = oneAtATime(async () => {
    this.isWait.set(true);
    const picture = await takeFace().catch(failure => this.toast.error(failure));
    if (picture && this.showCamera()) {
      const matching = this.menu?.personInfoComplete && this.menu.needFaceMatch;
      await (matching ? this._faceMatch(picture) : this._faceCollect(picture)).catch(() => this.loadingService.loadingEnd());
    }
    this.isWait.set(false);
  });

  protected readonly logout = oneAtATime(async () => {
    const done = await requestLogout().then(() => true, () => false);
    if (!done || !this.sameUser()) {
      return;
    }
    void this.jPush.deleteAlias();
    this.toast.warn('即将退出登录');
    await toastTime();
    clearSession();
    this.events.publish('loginRoot');
  });

  private async _faceCollect(picture: string): Promise<void> {
    this.loadingService.loadingStart('正在进行人脸采集...');
    const answer = await collectFace(picture, `${Date.now()}.jpg`);
    const done = !refuse(answer, 'error') && (await this.refreshed(refreshUserInfo(), refreshMenu(this.here)));
    this.loadingService.loadingEnd();
    if (done) {
      this.toast.success('人脸采集完成');
      await toastTime();
      await this.stack.back();
    }
  }

  private async _faceMatch(picture: string): Promise<void> {
    this.loadingService.loadingStart('正在进行人脸比对...');
    const { code } = await matchFace(this.avatar, picture);
    // nobody leaves before the new menu record is there: with the old one the tab below would ask for the face again
    const done = Number(code) === 200 && (await this.refreshed(refreshMenu(this.here, { menuOnly: true })));
    this.loadingService.loadingEnd();
    if (done) {
      this.toast.success('人脸比对完成');
      await toastTime();
      await this.stack.back();
    }
  }

  /** Without fresh records the user has to sign in again. */
  private async refreshed(...requests: Promise<ApiResponse>[]): Promise<boolean> {
    const answers = await Promise.allSettled(requests);
    const good = answers.every(answer => answer.status === 'fulfilled' && Number(answer.value.code) === 200);
    if (!good && this.sameUser()) {
      this.events.publish('loginRoot');
    }
    return good;
  }
}
