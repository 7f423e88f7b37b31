import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { collectFace, matchFace } from '#api/identity';
import { requestLogout } from '#api/signOut';
import { FaceCamera, takeFace } from '#components/faceCamera';
import { SalesToolbar } from '#components/salesToolbar';
import { refreshMenu, refreshUserInfo } from '#data/session';
import { Whereabouts } from '#data/whereabouts';
import { PushService } from '#services/contact/pushService';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';
import { clearSession, sameUser, storedMenu, storedUserInfo } from '#services/session/sessionStore';

/** Stores a picture of the user's face or, if the server wants that, compares the user with the stored one. */
@Component({
  selector: 'page-portrait-scan',
  templateUrl: './portrait-scan.html',
  imports: [FaceCamera, IonContent, IonHeader, SalesToolbar],
})
export class PortraitScanPage {
  protected readonly isWait = signal(false);
  private readonly avatar = storedUserInfo()?.icon ?? '';
  private readonly menu = storedMenu();
  private readonly sameUser = sameUser();
  private readonly here = new Whereabouts();
  private readonly stack = inject(PageStack);
  protected readonly showCamera = this.stack.atRest;
  private readonly events = inject(AppEvents);
  private readonly jPush = inject(PushService);
  private readonly loadingService = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected readonly takePhotoFn = oneAtATime(async () => {
    this.isWait.set(true);
    const picture = await takeFace().catch(failure => toast.error(failure));
    if (picture && this.showCamera()) {
      const matching = this.menu?.personInfoComplete && this.menu.needFaceMatch;
      const what = matching ? '人脸比对' : '人脸采集';
      const done = matching ? this._faceMatch(picture) : this._faceCollect(picture);
      if (await this.loadingService.during(done, `正在进行${what}...`).catch(() => toast.error('网络异常'))) {
        toast.success(`${what}完成`);
        await this.stack.closeAfter(1500);
      }
    }
    this.isWait.set(false);
  });

  protected readonly logout = oneAtATime(async () => {
    await this.loadingService.during(requestLogout(), '');
    if (!this.sameUser()) {
      return;
    }
    void this.jPush.deleteAlias();
    toast.warn('即将退出登录');
    await new Promise(resolve => setTimeout(resolve, 1500)); // until the message is gone
    clearSession();
    this.events.publish('loginRoot');
  });

  private async _faceCollect(picture: string): Promise<boolean> {
    const answer = await collectFace(picture, `${Date.now()}.jpg`);
    return !refuse(answer, 'error') && this.refreshed(refreshUserInfo(), refreshMenu(this.here));
  }

  /** Waits for the new menu record before the page closes: with the old one the tab below would ask for the face again. */
  private async _faceMatch(picture: string): Promise<boolean> {
    const answer = await matchFace(this.avatar, picture);
    return !refuse(answer, 'error') && this.refreshed(refreshMenu(this.here, { menuOnly: true }));
  }

  /** If the new records can't be loaded, the user has to sign in again. */
  private async refreshed(...requests: Promise<ApiResponse>[]): Promise<boolean> {
    const answers = await Promise.allSettled(requests);
    const good = answers.every(answer => answer.status === 'fulfilled' && answer.value.code === 200);
    if (!good && this.sameUser()) {
      this.events.publish('loginRoot');
    }
    return good;
  }
}
