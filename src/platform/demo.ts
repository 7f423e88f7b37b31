import { appConfig } from '../app/config';
import { keep, memory, playDate, playNetwork, tellVersion, type DemoControls, type DemoNotice, type PhoneEvent } from './demoControls';
import {
  addressOf, choosePicture, confirmNumber, openPage, scanCode, showApp, showBanner, showClosed, startPreview,
} from './demoScreens';
import { closeTopLayer } from './layers';
import type { ChatMessageData, LocationFix, MessagingClient, Phone, PictureOptions, QuickAction, Softphone, Stop } from './phone';
import { emojis, jpegOf, playSound, viewPictures } from './web';

/** Those who listen to one kind of event. */
function listeners<T>() {
  const all = new Set<(value: T) => void>();
  return {
    tell: (value: T) => all.forEach(listener => listener(value)),
    add(listener: (value: T) => void): Stop {
      all.add(listener);
      return () => void all.delete(listener);
    },
  };
}

const opened = listeners<string | undefined>();
const received = listeners<string>();
const messages = listeners<string>();
const chats = listeners<ChatMessageData>();

/** Asks the phone's side of the demo back end. */
async function ask<T>(method: string, path: string, body?: object, headers?: Record<string, string>): Promise<T> {
  const answer = await fetch(`/demo/phone/${path}`, { method, headers, body: JSON.stringify(body) });
  if (!answer.ok) {
    throw new Error(`${path}: ${answer.status}`);
  }
  return answer.json();
}

// The phone's controls

let pressBack = () => {};
let pressAction = (_type: string) => {};
let quickActions: QuickAction[] = [];
let statusBar: DemoControls['statusBar'] = { content: 'dark' };
const calls: DemoControls['calls'] = [];

/** Lets the frame around the phone show its new state. */
const changed = () => parent.dispatchEvent(new Event('demophone'));

function notify({ text, url = '', custId }: DemoNotice): void {
  received.tell(text);
  showBanner('VEXA', text, () => opened.tell(JSON.stringify({ url, custId })));
}

const controls: DemoControls = {
  settings: memory,
  async set(change) {
    keep(change);
    connect();
    changed();
    await tellVersion();
  },
  back: () => void (closeTopLayer() || pressBack()),
  notify,
  message: messages.tell,
  get quickActions() {
    return quickActions;
  },
  press: type => pressAction(type),
  get statusBar() {
    return statusBar;
  },
  calls,
};

let events: EventSource | undefined;

/** Keeps the line open on which notifications, SMS and chat messages come, while there is a network. */
function connect(): void {
  if (!memory.network) {
    events?.close();
    events = undefined;
  } else if (!events) {
    events = new EventSource(`/demo/phone/${memory.id}/events`);
    events.onmessage = ({ data }) => react(JSON.parse(data));
  }
}

function react(event: PhoneEvent): void {
  if ('notice' in event) {
    notify(event.notice);
  } else if ('message' in event) {
    messages.tell(event.message);
  } else if ('sms' in event) {
    showBanner(`短信 · 发给 ${event.to}`, event.sms);
  } else if (chatToken) {
    chats.tell(event.chat);
  }
}

// The services

const store: LocationFix = { code: 200, latitude: 30.6, longitude: 104.1, formattedAddress: '东屿省青禾市望禾区春禾路18号' };

function position(): LocationFix {
  switch (memory.position) {
    case 'store':
      return store;
    case 'zero':
      return { code: 200, latitude: 0, longitude: 0 };
    case 'none':
      return { code: 12, latitude: 0, longitude: 0 };
  }
}

/** Drives in a circle from the store. */
function drive(next: (fix: LocationFix) => void): Stop {
  let step = 0;
  const timer = setInterval(() => {
    const angle = step++ / 30;
    const { latitude, longitude, ...fix } = position();
    next({ ...fix, latitude: latitude + Math.sin(angle) / 100, longitude: longitude + (1 - Math.cos(angle)) / 100 });
  }, 2000);
  return () => clearInterval(timer);
}

async function picture(source: '相机' | '相册', options?: PictureOptions): Promise<string | undefined> {
  const sample = await choosePicture(source);
  return sample && jpegOf(addressOf(sample), options);
}

let preview: HTMLImageElement | undefined;

let registered = false;

const softphone: Softphone = {
  open: () => showApp('通话服务', '没有通话记录'),
  get: async (url, query) => (await fetch(`${url}?${new URLSearchParams(query)}`)).text(),
  async setAccount() {
    if (registered) {
      throw new Error('已经登录过了');
    }
    registered = true;
  },
  async unregister() {
    registered = false;
  },
  startService: () => {},
  stopService: () => {},
  dial: async number => showApp('通话服务', `正在呼叫 ${number}…`, '挂断'),
};

/** The token of the user whose chats are open; empty while not connected. */
let chatToken = '';

async function chat<T>(call: string, body: object = {}, token = chatToken): Promise<T> {
  return ask<T>('POST', `chat/${call}`, body, { Authorization: token })
    .catch(() => Promise.reject({ code: 30001, msg: '聊天服务未连接' }));
}

