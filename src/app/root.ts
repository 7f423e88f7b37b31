import { afterNextRender, Component, inject, signal, Type, viewChild } from '@angular/core';
import { IonApp, IonNav } from '@ionic/angular';
import { keepLeftRecording } from '#data/driveRecordings';
import { getUniqueDeviceID } from '#data/whereabouts';
import { TABS } from '#pages/quorvel/tabs/tabs';
import { onPhone, phone } from '#platform/phone';
import { disconnectIm } from '#services/contact/imService';
import { PushService } from '#services/contact/pushService';
import { setAccount, unRegisterSIP } from '#services/contact/softphone';
import { today, todayString } from '#services/dates';
import { LoadingService } from '#services/dialogs/loading';
import { closeOverlays, topOverlay } from '#services/dialogs/overlays';
import { bottomToast } from '#services/dialogs/toast';
import { startErrorReports } from '#services/errorReports';
import { AppEvents } from '#services/events';
import { FontSizeService } from '#services/fontSize';
import { Navigation } from '#services/navigation/navigation';
import type { PageName } from '#services/navigation/pageStack';
import { PageTable, StackHost } from '#services/navigation/stackHost';
import { TabService } from '#services/navigation/tabService';
import { AppVersionService } from '#services/session/appVersion';
import { FeedbackDay } from '#services/session/feedbackDay';
import { RefreshTokenProvider } from '#services/session/refreshToken';
import { storedRecord, storedUnionId } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';
import { loadAll, pages } from './pages';

const REFRESH_EVERY = 1_800_000;

/** Shows the root page, and runs what lasts as long as the app does. */
@Component({
  selector: 'app-root',
  template: '<ion-app><ion-nav pageStack [root]="page()"></ion-nav></ion-app>',
  imports: [IonApp, IonNav, StackHost],
})
export class RootComponent {
  protected readonly page = signal<Type<unknown> | undefined>(undefined);

