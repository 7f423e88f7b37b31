import { CameraPreview } from '@capacitor-community/camera-preview';
import { KeepAwake } from '@capacitor-community/keep-awake';
import { Media } from '@capacitor-community/media';
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
import { Camera, CameraErrorCode, CameraResultType, CameraSource, MediaTypeSelection } from '@capacitor/camera';
import { Clipboard } from '@capacitor/clipboard';
import { Capacitor, CapacitorHttp, type Plugin, type PluginListenerHandle, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Keyboard } from '@capacitor/keyboard';
import { Network } from '@capacitor/network';
import { Share } from '@capacitor/share';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';
import { TextZoom } from '@capacitor/text-zoom';
import { ForegroundService, Importance, ServiceType } from '@capawesome-team/capacitor-android-foreground-service';
import { AppShortcuts } from '@capawesome/capacitor-app-shortcuts';
import { AudioSessionCategoryOption, AudioSessionMode, CapacitorAudioRecorder } from '@capgo/capacitor-audio-recorder';
import { CapacitorWifi } from '@capgo/capacitor-wifi';
import { appConfig } from '#settings/config';
import { closeTopLayer } from './layers';
import { AppStart, CarrierSignOn, ChatShare, FloatingCard, Messaging, PageWindow, Position, Push, SipPhone } from './native';
import { FORBIDDEN, type OutsidePage, type Phone, type PictureOptions, type Softphone, type Stop } from './phone';
import { base64Of, chooseFile, emojis, fileAt, jpegOf, playSound, uploadFile, viewPictures } from './web';

const kind = Capacitor.getPlatform() as 'android' | 'ios';
const android = kind === 'android';

/** For calls that may fail without harm: the user could do nothing about it. */
const quietly = (call: Promise<unknown>) => void call.catch(() => {});

const hideRecording = () => android && quietly(ForegroundService.stopForegroundService());

// iOS loads the page anew where memory is short. What the earlier page has started runs on then, and nothing new would start.
// `sound.left` ends a recording.
quietly(KeepAwake.allowSleep());
quietly(Position.stop());
if (!android) {
  quietly(CameraPreview.stop());
}

/** Android's plugin lets the app turn with the phone when it stops a preview before the first has started. */
let previewed = !android;

const stopOf = (listener: Promise<PluginListenerHandle>): Stop => () => void listener.then(handle => handle.remove());

/** What the user has forbidden, by the plugins' codes, or their messages where there is none. */
const forbidden: Record<string, string> = {
  [CameraErrorCode.CameraPermissionDenied]: '相机',
  [CameraErrorCode.GalleryPermissionDenied]: '相册',
  'User denied access to photos': '相册',
  'OS-PLUG-BARC-0007': '相机',
};

/** Returns nothing when the call failed with the code, or else the message, by which its plugin says that the user cancelled. */
function unlessCancelled<T>(call: Promise<T>, cancelled: string): Promise<T | undefined> {
  return call.catch(failure => {
    const reason = failure.code ?? failure.message;
    if (reason === cancelled) {
      return undefined;
    }
    const lacking = forbidden[reason];
    throw lacking ? Object.assign(new Error(`请先允许桐桐助手使用${lacking}`), { code: FORBIDDEN }) : failure;
  });
}

/** Plugins reject with the code as a text, the app expects a number. */
const chat = <T>(call: Promise<T>): Promise<T> =>
  call.catch(({ code, message }) => Promise.reject({ code: Number(code), msg: message }));

/** Older web views end below Android's status bar. The ground that they leave there, and the colour of the signs on it, are the shell's. */
const behindStatusBar = Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) >= 140;

let keyboardOpen = false;
quietly(Keyboard.addListener('keyboardWillShow', () => (keyboardOpen = true)));
quietly(Keyboard.addListener('keyboardWillHide', () => (keyboardOpen = false)));

if (!android) {
  // The keyboard makes the page lower, but the web view leaves the field where it was, below the end of what is seen.
  addEventListener('resize', () => {
    const field = document.activeElement;
    if (field?.matches('input, textarea')) {
      field.scrollIntoView({ block: 'nearest' });
    }
  });
}

