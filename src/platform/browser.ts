import type { Phone } from './phone';
import { chooseFile, copy, emojis, never, playSound, viewPictures } from './web';
import { leaveApp, onBrowserBack } from './webBack';

const nothing = () => {};
const done = async () => {};
const missing = (what: string) => () => Promise.reject(new Error(`浏览器中没有${what}`));
const unconnected = () => Promise.reject({ code: 30001, msg: '浏览器中没有聊天服务' });

/** A plain browser. Services that it doesn't have do nothing, and some of their promises stay pending. */
export const browserPhone: Phone = {
  kind: 'browser',
  shell: {
    model: async () => '',
    version: never,
    deviceId: async () => localStorage.getItem('uniqueDeviceID') ?? '',
    device: async () => ({ model: '浏览器', maker: navigator.vendor, system: navigator.platform, serial: 'unknown', uuid: 'unknown' }),
    network: async () => (navigator.onLine ? 'unknown' : 'none'),
    onBackButton: onBrowserBack,
    exit: leaveApp,
    hideSplash: nothing,
    showSplash: nothing,
    networks: async () => [],
    statusBar: nothing,
    fixTextZoom: nothing,
    keyboardOpen: () => false,
    closeKeyboard: nothing,
    quickActions: nothing,
    keepAwake: nothing,
  },
  location: {
    allowed: async () => false,
    fix: never,
    watch: () => nothing,
  },
  camera: {
    take: async () => undefined,
    pick: async () => undefined,
    pickMany: async () => [],
    film: async () => undefined,
    save: missing('相册'),
    startPreview: done,
    takePreview: missing('相机'),
    stopPreview: done,
    scan: async () => undefined,
    view: (addresses, first, _shared, title) => viewPictures(addresses, first, title),
    share: done,
  },
  outside: {
    open(url) {
      window.open(url, '_blank', 'noopener');
      return undefined;
    },
    openInSystemBrowser: url => void window.open(url, '_blank', 'noopener'),
    installed: async () => false,
    launch: done,
  },
  calls: {
    dial: number => location.assign(`tel:${encodeURIComponent(number)}`),
    showCard: nothing,
    sms: number => location.assign(`sms:${encodeURIComponent(number)}`),
    copy,
  },
  push: {
    start: done,
    registrationId: async () => '',
    setAlias: never,
    deleteAlias: done,
    setTags: done,
    deleteTags: done,
    setBadge: nothing,
    onOpened: () => nothing,
    onReceived: () => nothing,
    onMessage: () => nothing,
  },
  messaging: {
    connect: unconnected,
    reconnect: unconnected,
    disconnect: done,
    conversations: unconnected,
    history: unconnected,
    send: unconnected,
    uploadImage: unconnected,
    onMessage: () => nothing,
    emojis,
  },
  sound: {
    play: playSound,
    record: () => ({ stop: missing('录音功能') }),
  },
  files: {
    choose: chooseFile,
    read: missing('录音文件'),
    exists: missing('录音文件'),
    remove: done,
    upload: missing('录音文件'),
  },
  oneTap: { signOn: never },
};