  private readonly stack = viewChild.required(StackHost);
  private readonly events = inject(AppEvents);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushService);
  private readonly version = inject(AppVersionService);
  private readonly loading = inject(LoadingService);
  private readonly tabs = inject(TabService);
  private readonly table = inject(PageTable);
  private readonly refresh = inject(RefreshTokenProvider);
  private readonly hasLogin = ['menu', 'userInfo', 'permission', 'storeList'].every(key => storedRecord(key)) && !!localStorage.getItem('access_token');
  private readonly hadUser = !!storedRecord('userInfo');
  private backButtonPressed = false;

  constructor() {
    inject(FeedbackDay).pending = this.hasLogin;
    const named = addressed();
    this.tabs.addressed = named;
    const first = named && !TABS.some(tab => tab.page === named) ? named : 'STabsPage';
    this.navigation.rootPage.set(this.hasLogin ? first : 'SLoginPage');
    this.events.on('loginRoot', () => void this.changeRoot('SLoginPage'));
    this.events.on('tabsRoot', () => void this.changeRoot('STabsPage'));
    this.events.on('startRoot', () => void this.changeRoot('StartPage'));
    this.events.on('deleteAlias', () => void this.push.deleteAlias());
    this.events.on('unRegisterSIP', () => void unRegisterSIP());
    this.events.on('setAccount', () => void setAccount());

    this.refresh.refreshToken();
    setInterval(() => this.refresh.refreshToken(), REFRESH_EVERY);
    document.addEventListener('visibilitychange', () => document.hidden || this.lookedAt());

    const fontSize = inject(FontSizeService);
    if (localStorage.getItem('fontSize')) {
      fontSize.getFontSizeFormLocal();
    } else {
      fontSize.resize(12.5);
    }
    if (!this.navigation.signedIn) {
      void disconnectIm(); // after a restart of the app the phone may still be connected
    }
    void this.showRoot();
    afterNextRender(() => {
      this.navigation.layers.unshift(this.stack());
      this.startPhone();
    });
  }

  /** Makes up for what rested while the phone slept. On another day the visible page is entered anew. */
  private lookedAt(): void {
    if (this.navigation.signedIn) {
      this.refresh.refreshToken();
    }
    if (this.navigation.signedIn && today() !== todayString()) { // the session may just have ended
      today.set(todayString());
      this.navigation.stack?.tell('ionViewWillEnter');
    }
  }

  private startPhone(): void {
    const { shell } = phone;
    if (phone.kind === 'ios') {
      this.setThreeDeeTouch();
    }
    if (appConfig.mode === 'prod') {
      startErrorReports((phone.kind === 'android' ? 'android' : 'ios') + appConfig.nativeApp.version);
    }
    shell.fixTextZoom();
    localStorage.setItem('version', appConfig.nativeApp.version);
    void getUniqueDeviceID();
    void keepLeftRecording();
    setTimeout(() => this.navigation.signedIn && shell.statusBar({ background: '#1C2A3A', content: 'light' }), 1000);
    void this.navigation.drawn().then(() => this.version.detectionUpgrade());
    if (phone.kind === 'android' && this.hadUser) {
      void setAccount();
    }
    if (onPhone()) {
      this.startPush();
    }
    shell.onBackButton(() => void this.backButton());
    shell.statusBar({ content: 'light' });
    shell.hideSplash();
    setTimeout(() => void loadAll(), 1000);
  }

  /** The iOS home-screen quick actions: each opens the personal code that it is titled after. */
  private setThreeDeeTouch(): void {
    const titles: Record<string, string> = { qrcode3: '企微个人码', qrcode2: '新恒川个人码', qrcode1: '桐桐邦个人码' };
    const icon = 'www/assets/sales-icon/shorcutsQrcode.png';
    phone.shell.quickActions(
      Object.entries(titles).map(([type, title]) => ({ type, title, icon })),
      async type => {
        await closeOverlays();
        await this.navigation.settled();
        if (titles[type]) {
          await this.stack().top?.push('BussinessCardPage', { codeType: titles[type] });
        }
      },
    );
  }

  private startPush(): void {
    this.push.initJpush();
    const unionId = storedUnionId();
    if (unionId) {
      void this.push.setAlias(unionId);
    } else if (localStorage.getItem('jAlias')) {
      void this.push.deleteAlias(); // left by an earlier user
    }
  }

  private async backButton(): Promise<void> {
    const { shell } = phone;
    const overlay = topOverlay();
    if (shell.keyboardOpen()) {
      shell.closeKeyboard();
    } else if (overlay) {
      await (overlay.classList.contains('page-modal') ? this.navigation.stack?.back() : overlay.dismiss());
    } else if (!this.loading.isOpen) {
      const stack = await this.navigation.settled();
      if (!stack || stack.pages.length > 1 || this.navigation.byAddress) {
        await stack?.back();
      } else if (this.tabs.onFirst() || (!onPhone() && !this.navigation.signedIn)) {
        this.showExit(); // on the sign-in page only a browser's button: a phone's does nothing there
      } else {
        await this.navigation.home();
      }
    }
  }

  /** A second press within two seconds ends the app. */
  private showExit(): void {
    if (this.backButtonPressed) {
      phone.shell.exit();
      return;
    }
    this.presentToast();
    this.backButtonPressed = true;
    setTimeout(() => (this.backButtonPressed = false), 2000);
  }

  private presentToast(): void {
    bottomToast('再按一次退出应用', 2000);
  }

  private async changeRoot(name: PageName): Promise<void> {
    if (this.navigation.rootPage() === name) {
      return;
    }
    this.navigation.rootPage.set(name);
    if (name === 'SLoginPage') {
      // an overlay of the last user must not stay above the sign-in page
      void closeOverlays();
      this.loading.loadingEnd();
      void disconnectIm();
    }
    await this.showRoot();
    if (!this.navigation.signedIn) {
      void closeOverlays(); // until now the pages that are gone could still open an overlay
    }
  }

  private async showRoot(): Promise<void> {
    const name = this.navigation.rootPage();
    const page = await this.table.load(name);
    if (name === this.navigation.rootPage()) {
      this.page.set(page);
    }
  }
}

/** The page that the address names by its segment, such as "#/orderDetails". */
function addressed(): PageName | undefined {
  return pages.find(page => location.hash === `#/${page.segment}`)?.name;
}