async function takePicture(options?: PictureOptions): Promise<string | undefined> {
  const taken = await unlessCancelled(Camera.takePhoto({ saveToGallery: !options?.unsaved }), CameraErrorCode.TakePhotoCancelled);
  return taken?.webPath && jpegOf(taken.webPath, options);
}

/**
 * The plugin's newer call hands over the photo as the phone keeps it, often as HEIC, which Android's web view and that of iOS 16 can't read,
 * beside a JPEG that is too small for papers. The older one makes a JPEG in full size.
 */
async function pickPicture(options?: PictureOptions): Promise<string | undefined> {
  const choice = Camera.getPhoto({ source: CameraSource.Photos, resultType: CameraResultType.Uri, quality: 100 });
  const picked = await unlessCancelled(choice, 'User cancelled photos app');
  return picked?.webPath && jpegOf(picked.webPath, options);
}

/** Saves the picture to a file first, since other apps accept only files. */
async function sharePicture(address: string): Promise<void> {
  const file = { path: 'picture.jpg', directory: Directory.Cache };
  // Not by `fetch`: a store of pictures needn't let the web view read them.
  const data = address.startsWith('data:') ? address.split(',')[1] : (await CapacitorHttp.get({ url: address, responseType: 'blob' })).data;
  const { uri } = await Filesystem.writeFile({ ...file, data });
  await Share.share({ files: [uri] });
}

async function albumOf(name: string): Promise<string | undefined> {
  return (await Media.getAlbums()).albums.find(album => album.name === name)?.identifier;
}

function openPage(url: string, look = ''): OutsidePage {
  const atExit: ((failure?: Error) => void)[] = [];
  const exit = (failure?: Error) => atExit.forEach(react => react(failure));
  const opened = PageWindow.open({ url, look });
  opened.catch(exit);
  const on = (name: 'load' | 'message' | 'exit', react: (data?: unknown) => void) =>
    atExit.push(stopOf(PageWindow.addListener(name, async (event: { id: string; data?: unknown }) => {
      if (event.id === (await opened).id) {
        react(event.data);
      }
    })));
  on('exit', () => exit());
  return {
    onLoad: loaded => void on('load', loaded),
    onMessage: received => void on('message', received),
    onExit: closed => void atExit.push(closed),
    run: script => quietly(opened.then(({ id }) => PageWindow.run({ id, script }))),
    close: () => opened.then(page => PageWindow.close(page)).catch(() => {}),
  };
}

const softphone: Softphone = {
  open: () => SipPhone.open(),
  async get(url, params) {
    const { data } = await CapacitorHttp.get({ url, params, responseType: 'text' });
    return typeof data === 'string' ? data : JSON.stringify(data);
  },
  setAccount: account => SipPhone.setAccount(account),
  unregister: () => SipPhone.unregister(),
  startService: () => quietly(SipPhone.startService()),
  stopService: () => quietly(SipPhone.stopService()),
  dial: number => SipPhone.dial({ number }),
};

/** The running watches of the position. They share one service, which stops with the last of them. */
const watches = new Set<Stop>();

/** Recordings are found by their names, since an update of the iOS app moves the folder. */
const recording = (uri: string) => ({ path: `recordings/${uri.split('/').at(-1)}`, directory: Directory.LibraryNoCloud });

/** While another app is in front, Android lets this one hear only if it shows a notice. Fails before the user has allowed the microphone. */
async function showRecording(): Promise<void> {
  const notificationChannelId = 'recording';
  await ForegroundService.createNotificationChannel({ id: notificationChannelId, name: '录音', importance: Importance.Low });
  await ForegroundService.startForegroundService({
    id: 1, notificationChannelId, title: '桐桐助手正在录音', body: '点按返回', smallIcon: 'recording', serviceType: ServiceType.Microphone,
  });
}

