import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { FaceCamera, takeFace } from '#components/faceCamera';
import { SalesToolbar } from '#components/salesToolbar';
import { PositionGate } from '#data/whereabouts';
import { onPhone, phone } from '#platform/phone';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { faceOf } from '../credentials';
import { SignOn } from '../signOn';

/** Signs a user on by their face. */
@Component({
  selector: 'page-face-login',
  templateUrl: './face-login.html',
  styles: 'ion-content { --background: var(--card); }',
  imports: [FaceCamera, IonContent, IonHeader, SalesToolbar],
})
export class FaceLoginPage {
  protected readonly isWait = signal(false);
  private readonly here = new PositionGate();
  private readonly signOn = inject(SignOn);
  private readonly stack = inject(PageStack);
  protected readonly showCamera = this.stack.atRest;
  private readonly loading = inject(LoadingService);

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#ffffff', content: 'dark' });
  }

  ionViewWillLeave(): void {
    this.here.close();
  }

  protected readonly takePhotoFn = oneAtATime(async () => {
    if (!onPhone()) {
      return;
    }
    this.isWait.set(true);
    if (await this.here.pass()) {
      await this._login();
    }
    this.isWait.set(false);
  });

  protected logout(): void {
    void this.stack.back();
  }

  private async _login(): Promise<void> {
    const picture = await takeFace().catch(failure => toast.error(failure));
    if (picture && this.showCamera()) {
      await this.loading.during(this.signOn.run(faceOf(picture), this.here, true), '登录中...');
    }
  }
}
