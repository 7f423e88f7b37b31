import { inject, Injectable } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { getStoreSettings, keepStoreSettings, refreshMenu } from '#data/session';
import { getUniqueDeviceID, type Whereabouts } from '#data/whereabouts';
import { onPhone, phone } from '#platform/phone';
import { connectIm, disconnectIm } from '#services/contact/imService';
import { PushService } from '#services/contact/pushService';
import { tell } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { formBody, RequestFailure, send, TIME_LIMIT } from '#services/http';
import { type TokenAnswer, tokenClaims } from '#services/session/refreshToken';
import {
  clearSession, forThisUser, type PermissionEntry, saveAccessToken, saveRefreshToken, saveRYToken, storedAccessToken, type StoreEntry, storedUnionId,
} from '#services/session/sessionStore';
import { configConstants } from '#settings/config';
import type { Credentials } from './credentials';

const { baseUrl, loginApi } = configConstants;
const FAILED = '出错了';

/** A refusal by the server. Its message is empty if the user has already seen it. */
class Refusal extends Error {}

/** Signs a user on and loads the session data that the pages need. */
@Injectable({ providedIn: 'root' })
export class SignOn {
  private readonly events = inject(AppEvents);
  private readonly jPush = inject(PushService);

  /** Ends a sign-on whose session has ended, since its requests are never answered then. */
  private end = () => {};

  constructor() {
    this.events.on('loginRoot', () => this.end());
  }

  /** Opens the start slides, or tells the user why it failed. */
  readonly run = oneAtATime(async ({ form, refusal }: Credentials, here: Whereabouts, byFace?: boolean) => {
    try {
      await this.getToken(form);
    } catch (failure) {
      const status = failure instanceof RequestFailure ? failure.status : 400;
      void tell(status < 400 ? '请确认网络是否连接' : status < 500 ? refusal : FAILED, { title: '提醒!' });
      return;
    }
    this.getJPushRegistrationID().catch(() => undefined);
    try {
      await Promise.race([this.loadSession(here, byFace), new Promise<void>(resolve => (this.end = resolve))]);
    } catch (failure) {
      const message = failure instanceof Refusal ? failure.message : FAILED;
      if (message) {
        toast.error(message);
      }
      return;
    }
    if (!storedAccessToken()) {
      return; // a sign-on on another phone has ended this session
    }
    if (phone.kind === 'android') {
      this.events.publish('setAccount');
    }
    this.events.publish('startRoot');
  });

  private async getToken(form: Record<string, string>): Promise<void> {
    const answer = await send<TokenAnswer>(`${loginApi}auth/realms/vexa/protocol/openid-connect/token`, {
      method: 'post',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: formBody(form),
      timeout: TIME_LIMIT,
    });
    const claims = tokenClaims(answer?.access_token ?? null);
    if (!answer?.access_token || !claims) {
      throw new Error('no token');
    }
    clearSession(['location', 'hasNewVersion']); // nothing of an earlier user's may stay among the next one's records
    saveAccessToken(answer.access_token);
    saveRefreshToken(answer.refresh_token ?? '');
    localStorage.setItem('unionId', claims.unionId);
  }

  /** Binds the phone to the user for push messages; the sign-on goes on without it. */
  private async getJPushRegistrationID(): Promise<void> {
    if (!onPhone()) {
      return;
    }
    const unionId = storedUnionId();
    this.jPush.initJpush();
    void this.jPush.setAlias(unionId);
    const registrationId = await this.jPush.getRegistrationID();
    localStorage.setItem('jPushRegistrationID', registrationId);
    if (registrationId) {
      await registerPushId(registrationId, unionId);
    }
  }

  /** Returns the selected store. */
  private async _getStoreList(): Promise<StoreEntry> {
    const stores = await ask<StoreEntry[]>('api/v1/user/stores');
    const selected = needed(stores?.find(store => store.select === true));
    keep('storeList', stores);
    keep('storeSelectInfo', selected);
    return selected;
  }

  private async loadSession(here: Whereabouts, byFace?: boolean): Promise<void> {
    const { code } = await this._getStoreList();
    here.udid ||= await getUniqueDeviceID();
    const permission = ask<PermissionEntry[] | null>('api/v1/user/permission');
    const records = [
      permission,
      ask('api/v1/user', { delearCode: code }).then(user => keep('userInfo', needed(user))),
      refreshMenu(here).then(answer => accepted(answer, answer.msg || FAILED)),
      ask<string | null>('api/v1/rongyun/token').then(token => {
        saveRYToken(token ?? '');
        void (byFace || !token ? disconnectIm() : connectIm(token));
      }),
      getStoreSettings(code, byFace).then(answer => keepStoreSettings(accepted(answer))),
    ];
    // waits for all, even after a failure: a late answer could overwrite data of the next attempt
    const failures = (await Promise.allSettled(records)).flatMap(record => (record.status === 'rejected' ? [record.reason] : []));
    if (failures.length) {
      throw failures.find(failure => failure instanceof Refusal) ?? failures[0];
    }
    keep('permission', (await permission) ?? []); // stored last: if it is there, the next start takes the sign-on for complete
  }
}

const registerPushId = (registrationId: string, unionId: string) =>
  send(`${loginApi}user/api/login/register`, { method: 'post', body: { registrationId, unionId } });

/** For records without which the app can't work. */
function needed<T>(record: T): NonNullable<T> {
  if (!record) {
    throw new Error('nothing served');
  }
  return record;
}

function keep(key: string, value: unknown): void {
  localStorage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value));
}

/** The normal request client needs a store, which isn't known yet. */
async function ask<T>(path: string, headers: Record<string, string> = {}): Promise<T> {
  const { code, msg, data } = await forThisUser(send<ApiResponse<T>>(baseUrl + path, {
    headers: { ...headers, Authorization: storedAccessToken() ?? '' },
    timeout: TIME_LIMIT,
  }));
  if (code !== 200) {
    throw new Refusal(msg || FAILED);
  }
  return data;
}

/** Returns the `data` of an answer, or fails. The request client has already shown the codes 201 and 500. */
function accepted<T>({ code, data }: ApiResponse<T>, reason = FAILED): T {
  if (code !== 200) {
    throw new Refusal(code === 201 || code === 500 ? '' : reason);
  }
  return data;
}
