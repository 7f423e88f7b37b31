import { inject } from '@angular/core';
import { phone } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { LocationService } from '#services/location';
import { sameUser, type SessionMenu, type StoreEntry, storedStore, type UserInfo } from '#services/session/sessionStore';
import { latest } from './answers';
import type { ApiResponse } from './client';
import { getDealerMenus, getDeliveryRange, getDirectStoreConfig, getNationalClueCleanConfig, getUserInfo } from './identity';

/** Asks the phone which one it is, and keeps the answer for those who can't wait for it; empty where it doesn't tell. */
export async function getUniqueDeviceID(): Promise<string> {
  const id = await phone.shell.deviceId().catch(() => '');
  if (id) {
    localStorage.setItem('uniqueDeviceID', id);
  }
  return id;
}

/** Where the phone is and which one it is, as the menu record is asked for. A page makes its own, as a field. */
export class Whereabouts {
  latitude: number | null = 0;
  longitude: number | null = 0;
  udid = localStorage.getItem('uniqueDeviceID') ?? '';
  private readonly service = inject(LocationService);

  /** Asks the phone anew, without anybody waiting for it; what it can't tell stays as it was. */
  refresh(): void {
    this.service.getLocation().then(fix => this.moveTo(fix), () => undefined);
    void getUniqueDeviceID().then(id => (this.udid = id || this.udid));
  }

  protected moveTo({ latitude = this.latitude, longitude = this.longitude }: Partial<Whereabouts>): void {
    Object.assign(this, { latitude, longitude });
  }
}

/**
 * Fetches what the user may see in the store, and keeps it when the answer is good; `menuOnly` leaves the stored kind of
 * store as it is. What else an answer leads to is the caller's; without any answer the promise is rejected.
 */
export async function refreshMenu(here: Whereabouts, { menuOnly = false } = {}): Promise<ApiResponse<SessionMenu>> {
  const current = sameUser();
  const code = storedStore()?.code ?? '';
  const answer = await getDealerMenus(code, here.latitude, here.longitude, here.udid);
  if (answer.code === 200 && !answer.data) {
    throw new Error('no menu');
  }
  if (answer.code === 200 && current() && code === (storedStore()?.code ?? '')) {
    keepMenu(answer.data, menuOnly || !answer.data.dealerConfigs?.length);
  }
  return answer;
}

function keepMenu(menu: SessionMenu, menuOnly = false): void {
  localStorage.setItem('menu', JSON.stringify(menu));
  if (!menuOnly) {
    const franchise = menu.dealerConfigs?.find(config => config.configName === 'franchiseStore');
    localStorage.setItem('franchiseStore', franchise?.configValue ?? 'false');
  }
}

/** How a store works, by the names under which the session keeps it. */
type StoreSettings = Record<'directStore' | 'deliveryRange' | 'enableNationalClueClean', Code | boolean | null | undefined>;

/**
 * Fetches by what orders, hand-overs and leads go in a store; answers a refusal where there is one. Whether leads are washed
 * nationwide may stay unknown. A sign-on `byFace` does with the kind of store.
 */
export async function getStoreSettings(code: string, byFace = false): Promise<ApiResponse<StoreSettings>> {
  const [direct, range, nationwide] = await Promise.all([
    getDirectStoreConfig(code),
    byFace ? undefined : getDeliveryRange(code),
    byFace ? undefined : getNationalClueCleanConfig(code).catch(() => undefined),
  ]);
  const refusal = [direct, range].find(answer => answer && answer.code !== 200);
  const enableNationalClueClean = nationwide?.code === 200 ? nationwide?.data || undefined : undefined;
  return { ...(refusal ?? direct), data: { directStore: direct.data || false, deliveryRange: range?.data, enableNationalClueClean } };
}

export function keepStoreSettings(settings: StoreSettings): void {
  for (const [name, value] of Object.entries(settings)) {
    if (value === undefined) {
      localStorage.removeItem(name);
    } else {
      localStorage.setItem(name, String(value));
    }
  }
}

const askStore = latest((code: string, { latitude, longitude, udid }: Whereabouts) =>
  Promise.all([getDealerMenus(code, latitude, longitude, udid), getStoreSettings(code)]));

/**
 * Goes over to another store: with all that the pages read of it or, where anything of it is refused or fails, not at all.
 * Only the newest call counts; one that it has overtaken answers nothing.
 */
export async function enterStore(store: StoreEntry, here: Whereabouts): Promise<ApiResponse | undefined> {
  const current = sameUser();
  const answers = await askStore(store.code, here);
  if (!answers || !current()) {
    return undefined;
  }
  const [menu, settings] = answers;
  const refusal = answers.find(({ code }) => code !== 200);
  if (refusal) {
    return refusal;
  }
  if (!menu.data) {
    throw new Error('no menu');
  }
  localStorage.setItem('storeSelectInfo', JSON.stringify(store));
  keepMenu(menu.data);
  keepStoreSettings(settings.data);
  return menu;
}

/** Fetches the user's own record, and keeps it when the answer is good. */
export async function refreshUserInfo(): Promise<ApiResponse<UserInfo>> {
  const current = sameUser();
  const answer = await getUserInfo();
  if (answer.code === 200 && answer.data && current()) {
    localStorage.setItem('userInfo', JSON.stringify(answer.data));
  }
  return answer;
}