const messaging: MessagingClient = {
  async connect(token) {
    const user = await chat<string>('connect', {}, token);
    chatToken = token;
    return user;
  },
  reconnect: () => messaging.connect(chatToken),
  async disconnect() {
    chatToken = '';
  },
  conversations: count => chat('conversations', { count }),
  history: (targetId, before, count) => chat('history', { targetId, before, count }),
  send: (targetId, type, content) => chat('send', { targetId, type, content }),
  markRead: targetId => chat('read', { targetId }),
  uploadImage: data => chat('picture', { data }),
  onMessage: chats.add,
  emojis,
};

const demoPhone: Phone = {
  kind: memory.kind,
  shell: {
    ready: async () => {},
    model: async () => memory.model,
    version: async () => appConfig.nativeApp.version,
    deviceId: async () => memory.id,
    network: async () => (memory.network ? 'wifi' : 'none'),
    onBackButton: press => (pressBack = press),
    exit: showClosed,
    hideSplash: () => {},
    statusBar(look) {
      statusBar = { ...statusBar, ...look };
      changed();
    },
    fixTextZoom: () => {},
    keyboardOpen: () => !!document.activeElement?.matches('input, textarea'),
    closeKeyboard: () => (document.activeElement as HTMLElement | null)?.blur(),
    quickActions(actions, press) {
      [quickActions, pressAction] = [actions, press];
      changed();
    },
    keepAwake: () => {},
  },
  location: {
    allowed: async () => memory.position !== 'none',
    fix: async () => position(),
    watch: (_options, next) => drive(next),
  },
  camera: {
    take: options => picture('相机', options),
    pick: options => picture('相册', options),
    async startPreview(options) {
      preview?.remove();
      preview = startPreview(options, memory.scene);
    },
    takePreview: options => (preview ? jpegOf(preview.src, options) : Promise.reject(new Error('相机未打开'))),
    async stopPreview() {
      preview?.remove();
      preview = undefined;
    },
    scan: async () => scanCode(await ask('GET', 'codes')),
    view: viewPictures,
    share: async (_picture, to) => showApp('聊天应用', to === 'session' ? '图片已发给好友' : '图片已发到朋友圈'),
  },
  outside: {
    open: openPage,
    openInSystemBrowser: url => void window.open(url, '_blank', 'noopener'),
    installed: async () => memory.partnerApps,
    launch: async (_app, url) => showApp('合作应用', url),
  },
  calls: {
    softphone: memory.kind === 'android' ? softphone : undefined,
    dial: number => showApp('电话', `正在呼叫 ${number}…`, '挂断'),
    showCard: ({ customerName, gender, intentLevel, modelName }) =>
      showBanner('正在联系的客户', [customerName, gender, intentLevel, modelName].join(' ')),
    sms: number => showApp('短信', `发给 ${number}`),
    copy: text => navigator.clipboard.writeText(text),
  },
  push: {
    start: async () => {},
    registrationId: async () => memory.id,
    setAlias: alias => ask('PUT', `${memory.id}/alias`, { alias }),
    deleteAlias: () => ask('PUT', `${memory.id}/alias`, { alias: '' }),
    setTags: async () => {},
    deleteTags: async () => {},
    setBadge: () => {},
    onOpened: opened.add,
    onReceived: received.add,
    onMessage: messages.add,
  },
  messaging,
  sound: {
    play: playSound,
    record: () => ({
      async stop() {
        const name = `${crypto.randomUUID()}.m4a`;
        const uri = `/recordings/${name}`;
        keep({ recordings: [...memory.recordings, uri] });
        return { uri, name };
      },
    }),
  },
  files: {
    exists: async uri => memory.recordings.includes(uri),
    remove: async uri => keep({ recordings: memory.recordings.filter(other => other !== uri) }),
    async upload(uri, url, { type, headers }) {
      const sound = await (await fetch('assets/demo/recording.m4a')).arrayBuffer();
      const form = new FormData();
      form.append('file', new File([sound], uri.split('/').at(-1)!, { type }));
      const answer = await fetch(url, { method: 'POST', headers, body: form });
      if (!answer.ok) {
        throw new Error(`上传失败：${answer.status}`);
      }
      return answer.text();
    },
  },
  oneTap: {
    async signOn() {
      const agreed = memory.number && memory.network && (await confirmNumber(memory.number));
      return JSON.stringify(agreed ? { code: 0, data: memory.number } : { code: 1, data: '' });
    },
  },
};

/** The same service, writing down what it is asked. */
function noted<T extends object>(service: T, name = ''): T {
  return new Proxy(service, {
    get(target, key) {
      const part: unknown = Reflect.get(target, key);
      const path = `${name}${String(key)}`;
      if (typeof part === 'function') {
        return (...values: unknown[]) => {
          calls.push({ name: path, with: values });
          calls.splice(0, calls.length - 500);
          return part(...values);
        };
      }
      return part && typeof part === 'object' && !Array.isArray(part) ? noted(part, `${path}.`) : part;
    },
  });
}

/** A phone that is played inside a browser. Its controls are `window.demoPhone`. */
export async function startDemoPhone(): Promise<Phone> {
  playNetwork();
  playDate();
  window.demoPhone = controls;
  connect();
  if (memory.version !== 'same') {
    await tellVersion();
  }
  changed();
  return noted(demoPhone);
}
