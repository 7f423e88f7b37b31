import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { path } from '#api/client';
import { clickGuideManual } from '#api/my';
import { requestLogout } from '#api/signOut';
import { Academy } from '#components/academy';
import { SalesToolbar } from '#components/salesToolbar';
import { onPhone, phone } from '#platform/phone';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { askSheet } from '#services/dialogs/sheet';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { openPage } from '#services/navigation/openPage';
import { PageStack, type PlainPage } from '#services/navigation/pageStack';
import { TabService } from '#services/navigation/tabService';
import { versionLabel } from '#services/session/appVersion';
import {
  clearSession, sameUser, staffPicture, storedAccessToken, storedMenu, storedStore, storedUserInfo,
} from '#services/session/sessionStore';
import { appConfig } from '#settings/config';

interface Entry {
  label: string;
  icon: string;
  open(): void;
}

/** Shows the user and the selected store, and leads to the personal pages and the sign-out. */
@Component({
  selector: 'page-my',
  templateUrl: './my.html',
  styleUrls: ['./rows.scss', './my.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class MyPage {
  protected readonly personalInfo = signal(storedUserInfo());
  protected readonly avatar = computed(() => staffPicture(this.personalInfo()));
  protected readonly personInfoComplete = signal(!!storedMenu()?.personInfoComplete);
  protected readonly store = signal(storedStore());
  protected readonly hasNewVersion = localStorage.getItem('hasNewVersion') === 'true';
  protected readonly version = appConfig.mode === 'sit' ? testLabel() : versionLabel;
  protected readonly entries: Entry[] = [
    { label: '企微好友', icon: 'my-wechat', open: () => this.open('EnterpriseWechatPage') },
    { label: '扫码核销', icon: 'scan', open: () => this.toScan() },
    { label: '通用', icon: 'setting', open: () => this.open('SettingPage') },
    { label: '操作指南', icon: 'operation', open: () => this.clickOperationGuide() },
    { label: '意见反馈', icon: 'suggest1-icon', open: () => this.open('GoodFeedbackPage') },
    { label: '关于我们', icon: 'warn', open: () => this.open('VersionPage') },
  ];
  protected readonly academy = inject(Academy);
  protected readonly tabs = inject(TabService);

  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);
  private readonly loading = inject(LoadingService);

  ionViewWillEnter(): void {
    this.personalInfo.set(storedUserInfo());
  }

  ionViewDidEnter(): void {
    this.personInfoComplete.set(!!storedMenu()?.personInfoComplete);
    this.store.set(storedStore());
  }

  protected open(page: PlainPage): void {
    void this.stack.push(page);
  }

  protected matic(): void {
    void this.stack.push('StoreListPage', { storeId: this.store()?.code });
  }

  protected readonly showQrcode = oneAtATime(async () => {
    const codeType = await askSheet(['桐桐邦个人码', '新恒川个人码', '企微个人码']);
    if (codeType) {
      void this.stack.push('BussinessCardPage', { codeType });
    }
  });

  protected readonly logout = oneAtATime(async () => {
    if (!(await ask('确定要退出登录吗？', { title: '', yes: '确认' }))) {
      return;
    }
    const current = sameUser();
    const done = await this.loading.during(requestLogout(), '').then(() => true, () => false);
    if (!current()) {
      return;
    }
    if (!done) {
      toast.error('网络异常');
      return;
    }
    if (onPhone() && localStorage.getItem('jAlias')) {
      this.events.publish('deleteAlias');
    }
    if (phone.kind === 'android') {
      this.events.publish('unRegisterSIP');
    }
    clearSession();
    this.events.publish('loginRoot');
  });

  private toScan(): void {
    openPage(appConfig.couponPage + path`?wtoken=${storedAccessToken() ?? ''}`, { bridge: 'scanner' });
  }

  private clickOperationGuide(): void {
    const { operationBadge, mineBadge } = this.tabs;
    if (operationBadge() && mineBadge()) {
      void this.markGuideRead();
    }
    openPage(appConfig.operationGuide);
  }

  private async markGuideRead(): Promise<void> {
    const { operationBadge, mineBadge } = this.tabs;
    const answer = await clickGuideManual().catch(() => undefined);
    if (answer?.code === 200 && operationBadge()) {
      operationBadge.set(false);
      mineBadge.update(count => count - 1);
    }
  }
}

/** Shows testers which server the app uses. */
function testLabel(): string {
  const server = ['alpha', 'beta'].find(name => appConfig.baseUrl.includes(name)) ?? 'gamma';
  return server + appConfig.nativeApp.version;
}
