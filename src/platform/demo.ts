import { appConfig } from '#settings/config';
import { changeApp, chats, messages, noted, opened, received, startControls } from './demoControls';
import {
  addressOf, choosePicture, confirmNumber, openPage, scanCode, showApp, showBanner, showClosed, showSplash, startPreview,
} from './demoScreens';
import { keep, memory, newId, playDate, playNetwork, tellVersion } from './demoSettings';
import { type LocationFix, type MessagingClient, NO_UPLOAD_TOKEN, type Phone, type PictureOptions, type Softphone, type Stop } from './phone';
import { chooseFile, copy, emojis, jpegOf, playSound, uploadFile, viewPictures } from './web';
import { onBrowserBack } from './webBack';

/** Sends a request to the routes that the demo back end has for demo phones. */
async function ask<T>(method: string, path: string, body?: object, headers?: Record<string, string>): Promise<T> {
  const answer = await fetch(`/demo/phone/${path}`, { method, headers, body: JSON.stringify(body) });
  if (!answer.ok) {
    throw new Error(`${path}: ${answer.status}`);
  }
  return answer.json();
}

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

/** Plays a test drive: reports position after position on a way round the block. */
function drive(next: (fix: LocationFix) => void): Stop {
  let step = 0;
  const timer = setInterval(() => {
    const angle = step++ / 7;
    const { latitude, longitude, ...fix } = position();
    if (memory.position !== 'none') {
      next({ ...fix, latitude: latitude + Math.sin(angle) / 700, longitude: longitude + (1 - Math.cos(angle)) / 700 });
    }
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
  open: async () => showApp('通话服务', '没有通话记录'),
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
  async uploadImage(data) {
    await chat('token').catch(failure => Promise.reject(chatToken ? { code: NO_UPLOAD_TOKEN, msg: '没有上传权限' } : failure));
    return chat('picture', { data });
  },
  onMessage: received => chats.add(message => chatToken && received(message)),
  emojis,
};

const demoPhone: Phone = {
  kind: memory.kind,
  shell: {
    model: async () => memory.model,
    version: async () => appConfig.nativeApp.version,
    deviceId: async () => memory.id,
    device: async () => ({ model: memory.model, maker: 'DEMO', system: '14', serial: 'D0001', uuid: memory.id }),
    network: async () => (memory.network ? 'wifi' : 'none'),
    onBackButton(back) {
      changeApp({ back });
      onBrowserBack(() => {
        demoPhone.shell.closeKeyboard(); // a real one has closed by now
        back();
      });
    },
    exit: showClosed,
    hideSplash: () => {},
    showSplash,
    networks: async () => ['展厅', '休息区'],
    statusBar: changeApp,
    fixTextZoom: () => {},
    keyboardOpen: () => !!document.activeElement?.matches('input:not([type=checkbox]), textarea'),
    closeKeyboard: () => (document.activeElement as HTMLElement | null)?.blur(),
    quickActions: (quickActions, press) => changeApp({ quickActions, press }),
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
    async pickMany(limit) {
      const chosen: string[] = [];
      for (let sample; chosen.length < limit && (sample = await choosePicture('相册'));) {
        chosen.push(addressOf(sample));
      }
      return chosen;
    },
    film: async () => ((await choosePicture('相机')) ? 'assets/demo/film.mp4' : undefined),
    save: async (_address, album) => showBanner('相册', `图片已保存到 ${album}`),
    async startPreview(options) {
      preview?.remove();
      preview = startPreview(options, memory.scene);
    },
    takePreview: options => (preview ? jpegOf(preview.src, options) : Promise.reject(new Error('相机未打开'))),
    async stopPreview() {
      preview?.remove();
      preview = undefined;
    },
    async scan() {
      const text = await scanCode(await ask<{ name: string; text: string }[]>('GET', 'codes').catch(() => []));
      const isForCustomers = text?.startsWith(`${location.origin}/pages/step.html?`);
      if (isForCustomers) {
        openPage(text!);
      }
      return isForCustomers ? undefined : text;
    },
    view: (addresses, first, shared, title) => viewPictures(addresses, first, title, shared ? () => showApp('分享', '图片已分享') : undefined),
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
      showBanner('正在联系的客户', [customerName, gender, intentLevel, modelName].join(' '), { seconds: 5 }),
    sms: number => showApp('短信', `发给 ${number}`),
    copy,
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
        const name = `${newId()}.m4a`;
        const uri = `/recordings/${name}`;
        keep({ recordings: [...memory.recordings, uri] });
        return { uri, name };
      },
    }),
  },
  files: {
    choose: chooseFile,
    read: async () => (await fetch('assets/demo/recording.m4a')).blob(),
    exists: async uri => memory.recordings.includes(uri),
    remove: async uri => keep({ recordings: memory.recordings.filter(other => other !== uri) }),
    upload: async (uri, url, options) => uploadFile(await demoPhone.files.read(uri), uri, url, options),
  },
  oneTap: {
    async signOn() {
      const agreed = memory.number && memory.network && (await confirmNumber(memory.number));
      return JSON.stringify(agreed ? { code: 0, data: memory.number } : { code: 1, data: '' });
    },
  },
};

/** Plays a phone inside a browser; `window.demoPhone` controls it. */
export async function startDemoPhone(): Promise<Phone> {
  keep({});
  playNetwork();
  playDate();
  startControls();
  document.querySelector('link[rel=manifest]')?.remove(); // else an icon on the home screen would start the app without the demo phone
  if (memory.version !== 'same') {
    await tellVersion();
  }
  return noted(demoPhone);
}
