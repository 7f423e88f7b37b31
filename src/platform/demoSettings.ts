import { appConfig } from '#settings/config';

/** What a demo phone can be set to. */
export interface DemoSettings {
  /** Like `date`, it holds from the app's next start. */
  kind: 'android' | 'ios';
  model: string;
  /** Phone number of the SIM card, for the one-tap sign-on; empty without a card. */
  number: string;
  network: boolean;
  position: 'store' | 'zero' | 'none';
  /** "YYYY-MM-DD"; empty for today. */
  date: string;
  /** Result of the version check; "older" is what it finds while the app store still reviews this version. */
  version: keyof typeof versions;
  /** Whether the partner apps are installed. */
  partnerApps: boolean;
  /** What the rear camera sees; if empty, the paper that the page asks for. The front camera always sees a face. */
  scene: Sample | '';
}

/** The sample pictures. */
export const samples = { 'id-card': '身份证', licence: '驾驶证', invoice: '发票', car: '车辆', face: '人脸' };
export type Sample = keyof typeof samples;

const versions = {
  same: { latest: appConfig.nativeApp.version, force: false },
  newer: { latest: 'v2.0.0', force: false },
  forced: { latest: 'v2.0.0', force: true },
  older: { latest: '1.0.0', force: false },
};

/** The phone's own memory, in one key of local storage that signing out doesn't remove. */
interface Memory extends DemoSettings {
  /** The registration with the push service. */
  id: string;
  /** Addresses of recordings that haven't been deleted. */
  recordings: string[];
}

const KEY = 'demoPhone';

/** `crypto.randomUUID` is missing on pages without https, such as one served by another computer in the network. */
export const newId = () => Math.random().toString(36).slice(2);

export const memory: Readonly<Memory> = {
  id: newId(),
  recordings: [],
  kind: 'android',
  model: 'DEMO A1',
  number: '13800007001',
  network: true,
  position: 'store',
  date: '',
  version: 'same',
  partnerApps: true,
  scene: '',
  ...JSON.parse(localStorage.getItem(KEY) ?? '{}'),
};

export function keep(change: Partial<Memory>): void {
  Object.assign(memory, change);
  localStorage.setItem(KEY, JSON.stringify(memory));
}

const reach = window.fetch.bind(window);

/** Tells the back end how to answer the version check. */
export async function tellVersion(): Promise<void> {
  await reach('/demo/phone/version', { method: 'PUT', body: JSON.stringify(versions[memory.version]) });
}

/** Makes requests fail while the phone is set to have no network, except for the app's own files. */
export function playNetwork(): void {
  const files = new URL('assets/', document.baseURI).href;
  window.fetch = async (request, options) => {
    const url = request instanceof Request ? request.url : new URL(request, document.baseURI).href;
    if (!memory.network && !url.startsWith(files) && !url.startsWith('data:')) {
      throw new TypeError('Failed to fetch');
    }
    return reach(request, options);
  };
}

/** Moves the page's clock to the set day. */
export function playDate(): void {
  if (!memory.date) {
    return;
  }
  const ahead = Date.parse(`${memory.date}T00:00`) - new Date().setHours(0, 0, 0, 0);
  window.Date = new Proxy(Date, {
    construct: (real, values, self) => Reflect.construct(real, values.length ? values : [real.now() + ahead], self),
    apply: () => new window.Date().toString(),
    get: (real, name) => (name === 'now' ? () => real.now() + ahead : Reflect.get(real, name)),
  });
}
