import { RoleType, UserGender } from '../codes';

/** The signed-in session and the device's settings, kept in local storage, one key for each record. */

/** One node of the menu tree; the top-level names choose the tabs. */
export interface MenuEntry {
  menuName: string;
  menuCode: string;
  submenu?: MenuEntry[];
}

export interface DealerConfig {
  configName: string;
  configValue: string;
}

/** What the server lets the user see in the selected store. */
export interface SessionMenu {
  roles?: string[];
  menuList?: MenuEntry[];
  dealerConfigs?: DealerConfig[];
  idCardAuth?: boolean;
  faceCollect?: boolean;
  needFaceMatch?: boolean;
  personInfoComplete?: boolean;
}

export interface UserInfo {
  name: string;
  tel: string;
  icon: string;
  gender: string;
  idCard: string;
  postName: string;
  wxNickName: string;
  status: string;
  dealerName: string;
  dealerCode: string;
}

export interface StoreEntry {
  code: string;
  name: string;
  level: string;
  select?: boolean;
}

export interface PermissionEntry {
  actionCode: string;
}

const SESSION_KEYS = [
  'menu', 'userInfo', 'role', 'permission', 'storeList', 'directStore', 'deliveryRange', 'enableNationalClueClean',
  'storeSelectInfo', 'refresh_token', 'RYToken', 'unionId', 'access_token', 'hasNewVersion', 'SIP', 'location', 'franchiseStore',
];

/** A stored record; null when it is absent or can't be read. */
export function storedRecord<T>(key: string): T | null {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null') as T | null;
  } catch {
    return null;
  }
}

export const storedAccessToken = () => localStorage.getItem('access_token');
export const saveAccessToken = (token: string) => localStorage.setItem('access_token', token);
export const storedRefreshToken = () => localStorage.getItem('refresh_token');
export const saveRefreshToken = (token: string) => localStorage.setItem('refresh_token', token);
export const storedRYToken = () => localStorage.getItem('RYToken');
export const saveRYToken = (token: string) => localStorage.setItem('RYToken', token);
export const storedNationalClueClean = () => localStorage.getItem('enableNationalClueClean');
export const saveNationalClueClean = (value: string | boolean) => localStorage.setItem('enableNationalClueClean', String(value));
export const storedReportToken = () => localStorage.getItem('Token');
export const storedCurrentUser = <T>() => storedRecord<T>('CurrentUser');
export const storedUserInfo = () => storedRecord<UserInfo>('userInfo');
export const storedMenu = () => storedRecord<SessionMenu>('menu');
/** Whether the user has one of these roles in the selected store. */
export const hasRole = (...roles: string[]) => !!storedMenu()?.roles?.some(role => roles.includes(role));
export const storedStore = () => storedRecord<StoreEntry>('storeSelectInfo');
export const storedStoreList = () => storedRecord<StoreEntry[]>('storeList');
/** The user's id, as text, since long ones are inexact as numbers. */
export const storedUnionId = () => localStorage.getItem('unionId') ?? '';
export const storedRole = () => localStorage.getItem('role');

/** The address of a member of staff's picture, or of the one that stands in for it. */
export const staffPicture = (user: Partial<UserInfo> | null): string =>
  user?.icon || (String(user?.gender) === UserGender.female ? 'assets/sales-icon/avatar-girl.png' : 'assets/sales-icon/avatar.png');

/** As the user's own record tells it. */
export const isMale = (gender: unknown) => String(gender) === UserGender.male;

/** The address of the user's picture, or of the one that stands in for it; my page and the office go by `staffPicture`. */
export function ownPicture(): string {
  const user = storedUserInfo();
  return user?.icon || (isMale(user?.gender) ? 'assets/sales-icon/avatar.png' : 'assets/sales-icon/avatar-girl.png');
}

/** The role type that requests of the manager's or the consultant's view carry. */
export function currentRoleType(): string {
  if (hasRole('sales_manager')) {
    return RoleType.manager;
  }
  return hasRole('sales_vehicle') ? RoleType.consultant : '';
}

export function isDealerConfigOn(name: string): boolean {
  return storedMenu()?.dealerConfigs?.find(config => config.configName === name)?.configValue === 'true';
}

/** Tells, whenever it is asked, whether the user of now is still the one signed in: answers may come late. */
export function sameUser(): () => boolean {
  const user = localStorage.getItem('unionId');
  return () => !!storedAccessToken() && localStorage.getItem('unionId') === user;
}

/**
 * The outcome of what the user has begun. Once somebody else has signed in it never comes, so that nothing of it goes on or shows
 * under the next user: whatever waits for it must go with the user, too.
 */
export function forThisUser<T>(work: Promise<T>): Promise<T> {
  const user = localStorage.getItem('unionId');
  const replaced = () => !!storedAccessToken() && localStorage.getItem('unionId') !== user;
  return work.finally(() => replaced() && new Promise(() => {}));
}

/** Ends the session, but for the keys to keep; the device's own settings stay. */
export function clearSession(keep: string[] = []): void {
  SESSION_KEYS.filter(key => !keep.includes(key)).forEach(key => localStorage.removeItem(key));
  sessionStorage.clear(); // customers' records
}
