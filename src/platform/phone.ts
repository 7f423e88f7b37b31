import type { OtherApp } from '#settings/otherApps';

/**
 * The phone as the app sees it: one interface for each service that the phone itself provides.
 * It has three forms (`device`, `browser`, `demo`), of which `choosePhone` takes one at the start.
 */
export interface Phone {
  readonly kind: 'android' | 'ios' | 'browser';
  readonly shell: Shell;
  readonly location: LocationDevice;
  readonly camera: Camera;
  readonly outside: Outside;
  readonly calls: Calls;
  readonly push: PushDevice;
  readonly messaging: MessagingClient;
  readonly sound: Sound;
  readonly files: Files;
  readonly oneTap: OneTap;
}

export let phone: Phone;

export function usePhone(form: Phone): void {
  phone = form;
}

/** Whether the app runs in the native shell of a phone, not in a plain browser. */
export function onPhone(): boolean {
  return phone.kind !== 'browser';
}

/** Ends a subscription. */
export type Stop = () => void;

export interface Shell {
  /** The device's model name, such as "iPad14,1". */
  model(): Promise<string>;
  /** The version that the installed package reports. */
  version(): Promise<string>;
  deviceId(): Promise<string>;
  device(): Promise<DeviceInfo>;
  network(): Promise<'none' | 'cellular' | 'wifi' | 'unknown'>;
  /** Replaces what the hardware back button does. */
  onBackButton(press: () => void): void;
  exit(): void;
  hideSplash(): void;
  /** The splash screen closes by itself. */
  showSplash(): void;
  /** The names of the Wi-Fi networks in reach; only Android tells them. */
  networks(): Promise<string[]>;
  statusBar(look: { background?: string; content: 'light' | 'dark' }): void;
  /** Keeps the system's text size from scaling the app's text. */
  fixTextZoom(): void;
  keyboardOpen(): boolean;
  closeKeyboard(): void;
  /** Home-screen quick actions (iOS). */
  quickActions(actions: QuickAction[], press: (type: string) => void): void;
  keepAwake(on: boolean): void;
}

export interface DeviceInfo {
  model: string;
  maker: string;
  /** Version of the system. */
  system: string;
  serial: string;
  uuid: string;
}

export interface QuickAction {
  type: string;
  title: string;
  subtitle?: string;
  /** One of the app's pictures, or a symbol of the system by its name. */
  icon: string;
}

/** A position as the native location service reports it; `code` is 200 for a good one. */
export interface LocationFix {
  code: number | string;
  latitude: number;
  longitude: number;
  formattedAddress?: string;
}

export interface LocationDevice {
  /** Whether the user lets the app know the position. */
  allowed(): Promise<boolean>;
  /** Stays pending if there is no native location service. */
  fix(options: object): Promise<LocationFix>;
  watch(options: object, next: (fix: LocationFix) => void): Stop;
}

export interface PictureOptions {
  /** Width in pixels, 1000 unless given. */
  width?: number;
  /** JPEG quality, 100 unless given. */
  quality?: number;
  /** Doesn't save a taken picture to the phone's album. */
  unsaved?: boolean;
}

export interface PreviewOptions {
  camera: 'front' | 'rear';
  x: number;
  y: number;
  width: number;
  height: number;
  /** In front of the web view, not behind it. */
  inFront?: boolean;
}

/** Pictures are JPEG as base64 text without a data-address prefix; `undefined` when the user cancels. */
export interface Camera {
  /** The picture is also saved to the phone's album, unless told otherwise. */
  take(options?: PictureOptions): Promise<string | undefined>;
  pick(options?: PictureOptions): Promise<string | undefined>;
  /** Lets the user choose several pictures. Returns their addresses, none when the user cancels. */
  pickMany(limit: number, options?: PictureOptions): Promise<string[]>;
  /** Records a video and returns its address. */
  film(): Promise<string | undefined>;
  /** Saves the picture at an address to an album, which is created if needed. Fails with the code "accessDenied" if the user forbids it. */
  save(address: string, album: string): Promise<void>;
  /** Starts the live preview behind the web view. */
  startPreview(options: PreviewOptions): Promise<void>;
  takePreview(options: { width: number; height: number; quality: number }): Promise<string>;
  stopPreview(): Promise<void>;
  /** Returns the text of a scanned code; `undefined` when the user cancels. */
  scan(): Promise<string | undefined>;
  /** Shows pictures on the whole screen. With `shared` the user can send them to other apps. */
  view(addresses: string[], first?: number, shared?: boolean, title?: string): void;
  share(picture: string, to: 'session' | 'timeline'): Promise<void>;
}

/** A page opened in the in-app browser. */
export interface OutsidePage {
  onLoad(loaded: () => void): void;
  /** What the page hands to `phone.postMessage`, a function that it finds in its window. */
  onMessage(received: (message: unknown) => void): void;
  /** `failure` is given if the page couldn't be opened. */
  onExit(closed: (failure?: Error) => void): void;
  run(script: string): void;
  /** The promise ends when the page is closed. */
  close(): Promise<void>;
}

