import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { phone } from '#platform/phone';
import { ask, tell } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PageStack } from '#services/navigation/pageStack';
import { AppVersionService, versionLabel } from '#services/session/appVersion';

const isOutdated = () => localStorage.getItem('hasNewVersion') === 'true';

/** Which version of the app this is, and whether there is a newer one. */
@Component({
  selector: 'page-version',
  templateUrl: './version.html',
  styleUrls: ['../rows.scss', './version.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class VersionPage {
  protected readonly version = versionLabel;
  protected readonly hasNewVersion = signal(isOutdated());

  private readonly stack = inject(PageStack);
  private readonly checkAppVersion = inject(AppVersionService);
  private again?: ReturnType<typeof setTimeout>;

  ionViewWillEnter(): void {
    void this.checkAppVersion.detectionUpgrade();
  }

  /** Sets the status bar a second time: some phones ignore the first one while the page is still moving. */
  ionViewDidEnter(): void {
    const light = () => phone.shell.statusBar({ background: '#ffffff', content: 'dark' });
    light();
    this.again = setTimeout(light, 100);
    this.hasNewVersion.set(isOutdated());
  }

  ionViewWillLeave(): void {
    clearTimeout(this.again);
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }

  protected toHistory(): void {
    void this.stack.push('VersionHistoryPage');
  }

  protected readonly checkVersion = oneAtATime(async () => {
    if (!this.hasNewVersion()) {
      await tell('当前已是最新版本', { title: '', yes: '确认' });
    } else if (await ask('发现新版本，是否立即更新', { title: '', yes: '更新' })) {
      this.checkAppVersion.downloadApp();
    }
  });
}
