import { registerPlugin, type PermissionState, type PluginListenerHandle, WebPlugin } from '@capacitor/core';
import { type CallCard, type ChatMessageData, type Conversation, type LocationFix, NOT_BUILT_IN, type SipAccount } from './phone';
import { WebPosition } from './webPosition';

/**
 * A plugin without a published package: its native half wraps the SDK of the service that a deployment has chosen. It needs to offer
 * only what is described here. The app also runs without it.
 */
function ownPlugin<Plugin>(name: string, substitute: object): Plugin {
  return registerPlugin<Plugin>(name, { android: substitute, ios: substitute });
}

/** Stands in for a plugin that the shell lacks: it never sends events, and all its methods fail. */
function missing(feature: string): object {
  const refuse = () => Promise.reject(Object.assign(new Error(`当前安装包不支持${feature}`), { code: NOT_BUILT_IN }));
  return new Proxy(new WebPlugin(), {
    get: (plugin, name) => (name === 'then' ? undefined : (Reflect.get(plugin, name) ?? refuse)), // with `then` it would be a promise
  });
}

interface Events<Names extends Record<string, unknown>> {
  addListener<Name extends keyof Names>(name: Name, listener: (event: Names[Name]) => void): Promise<PluginListenerHandle>;
}

/** The push service. Registering asks for the permission to notify. */
export const Push = ownPlugin<PushPlugin>('Push', missing('消息推送'));

interface PushPlugin extends Events<{
  /** A tapped notification; `message` is JSON text from its extras. If it started the app, the event waits for a listener. */
  opened: { message?: string };
  /** The text of a notification that has arrived. */
  received: { text: string };
  /** A message for the app itself. */
  message: { text: string };
}> {
  start(options: { appKey: string; debug: boolean }): Promise<void>;
  getRegistrationId(): Promise<{ id: string }>;
  setAlias(options: { alias: string }): Promise<{ alias: string }>;
  deleteAlias(): Promise<void>;
  setTags(options: { tags: string[] }): Promise<void>;
  deleteTags(options: { tags: string[] }): Promise<void>;
  /** Both the service's count and the one on the app's icon. */
  setBadge(options: { count: number }): Promise<void>;
}

/** The messaging service. Failures have `code` and `message`; 30001 is "not connected". */
export const Messaging = ownPlugin<MessagingPlugin>('Messaging', missing('聊天'));

interface MessagingPlugin extends Events<{ message: ChatMessageData }> {
  connect(options: { appKey: string; token: string; debug: boolean }): Promise<{ userId: string }>;
  reconnect(): Promise<{ userId: string }>;
  disconnect(): Promise<void>;
  getConversations(options: { count: number }): Promise<{ list: Conversation[] }>;
  /** The newest messages before a time in epoch milliseconds (0: from the newest), oldest first. */
  getHistory(options: { targetId: string; before: number; count: number }): Promise<{ list: ChatMessageData[]; hasMore: boolean }>;
  send(options: Pick<ChatMessageData, 'targetId' | 'type' | 'content'>): Promise<ChatMessageData>;
  /** Puts a JPEG, given as base64 text, into the service's file store. Rejects with the code -1 where it gets no token for that. */
  uploadImage(options: { data: string }): Promise<{ url: string }>;
}

/** The SIP softphone, on Android. */
export const SipPhone = ownPlugin<SipPhonePlugin>('SipPhone', missing('网络电话'));

interface SipPhonePlugin {
  open(): Promise<void>;
  setAccount(account: SipAccount): Promise<void>;
  unregister(): Promise<void>;
  startService(): Promise<void>;
  stopService(): Promise<void>;
  dial(options: { number: string }): Promise<void>;
}

/** Shows a card above the system's call screen, on Android. The permission for that comes with the plugin. */
export const FloatingCard = ownPlugin<{ show(card: CallCard): Promise<void> }>('FloatingCard', missing('来电卡片'));

/**
 * The location service, which also knows the address of a position. Signing on needs one, so the web view stands in. Asking for a
 * position asks for the permission.
 */
export const Position = ownPlugin<PositionPlugin>('Position', new WebPosition());

interface PositionPlugin extends Events<{ fix: LocationFix }> {
  checkPermissions(): Promise<{ location: PermissionState }>;
  getCurrent(options: object): Promise<LocationFix>;
  /**
   * Sends a `fix` event for each position until it is stopped, also while another app is in front. On Android that takes a foreground
   * service of its own: the app's, for recordings, opens only the microphone.
   */
  start(options: object): Promise<void>;
  stop(): Promise<void>;
}

/** The carriers' one-tap sign-on, with its own screen. */
export const CarrierSignOn = ownPlugin<{
  signOn(options: { appId: string; appKey: string }): Promise<{ code: number | string; data?: string }>;
}>('CarrierSignOn', missing('本机号码登录'));

/** A window for outside pages, which may hand messages to the app by `phone.postMessage`. */
export const PageWindow = ownPlugin<PageWindowPlugin>('PageWindow', missing('打开外部页面'));

interface PageWindowPlugin extends Events<{ load: { id: string }; message: { id: string; data: unknown }; exit: { id: string } }> {
  open(options: { url: string; look: string }): Promise<{ id: string }>;
  run(options: { id: string; script: string }): Promise<void>;
  close(options: { id: string }): Promise<void>;
}

/** Starts another app on Android. The link goes to that app only: it may hold the user's data. */
export const AppStart = ownPlugin<{ start(options: { packageName: string; url: string }): Promise<void> }>('AppStart', missing('打开其他应用'));

/** Sharing a picture, given as base64 text, to a chat or to the followers in the chat app. */
export const ChatShare = ownPlugin<{
  sharePicture(options: { title: string; description: string; data: string; to: 'session' | 'timeline' }): Promise<void>;
}>('ChatShare', missing('分享'));