/** Moves a recording to its place, which the system neither empties nor backs up. */
async function keepRecording(name: string, file: { from: string; directory?: Directory }): Promise<void> {
  const { path: to, directory: toDirectory } = recording(name);
  await Filesystem.mkdir({ path: 'recordings', directory: toDirectory, recursive: true }).catch(() => {}); // it is there already
  await Filesystem.rename({ ...file, to, toDirectory });
}

const startRecording = () => CapacitorAudioRecorder.startRecording({
  bitRate: 64_000, // plenty for voices: half an hour is 14 MB
  audioSessionMode: AudioSessionMode.Default, // else an iPhone records voices faintly
  audioSessionCategoryOptions: [AudioSessionCategoryOption.MixWithOthers], // else it turns the navigator's voice down all the while
});

/** The files of the recording so far. They are stored, since the page may be loaded anew before they are joined. */
const PARTS = 'recordedParts';
const recordedParts = (): string[] => JSON.parse(localStorage.getItem(PARTS) ?? '[]');

async function endPart(): Promise<void> {
  const { uri } = await CapacitorAudioRecorder.stopRecording();
  localStorage.setItem(PARTS, JSON.stringify([...recordedParts(), uri]));
}

async function endRecording(): Promise<{ uri: string; name: string }> {
  await endPart().finally(hideRecording).catch(failure => {
    if (!recordedParts().length) {
      throw failure;
    } // else a call hasn't ended yet
  });
  const files = recordedParts();
  const name = `${crypto.randomUUID()}.m4a`;
  if (files.length > 1) {
    const { joinSounds } = await import('./sounds');
    const sound = await joinSounds(await Promise.all(files.map(file => fileAt(Capacitor.convertFileSrc(file)))));
    await Filesystem.writeFile({ ...recording(name), data: await base64Of(sound), recursive: true });
    files.forEach(path => quietly(Filesystem.deleteFile({ path })));
  } else {
    await keepRecording(name, { from: files[0] });
  }
  localStorage.removeItem(PARTS);
  const { uri } = await Filesystem.getUri(recording(name));
  return { uri: new URL(uri).pathname, name };
}

/** Through the web view's own server, since a plugin would hand over the whole file as one text. */
async function readRecording(uri: string): Promise<Blob> {
  const file = await Filesystem.getUri(recording(uri));
  return fileAt(Capacitor.convertFileSrc(file.uri));
}