export interface Outside {
  /** Opens an http(s) address inside the app. Returns `undefined` in a plain browser, which tells nothing about the opened page. */
  open(url: string, options?: string): OutsidePage | undefined;
  openInSystemBrowser(url: string): void;
  installed(app: OtherApp): Promise<boolean>;
  launch(app: OtherApp, url: string): Promise<void>;
}

export interface SipAccount {
  extension: string;
  password: string;
  /** Address and port, joined by a colon. */
  server: string;
}

/** The SIP softphone, on Android only. */
export interface Softphone {
  /** Shows the softphone's own first screen. */
  open(): Promise<void>;
  /** Sends an HTTP GET through the plugin. Returns the body as text. */
  get(url: string, query: Record<string, string>): Promise<string>;
  /** Rejects with the plugin's message. */
  setAccount(account: SipAccount): Promise<void>;
  unregister(): Promise<void>;
  startService(): void;
  stopService(): void;
  dial(number: string): Promise<void>;
}

/** What the floating card tells about the customer who is called. */
export interface CallCard {
  customerName: string;
  mobilePhone: string;
  age: string;
  gender: string;
  consultantName: string;
  source: string;
  createdTime: string;
  intentLevel: string;
  modelName: string;
}

export interface Calls {
  readonly softphone?: Softphone;
  dial(number: string): void;
  /** Shows the floating call card over the system's own call screen (Android). */
  showCard(card: CallCard): void;
  sms(number: string): void;
  copy(text: string): Promise<void>;
}

export interface PushDevice {
  /** Starts the client; asks for the permission to notify. */
  start(): Promise<void>;
  registrationId(): Promise<string>;
  /** Returns the alias that is now set. */
  setAlias(alias: string): Promise<string>;
  deleteAlias(): Promise<void>;
  setTags(tags: string[]): Promise<void>;
  deleteTags(tags: string[]): Promise<void>;
  /** The number on the app's icon and in the push service. */
  setBadge(count: number): void;
  /** The user tapped a notification; `message` is the JSON text of its extras. */
  onOpened(opened: (message: string | undefined) => void): Stop;
  onReceived(received: (text: string) => void): Stop;
  onMessage(received: (text: string) => void): Stop;
}

export interface ChatMessageData {
  id: string;
  targetId: string;
  /** "RC:TxtMsg" or "RC:ImgMsg". */
  type: string;
  content: { content: string; imageUri?: string; extra?: string };
  sentTime: number;
  mine: boolean;
}

export interface Conversation {
  targetId: string;
  latest?: ChatMessageData;
}

export interface Emoji {
  /** Its name in brackets, such as "[微笑]". */
  symbol: string;
  /** The character that a message carries. */
  text: string;
}

/** Code of the failures of a service without which the installed app was built; their message says so. */
export const NOT_BUILT_IN = -2;

/** Code of the failures that end once the user allows the app to use the camera or the album; their message says so. */
export const FORBIDDEN = -3;

/** Code with which `uploadImage` fails if the service allows no upload. */
export const NO_UPLOAD_TOKEN = -1;

/** Failures of the messaging client are {`code`, `msg`}; 30001 means that it is not connected. */
export interface MessagingClient {
  /** Returns the id of the connected user. */
  connect(token: string): Promise<string>;
  reconnect(): Promise<string>;
  disconnect(): Promise<void>;
  conversations(count: number): Promise<Conversation[]>;
  history(targetId: string, before: number, count: number): Promise<{ list: ChatMessageData[]; hasMore: boolean }>;
  send(targetId: string, type: string, content: ChatMessageData['content']): Promise<ChatMessageData>;
  /** Uploads a picture (JPEG as base64 text) for the chat partner. Returns its address. */
  uploadImage(picture: string): Promise<string>;
  onMessage(received: (message: ChatMessageData) => void): Stop;
  readonly emojis: Emoji[];
}

export interface Sound {
  play(url: string): { release(): void };
  /** Records to an .m4a file; `stop` returns its address and name. */
  record(): { stop(): Promise<{ uri: string; name: string }> };
  /** What was recorded when the phone loaded the app anew. */
  readonly left?: Promise<{ uri: string; name: string } | undefined>;
}

export interface UploadHead {
  /** Media type of the file. */
  type: string;
  headers: Record<string, string>;
}

export interface Files {
  /** Lets the user choose a file; `kinds` is like the `accept` attribute of a file input. Returns `undefined` when the user cancels. */
  choose(kinds: string): Promise<File | undefined>;
  read(uri: string): Promise<Blob>;
  /** Rejects if it can't find out. */
  exists(uri: string): Promise<boolean>;
  remove(uri: string): Promise<void>;
  /** Sends a file under its own name as the field `file` of a multipart form. Returns the body of the answer. */
  upload(uri: string, url: string, options: UploadHead): Promise<string>;
}

/** The carrier's one-tap sign-on. Returns a JSON text {`code`, `data`}; stays pending if there is none. */
export interface OneTap {
  signOn(): Promise<string>;
}
