import { RoleType, UserGender } from '../codes';
import { TIME_LIMIT } from '../http';

/** The signed-in session and the device's settings, kept in local storage, one key for each record. */

/** One node of the menu tree. The names at the top level decide which tabs show. */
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

/** Returns a stored record, or null if it is missing or invalid. */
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
/** Nothing in the app calls it. */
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
/** Whether the selected store sells directly, or is a franchise. Both sell through the online shop. */
export const isDirectStore = () => localStorage.getItem('directStore') === 'true';
export const isFranchiseStore = () => localStorage.getItem('franchiseStore') === 'true';

/** The address of an employee's picture, or of a default one. */
export const staffPicture = (user: Partial<UserInfo> | null): string =>
  user?.icon || (String(user?.gender) === UserGender.female ? 'assets/sales-icon/avatar-girl.png' : 'assets/sales-icon/avatar.png');

/** Takes the gender from the user's own record. */
export const isMale = (gender: unknown) => String(gender) === UserGender.male;

/** The address of the user's picture, or of a default one. My page and the office use `staffPicture`. */
export function ownPicture(): string {
  const user = storedUserInfo();
  return user?.icon || (isMale(user?.gender) ? 'assets/sales-icon/avatar.png' : 'assets/sales-icon/avatar-girl.png');
}

/** The role type for requests: manager, consultant or neither. Nothing in the app calls it. */
export function currentRoleType(): string {
  if (hasRole('sales_manager')) {
    return RoleType.manager;
  }
  return hasRole('sales_vehicle') ? RoleType.consultant : '';
}

export function isDealerConfigOn(name: string): boolean {
  return storedMenu()?.dealerConfigs?.find(config => config.configName === name)?.configValue === 'true';
}

const signedIn = () => storedAccessToken() && localStorage.getItem('unionId');

/** Returns a function that says whether the present user is still signed in. For answers that may come late. */
export function sameUser(): () => boolean {
  const user = signedIn();
  return () => signedIn() === user;
}

/**
 * Returns the result of something that the user has started. If the user has signed out meanwhile the promise stays pending, so that
 * nothing of it shows above the sign-in page or continues for the next user. Whatever awaits it must therefore end with the user's
 * session, too.
 */
export function forThisUser<T>(work: Promise<T>): Promise<T> {
  const current = sameUser();
  return work.finally(() => current() || new Promise(() => {}));
}

let storeChange: Promise<unknown> = Promise.resolve();

/** Waits for a change of store. A page that opened meanwhile would load its records from one store and save them in the other. */
export const storeChanged = () => storeChange;

/** Marks work as a change of store. It may stay pending after the end of the session, so others wait for it only as long as a request takes. */
export function changingStore<T>(work: Promise<T>): Promise<T> {
  storeChange = Promise.race([work.catch(() => undefined), new Promise(resolve => setTimeout(resolve, TIME_LIMIT))]);
  return work;
}

/** Removes the session from local storage, except for `keep`. The settings of the device stay. */
export function clearSession(keep: string[] = []): void {
  SESSION_KEYS.filter(key => !keep.includes(key)).forEach(key => localStorage.removeItem(key));
  sessionStorage.clear(); // it holds customers' records
}
