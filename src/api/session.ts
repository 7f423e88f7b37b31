import { inject } from '@angular/core';
import { phone } from '#platform/phone';
import { LocationService } from '#services/location';
import { sameUser, type SessionMenu, type StoreEntry, storedStore, type UserInfo } from '#services/session/sessionStore';
import type { ApiResponse } from './shared/client';
import { getDealerMenus, getUserInfo } from './identity';

/** Where the phone is and which one it is, as the menu record is asked for. A page makes its own, as a field. */
export class Whereabouts {
  latitude: number | null = 0;
  longitude: number | null = 0;
  udid = localStorage.getItem('uniqueDeviceID') ?? '';
  private readonly service = inject(LocationService);

  /** Asks the phone anew, without anybody waiting for it; what it can't tell stays as it was. */
  refresh(): void {
    this.service.getLocation().then(fix => this.moveTo(fix), () => undefined);
    phone.shell.deviceId().then(id => (this.udid = id), () => undefined);
  }

  protected moveTo({ latitude = this.latitude, longitude = this.longitude }: Partial<Whereabouts>): void {
    Object.assign(this, { latitude, longitude });
  }
}

interface MenuRefresh {
  /** Goes over to this store with the answer. */
  store?: StoreEntry;
  /** Leaves the stored kind of store as it is. */
  menuOnly?: boolean;
}

/**
 * Fetches what the user may see in the store, and keeps it when the answer is good. What else an answer leads to
 * is the caller's; without any answer the promise is rejected.
 */
export async function refreshMenu(here: Whereabouts, { store, menuOnly }: MenuRefresh = {}): Promise<ApiResponse<SessionMenu>> {
  const current = sameUser();
  const code = (store ?? storedStore())?.code ?? '';
  const answer = await getDealerMenus(code, here.latitude, here.longitude, here.udid);
  if (Number(answer.code) === 200 && !answer.data) {
    throw new Error('no menu');
  }
  if (Number(answer.code) === 200 && current() && (store || code === (storedStore()?.code ?? ''))) {
    if (store) {
      localStorage.setItem('storeSelectInfo', JSON.stringify(store));
    }
    localStorage.setItem('menu', JSON.stringify(answer.data));
    const configs = answer.data?.dealerConfigs;
    if (configs?.length && !menuOnly) {
      const franchise = configs.find(config => config.configName === 'franchiseStore');
      localStorage.setItem('franchiseStore', franchise?.configValue ?? 'false');
    }
  }
  return answer;
}

/** Fetches the user's own record, and keeps it when the answer is good. */
export async function refreshUserInfo(): Promise<ApiResponse<UserInfo>> {
  const current = sameUser();
  const answer = await getUserInfo();
  if (Number(answer.code) === 200 && answer.data && current()) {
    localStorage.setItem('userInfo', JSON.stringify(answer.data));
  }
  return answer;
}
