import { latest } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { getDealerMenus, getDeliveryRange, getDirectStoreConfig, getNationalClueCleanConfig, getUserInfo } from '#api/identity';
import type { Code } from '#services/codeDictionaries';
import { changingStore, sameUser, type SessionMenu, type StoreEntry, storedStore, type UserInfo } from '#services/session/sessionStore';
import type { Whereabouts } from './whereabouts';

/**
 * Fetches the menu record, which says what the user may see in the store, and stores it if the answer is good. With `menuOnly` the stored
 * `franchiseStore` stays. The caller has to handle a refusal; without an answer the promise is rejected.
 */
export async function refreshMenu(here: Whereabouts, { menuOnly = false } = {}): Promise<ApiResponse<SessionMenu>> {
  const code = storedStore()?.code ?? '';
  const answer = await getDealerMenus(code, here.latitude, here.longitude, here.udid);
  if (answer.code === 200 && !answer.data) {
    throw new Error('no menu');
  }
  if (answer.code === 200 && code === (storedStore()?.code ?? '')) {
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

/** Settings of a store, under the names by which they are kept in local storage. */
type StoreSettings = Record<'directStore' | 'deliveryRange' | 'enableNationalClueClean', Code | boolean | null | undefined>;

/**
 * Fetches the settings of a store. If a request is refused, it returns that refusal; only the one about washing leads for the whole
 * country may fail. With `byFace`, for a sign-on by face, it fetches `directStore` only.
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
 * Selects another store and stores everything that pages read about it. If anything of that is refused or fails, the old store stays. Only
 * the newest call counts: earlier ones that are still pending return `undefined`.
 */
export const enterStore = (store: StoreEntry, here: Whereabouts) => changingStore(changeStore(store, here));

async function changeStore(store: StoreEntry, here: Whereabouts): Promise<ApiResponse | undefined> {
  const current = sameUser();
  const answers = await askStore(store.code, here);
  if (!answers || !current()) { // one of the answers may have ended the session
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

/** Fetches the user's own record, and stores it if the answer is good. */
export async function refreshUserInfo(): Promise<ApiResponse<UserInfo>> {
  const answer = await getUserInfo();
  if (answer.code === 200 && answer.data) {
    localStorage.setItem('userInfo', JSON.stringify(answer.data));
  }
  return answer;
}
