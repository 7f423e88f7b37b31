import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { PositionGate } from '#data/whereabouts';
import { onPhone, phone } from '#platform/phone';
import { tell } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { AppEvents } from '#services/events';
import { Navigation } from '#services/navigation/navigation';
import { PageStack } from '#services/navigation/pageStack';
import { compareVersions, getLatestAppVersion } from '#services/session/appVersion';
import { appConfig } from '#settings/config';
import { type Credentials, oneTapOf, passwordOf, smsCodeOf } from './credentials';
import { ForgottenPassword } from './forgottenPassword';
import { LoginField } from './loginField';
import { SignOn } from './signOn';
import { SmsCode, SmsCodeFields } from './smsCode';

const byPassword = { id: 'password', value: '账号密码登录' } as const;
const bySms = { id: 'sms', value: '手机号快捷登录' } as const;
const byFace = { id: 'face', value: '人脸认证登录' } as const;
type Tab = typeof byPassword | typeof bySms | typeof byFace;

const LONG_PRESS = 600;

/** Signs a user on by password, by an SMS code or with the phone's own number. */
@Component({
  selector: 'page-s-login',
  templateUrl: './s-login.html',
  styleUrls: ['./form.scss', './s-login.scss'],
  imports: [ForgottenPassword, IonContent, LoginField, SmsCodeFields],
})
export class SLoginPage {
  /** The user remembers the password. */
  protected readonly remember = signal(true);
  /** Whether there is a password tab. In production it only shows after a long press. */
  private showTab1Flag = appConfig.mode !== 'prod';
  protected readonly tabs = signal<Tab[]>(this.showTab1Flag ? [byPassword, bySms] : [bySms]);
  protected readonly tabId = signal<Tab['id']>('sms');
  protected readonly username = signal('');
  protected readonly password = signal('');
  protected readonly sms = new SmsCode();
  protected readonly filled = computed(() => (this.tabId() === 'password' ? !!this.username() && !!this.password() : this.sms.filled()));

  /** The app store is still reviewing this version. Its testers have no position, so none is needed. */
  private inReview = false;
  private pressing?: ReturnType<typeof setTimeout>;
  private readonly here = new PositionGate();
  private readonly signOn = inject(SignOn);
  private readonly stack = inject(PageStack);
  private readonly navigation = inject(Navigation);
  private readonly events = inject(AppEvents);
  private readonly loading = inject(LoadingService);

  constructor() {
    if (onPhone()) {
      setTimeout(() => void this.offerOneTap(), 500);
    }
  }

  ionViewWillEnter(): void {
    this.here.refresh();
    this.setTabs(this.tabs());
    void this.showTabsFn();
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#ffffff', content: 'dark' });
    if (phone.kind === 'android') {
      this.events.publish('unRegisterSIP');
      setTimeout(() => this.navigation.signedIn || this.events.publish('unRegisterSIP'), 1000);
    }
  }

  ionViewWillLeave(): void {
    this.here.close();
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }

  protected toggleTab(id: Tab['id']): void {
    this.tabId.set(id);
    if (id === 'face') {
      void this.stack.push('FaceLoginPage');
    }
  }

  protected press(): void {
    this.pressing = setTimeout(() => this.showPsdLogin(), LONG_PRESS);
  }

  protected release(): void {
    clearTimeout(this.pressing);
  }

  /** Signs on with the carrier's token, else with the entries on the selected tab. */
  protected readonly login = oneAtATime(async (oneTapToken?: string) => {
    if ((await phone.shell.network()) === 'none') {
      void tell('请确认网络是否连接', { title: '提醒!' });
      return;
    }
    if (!oneTapToken && !this.filled()) {
      return;
    }
    await this.loading.during(this.signOnFromHere(this.credentials(oneTapToken)), '登录中...');
  });

  /** Lets the carrier offer a sign-on by the phone's number, if it can. By then the user may have signed on in another way. */
  private async offerOneTap(): Promise<void> {
    const { code, data } = JSON.parse(await phone.oneTap.signOn().catch(() => '{}')) as { code: number | string; data: string };
    if (Number(code) === 0 && !this.navigation.signedIn) {
      await this.login(data);
    }
  }

  private async signOnFromHere(credentials: Credentials): Promise<void> {
    if (this.inReview || !onPhone() || (await this.here.pass('请先允许桐桐助手获取定位权限'))) {
      await this.signOn.run(credentials, this.here);
    }
  }

  private credentials(oneTapToken?: string): Credentials {
    if (oneTapToken) {
      return oneTapOf(oneTapToken);
    }
    const { phone: number, smsUUID, verificationCode } = this.sms;
    return this.tabId() === 'password' ? passwordOf(this.username(), this.password()) : smsCodeOf(number(), smsUUID, verificationCode());
  }

  private showPsdLogin(): void {
    if (appConfig.mode === 'prod') {
      this.showTab1Flag = !this.showTab1Flag;
      void this.showTabsFn(true);
    }
  }

  private async showTabsFn(anew = false): Promise<void> {
    if (phone.kind === 'ios' || /ipod|ipad/i.test(await phone.shell.model())) {
      const { code, data } = await getLatestAppVersion();
      if (code !== 200 || !data?.latest) {
        return;
      }
      this.inReview = compareVersions(data.latest.replace('v', ''), appConfig.nativeApp.version) < 0;
    }
    if (this.inReview) {
      this.setTabs([byPassword, bySms], anew);
    } else {
      this.setTabs(this.showTab1Flag ? [byPassword, bySms, byFace] : [bySms, byFace], anew);
    }
  }

  /** Selects the first tab. If the tabs come late and the user has begun to fill in a form, that one stays selected. */
  private setTabs(tabs: Tab[], anew = false): void {
    const typed = { password: this.username() || this.password(), sms: this.sms.phone(), face: '' };
    const begun = !anew && typed[this.tabId()];
    this.tabs.set(tabs);
    if (!begun || !tabs.some(({ id }) => id === this.tabId())) {
      this.tabId.set(tabs[0].id);
    }
  }
}
