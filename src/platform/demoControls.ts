import { showBanner } from './demoScreens';
import { keep, memory, tellVersion, type DemoSettings } from './demoSettings';
import { closeTopLayer } from './layers';
import type { ChatMessageData, QuickAction, Stop } from './phone';

/** The demo phone's controls, for the frame around it and for tests. */
export interface DemoControls {
  readonly settings: Readonly<DemoSettings>;
  set(change: Partial<DemoSettings>): Promise<void>;
  /** The hardware back button. */
  back(): void;
  notify(notice: DemoNotice): void;
  /** A message for the app itself, such as "logout". */
  message(text: string): void;
  /** Presses one of the actions on the home screen (iOS). */
  press(type: string): void;
  readonly quickActions: QuickAction[];
  readonly statusBar: Pick<AppState, 'background' | 'content'>;
  /** What the app has asked of the phone, the newest last. */
  readonly calls: { name: string; with: unknown[] }[];
}

export interface DemoNotice {
  text: string;
  /** The page that a tap opens, and the customer that the page is about. */
  url?: string;
  custId?: number | string;
}

/** What the app has set on the phone: callbacks, quick actions and the status bar. */
interface AppState {
  back(): void;
  press(type: string): void;
  quickActions: QuickAction[];
  /** Colours of the status bar. */
  background?: string;
  content: 'light' | 'dark';
}

/** What the demo back end sends to a phone. */
export type PhoneEvent = { notice: DemoNotice } | { message: string } | { sms: string; to: string } | { chat: ChatMessageData };

declare global {
  interface Window {
    demoPhone?: DemoControls;
  }
}

/** The listeners for one kind of event. */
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

export const opened = listeners<string | undefined>();
export const received = listeners<string>();
export const messages = listeners<string>();
export const chats = listeners<ChatMessageData>();

const app: AppState = { back: () => {}, press: () => {}, quickActions: [], content: 'light' };

export function changeApp(change: Partial<AppState>): void {
  Object.assign(app, change);
  tellFrame();
}

/** Has the frame around the phone show the new state. */
const tellFrame = () => parent.dispatchEvent(new Event('demophone'));

function notify({ text, url = '', custId }: DemoNotice): void {
  received.tell(text);
  showBanner('VEXA', text, { open: () => opened.tell(JSON.stringify({ url, custId })) });
}

function react(event: PhoneEvent): void {
  if ('notice' in event) {
    notify(event.notice);
  } else if ('message' in event) {
    messages.tell(event.message);
  } else if ('sms' in event) {
    showBanner(`短信 · 发给 ${event.to}`, event.sms);
  } else {
    chats.tell(event.chat);
  }
}

let line: EventSource | undefined;

/** Listens for events from the back end, unless the phone is set to have no network. */
function connect(): void {
  if (!memory.network) {
    line?.close();
    line = undefined;
  } else if (!line) {
    line = new EventSource(`/demo/phone/${memory.id}/events`);
    line.onmessage = ({ data }) => react(JSON.parse(data));
  }
}

const controls: DemoControls = {
  settings: memory,
  async set(change) {
    keep(change);
    connect();
    tellFrame();
    await tellVersion();
  },
  back: () => void (closeTopLayer() || app.back()),
  notify,
  message: messages.tell,
  press: type => app.press(type),
  get quickActions() {
    return app.quickActions;
  },
  statusBar: app,
  calls: [],
};

export function startControls(): void {
  window.demoPhone = controls;
  connect();
  tellFrame();
}

/** Wraps a service so that each of its calls is added to `calls`. */
export function noted<T extends object>(service: T, name = ''): T {
  return new Proxy(service, {
    get(target, key) {
      const part: unknown = Reflect.get(target, key);
      const path = `${name}${String(key)}`;
      if (typeof part === 'function') {
        return (...values: unknown[]) => {
          controls.calls.push({ name: path, with: values });
          controls.calls.splice(0, controls.calls.length - 500);
          return part(...values);
        };
      }
      return part && typeof part === 'object' && !Array.isArray(part) ? noted(part, `${path}.`) : part;
    },
  });
}