export const devicePhone: Phone = {
  kind,
  shell: {
    model: async () => (await Device.getInfo()).model,
    version: async () => (await App.getInfo()).version,
    deviceId: async () => (await Device.getId()).identifier,
    async device() {
      const [{ model, manufacturer, osVersion }, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()]);
      return { model, maker: manufacturer, system: osVersion, serial: 'unknown', uuid: identifier }; // apps can't read it any more
    },
    network: async () => (await Network.getStatus()).connectionType,
    onBackButton: press => quietly(App.addListener('backButton', () => closeTopLayer() || press())),
    exit: () => quietly(App.exitApp()),
    hideSplash: () => quietly(SplashScreen.hide()),
    showSplash: () => quietly(SplashScreen.show({ autoHide: true })),
    async networks() {
      if (!android) {
        return [];
      }
      await CapacitorWifi.startScan();
      return (await CapacitorWifi.getAvailableNetworks()).networks.map(({ ssid }) => ssid);
    },
    // Its ground is the page, which lies behind it. A page below it would leave room for it twice on Android, and miss the camera preview on iOS.
    statusBar({ content }) {
      const light = content === 'light';
      if (!android) {
        quietly(StatusBar.setStyle({ style: light ? Style.Dark : Style.Light }));
      } else if (behindStatusBar) {
        // By the shell itself, since it sets its own style anew as soon as the system turns dark or light.
        quietly(SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: light ? SystemBarsStyle.Dark : SystemBarsStyle.Light }));
      }
    },
    fixTextZoom: () => quietly(TextZoom.set({ value: 1 })),
    keyboardOpen: () => keyboardOpen,
    closeKeyboard() {
      keyboardOpen = false; // Android doesn't tell if it has closed while another app was in front
      quietly(Keyboard.hide());
    },
    quickActions(actions, press) {
      quietly(AppShortcuts.addListener('click', ({ shortcutId }) => press(shortcutId)));
      const shortcuts = actions.map(({ type, title, subtitle, icon }) => (
        { id: type || title, title, description: subtitle, icon: icon.replace(/^www/, 'public') })); // without an id the plugin refuses them all
      quietly(AppShortcuts.set({ shortcuts }));
    },
    keepAwake: on => quietly(on ? KeepAwake.keepAwake() : KeepAwake.allowSleep()),
  },
  location: {
    allowed: async () => (await Position.checkPermissions()).location === 'granted',
    fix: options => Position.getCurrent(options),
    watch(options, next) {
      const stop = stopOf(Position.addListener('fix', next));
      watches.add(stop);
      quietly(Position.start(options));
      return () => {
        stop();
        if (watches.delete(stop) && !watches.size) {
          quietly(Position.stop());
        }
      };
    },
  },
  camera: {
    take: takePicture,
    pick: pickPicture,
    async pickMany(limit, { width = 1000, quality = 100 } = {}) {
      const picked = await unlessCancelled(
        Camera.chooseFromGallery({
          mediaType: MediaTypeSelection.Photo, allowMultipleSelection: true, limit, quality, targetWidth: width, targetHeight: width,
        }),
        CameraErrorCode.ChooseMediaCancelled,
      );
      return (picked?.results ?? []).flatMap(({ webPath }) => webPath ?? []);
    },
    film: async () => (await unlessCancelled(Camera.recordVideo({ isPersistent: false }), CameraErrorCode.RecordVideoCancelled))?.webPath,
    async save(path, name) {
      if (!(await albumOf(name))) {
        await Media.createAlbum({ name });
      }
      await Media.savePhoto({ path, albumIdentifier: await albumOf(name) });
    },
    async startPreview({ camera, x, y, width, height, inFront }) {
      // On iOS the plugin wants the position, but not the size, in device pixels, and moves the picture by it twice. Its version is
      // pinned, so that an update which mends that doesn't move the picture here.
      const [left, top] = [x, y].map(place => (android ? place : Math.round((place * devicePixelRatio) / 2)));
      await CameraPreview.start({
        position: camera, x: left, y: top, width, height, toBack: !inFront, disableAudio: true,
        disableExifHeaderStripping: false, // else Android's front camera takes pictures that lie on their side
      });
      previewed = true;
    },
    async takePreview(options) {
      const { value } = await CameraPreview.capture({ quality: 100 }); // on iOS the plugin takes no size and few qualities
      return jpegOf(`data:image/jpeg;base64,${value}`, options);
    },
    async stopPreview() {
      if (previewed) {
        await CameraPreview.stop();
      }
    },
    async scan() {
      // Loaded only when needed: it contains a large scanner for browsers.
      const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } = await import('@capacitor/barcode-scanner');
      const scan = CapacitorBarcodeScanner.scanBarcode({ hint: CapacitorBarcodeScannerTypeHint.ALL });
      return (await unlessCancelled(scan, 'OS-PLUG-BARC-0006'))?.ScanResult;
    },
    view: (addresses, first, shared, title) => viewPictures(addresses, first, title, shared ? address => quietly(sharePicture(address)) : undefined),
    share: (data, to) => ChatShare.sharePicture({ title: '这是分享的标题', description: '这是分享的描述', data, to }),
  },
  outside: {
    open: openPage,
    openInSystemBrowser: url => quietly(AppLauncher.openUrl({ url })),
    installed: async app => (await AppLauncher.canOpenUrl({ url: android ? app.androidPackage : `${app.scheme}://` })).value,
    async launch(app, url) {
      if (android) {
        await AppStart.start({ packageName: app.androidPackage, url });
      } else if (!(await AppLauncher.openUrl({ url })).completed) {
        throw new Error('无法打开该应用');
      }
    },
  },
  calls: {
    softphone: android ? softphone : undefined,
    dial: number => quietly(AppLauncher.openUrl({ url: `tel:${encodeURIComponent(number)}` })),
    showCard: card => android && quietly(FloatingCard.show(card)),
    sms: number => quietly(AppLauncher.openUrl({ url: `sms:${encodeURIComponent(number)}` })),
    copy: text => Clipboard.write({ string: text }),
  },
  push: {
    start: () => Push.start({ appKey: appConfig.nativeApp.push.APP_KEY, debug: false }),
    registrationId: async () => (await Push.getRegistrationId()).id,
    setAlias: async alias => (await Push.setAlias({ alias })).alias,
    deleteAlias: () => Push.deleteAlias(),
    setTags: tags => Push.setTags({ tags }),
    deleteTags: tags => Push.deleteTags({ tags }),
    setBadge: count => quietly(Push.setBadge({ count })),
    onOpened: opened => stopOf(Push.addListener('opened', ({ message }) => opened(message))),
    onReceived: received => stopOf(Push.addListener('received', ({ text }) => received(text))),
    onMessage: received => stopOf(Push.addListener('message', ({ text }) => received(text))),
  },
  messaging: {
    connect: async token => (await chat(Messaging.connect({ appKey: appConfig.RYKey, token, debug: false }))).userId,
    reconnect: async () => (await chat(Messaging.reconnect())).userId,
    disconnect: () => chat(Messaging.disconnect()),
    conversations: async count => (await chat(Messaging.getConversations({ count }))).list,
    history: (targetId, before, count) => chat(Messaging.getHistory({ targetId, before, count })),
    send: (targetId, type, content) => chat(Messaging.send({ targetId, type, content })),
    uploadImage: async data => (await chat(Messaging.uploadImage({ data }))).url,
    onMessage: received => stopOf(Messaging.addListener('message', received)),
    emojis,
  },
  sound: {
    play: playSound,
    left: endRecording().catch(() => undefined), // there is none, as a rule
    /**
     * Where a call interrupts an iPhone's recorder, it would go on at the beginning of its file. So that file ends there, and as soon as the
     * microphone is free and the app in front, another one begins.
     */
    record() {
      localStorage.removeItem(PARTS); // what couldn't be kept of an earlier recording
      let started = startRecording().then(() => (android ? showRecording().catch(() => {}) : undefined));
      quietly(started); // `stop` reports the failure
      let interrupted = false;
      const stopListening = stopOf((CapacitorAudioRecorder as Plugin).addListener('recordingInterruptionBegan', () => {
        quietly(endPart().finally(() => (interrupted = true)));
      }));
      const goOn = setInterval(() => {
        if (interrupted && !document.hidden) {
          interrupted = false;
          started = startRecording().catch(() => void (interrupted = true)); // the call isn't over yet
        }
      }, 2000);
      return {
        async stop() {
          stopListening();
          clearInterval(goOn);
          await started;
          return endRecording();
        },
      };
    },
  },
  files: {
    choose: chooseFile,
    read: readRecording,
    exists: uri => Filesystem.stat(recording(uri)).then(() => true, failure => {
      if (failure.code === 'OS-PLUG-FILE-0008') {
        const name = uri.split('/').at(-1)!;
        return keepRecording(name, { from: name, directory: Directory.Data }).then(() => true, () => false); // earlier versions kept it there
      }
      throw failure; // this says nothing about the file: it may exist
    }),
    remove: uri => Filesystem.deleteFile(recording(uri)),
    upload: async (uri, url, options) => uploadFile(await readRecording(uri), uri, url, options),
  },
  oneTap: {
    async signOn() {
      const [appId, appKey] = android
        ? [appConfig.app_id_flash_android, appConfig.app_key_flash_android]
        : [appConfig.app_id_flash_ios, appConfig.app_key_flash_ios];
      return JSON.stringify(await CarrierSignOn.signOn({ appId, appKey }));
    },
  },
};
