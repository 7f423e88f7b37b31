import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { onPhone, phone } from '#platform/phone';
import { appConfig } from '#settings/config';
import { fakeToast } from '../dialogs/banner';
import { LoadingService } from '../dialogs/loading';
import { closeOverlays } from '../dialogs/overlays';
import { AppEvents } from '../events';
import { send } from '../http';
import { Navigation } from '../navigation/navigation';
import { clearSession, sameUser, storeChanged, storedAccessToken, storedStore, storedUnionId, UserInfo } from '../session/sessionStore';

const RETRY_ALIAS = 22_000;

/**
 * Push notifications: binds the phone to the signed-in user (the alias), opens the page that a tapped
 * notification names, plays the sounds of new leads and follows the server's own messages. Nothing in the app calls the methods that
 * return an `Observable`, those for tags, `setIosIconBadgeNumber` and `findFileListById`.
 */
@Injectable({ providedIn: 'root' })
export class PushService {
  canPlayAudio = true;
  /** The page opened last from a notification; a second tap on it within two seconds does nothing. */
  currentPage = '';
  /** The customer of that page: the same page for another customer isn't a second tap. */
  private currentCustomer: unknown;

  private readonly events = inject(AppEvents);
  private readonly navigation = inject(Navigation);
  private readonly loading = inject(LoadingService);
  private sound?: { release(): void };
  private aliasRetry?: ReturnType<typeof setTimeout>;
  private listens = false;
  private started = false;

  static findFileListById<T extends { id: unknown }>(list: T[], ids?: unknown[]): T[] {
    return list.flatMap(entry => (ids ?? []).filter(id => String(id) === String(entry.id)).map(() => entry));
  }

  initJpush(): void {
    if (!onPhone()) {
      return;
    }
    if (!this.listens) {
      this.listens = true;
      this.jPushAddEventListener(); // before the start, so that the notification that started the app isn't missed
    }
    if (!this.started) {
      this.started = true;
      phone.push.start().catch(() => (this.started = false)); // the app goes on without it
    }
  }

  getRegistrationID(): Promise<string> {
    return phone.push.registrationId();
  }

  jPushAddEventListener(): void {
    phone.push.onOpened(message => void this.opened(message));
    phone.push.onReceived((text = '') => this.playLeadSound(text));
    phone.push.onMessage(text => this.obey(text));
  }

  openNotification(): Observable<string | undefined> {
    return new Observable(subscriber => phone.push.onOpened(message => subscriber.next(message)));
  }

  receiveNotification(): Observable<string> {
    return new Observable(subscriber =>
      phone.push.onReceived(text => {
        phone.push.setBadge(0);
        subscriber.next(text);
      }),
    );
  }

  receiveMessage(): Observable<string> {
    return new Observable(subscriber => phone.push.onMessage(text => subscriber.next(text)));
  }

  /** Retries until it succeeds or the user has changed. */
  async setAlias(alias: string): Promise<void> {
    const isUser = () => storedUnionId() === alias;
    clearTimeout(this.aliasRetry);
    this.initJpush(); // if it couldn't start before
    try {
      localStorage.setItem('jAlias', await phone.push.setAlias(alias));
      if (!isUser()) {
        await (storedUnionId() ? this.setAlias(storedUnionId()) : this.deleteAlias());
      }
    } catch {
      if (isUser()) {
        clearTimeout(this.aliasRetry);
        this.aliasRetry = setTimeout(() => isUser() && void this.setAlias(alias), RETRY_ALIAS);
      }
    }
  }

  async deleteAlias(): Promise<void> {
    clearTimeout(this.aliasRetry);
    if (onPhone()) {
      await phone.push.deleteAlias().then(() => localStorage.removeItem('jAlias'), () => undefined);
    }
  }

  async setTags(tags: string[] = []): Promise<void> {
    if (onPhone()) {
      await phone.push.setTags([...tags, phone.kind]).catch(() => undefined);
    }
  }

  async deleteTags(tags: string[] = []): Promise<void> {
    if (onPhone()) {
      await phone.push.deleteTags(tags).catch(() => undefined);
    }
  }

  setIosIconBadgeNumber(count: number): void {
    if (phone.kind === 'ios') {
      phone.push.setBadge(count);
    }
  }

  /** Reloads the user's record. */
  async getNewUserInfo(): Promise<void> {
    const current = sameUser();
    const message = await send<{ code: number; msg: string; data: UserInfo }>(`${appConfig.baseUrl}api/v1/user`, {
      headers: { delearCode: storedStore()?.code ?? '', Authorization: storedAccessToken() ?? '' },
    }).then(
      ({ code, msg, data }) => {
        if (code !== 200) {
          return msg;
        }
        if (data && current()) {
          localStorage.setItem('userInfo', JSON.stringify(data));
        }
        return '';
      },
      () => '出错了',
    );
    if (message) {
      this.fakeToast(message, 1500);
    }
  }

  fakeToast(message: string, duration: number): void {
    fakeToast(message, duration);
  }

  private async opened(message: string | undefined): Promise<void> {
    phone.push.setBadge(0);
    this.sound?.release();
    if (!storedAccessToken()) {
      this.events.publish('loginRoot');
    }
    const { url, custId } = parsed(message);
    if (!storedAccessToken() || !this.navigation.signedIn || (url && url === this.currentPage && custId === this.currentCustomer)) {
      return;
    }
    if (url) {
      this.currentPage = url;
      this.currentCustomer = custId;
      setTimeout(() => (this.currentPage = ''), 2000);
    } else {
      await this.loading.ended(); // the user can't answer a question while something is being saved
    }
    await storeChanged();
    await closeOverlays();
    const stack = await this.navigation.settled();
    if (!this.navigation.signedIn) {
      return;
    }
    if (!url) {
      await this.navigation.home();
    } else {
      await stack?.open(url, { userId: custId });
    }
  }

  private playLeadSound(text: string): void {
    const factory = text.includes('厂发线索');
    const wanted = localStorage.getItem('soundFlag') === 'open' && phone.kind !== 'ios';
    if (!(factory || text.includes('自建线索')) || !wanted || !this.canPlayAudio) {
      return;
    }
    this.canPlayAudio = false;
    const sound = phone.sound.play(factory ? appConfig.leadSounds.factory : appConfig.leadSounds.selfBuilt);
    this.sound = sound;
    setTimeout(() => {
      sound.release();
      this.canPlayAudio = true;
    }, 5100);
  }

  private obey(text: string): void {
    if (text === 'logout' && storedAccessToken()) {
      const current = sameUser();
      void this.deleteAlias();
      this.events.publish('unRegisterSIP');
      this.fakeToast('您的账户已在另一台设备登录', 2000);
      setTimeout(() => {
        if (current()) {
          clearSession();
          this.events.publish('loginRoot');
        }
      }, 2000);
    } else if (text === 'updateUserStatus') {
      void this.getNewUserInfo();
    }
  }
}

/** Returns the page and the customer of a notification, or nothing if it is invalid. */
function parsed(message: string | undefined): { url?: string; custId?: unknown } {
  try {
    return (JSON.parse(message ?? '') ?? {}) as { url?: string; custId?: unknown };
  } catch {
    return {};
  }
}
