import { closeFirst } from '#platform/layers';
import { OutsidePage, phone } from '#platform/phone';
import type { OtherApp } from '#settings/otherApps';
import { toast } from '../dialogs/toast';

/** The in-app browser's window on each kind of phone. */
const WINDOWS = {
  ios: 'location=no,toolbarposition=top,closebuttoncaption=关闭,lefttoright=yes,toolbartranslucent=yes',
  android: 'location=yes,hideurlbar=yes,',
  browser: undefined,
};
const WHITE_WINDOWS = {
  ios: `${WINDOWS.ios},closebuttoncolor=#000000,toolbarcolor=#ffffff`,
  android: `${WINDOWS.android}toolbarcolor=#ffffff`,
  browser: undefined,
};

const MOMENT = 600;
let last = { url: '', at: 0 };

/** Until the window has opened, the user can tap the same thing again. */
function isSecondTap(url: string): boolean {
  const { url: before, at } = last;
  last = { url, at: Date.now() };
  return url === before && last.at - at < MOMENT;
}

/**
 * Opens an outside page. With `bridge` the page can use the phone's camera or its code scanner. Only http(s) addresses are opened.
 * Returns `undefined` if nothing opens, and in a plain browser.
 */
export function openPage(url: string, options: { bridge?: 'camera' | 'scanner'; white?: boolean } = {}): OutsidePage | undefined {
  const look = (options.white ? WHITE_WINDOWS : WINDOWS)[phone.kind];
  const page = /^https?:\/\//i.test(url) && !isSecondTap(url) ? phone.outside.open(url, look) : undefined;
  page?.onExit(failure => failure && toast.error(failure));
  page?.onExit(closeFirst(() => page.close())); // the page has the user's token, so it must be closed at the end of the session
  if (page && options.bridge === 'camera') {
    page.onLoad(() => page.run(`window.VRQDCamera = () => phone.postMessage('{"my_message":"camera"}')`));
    page.onMessage(() => void handOver(page, 'getCameraMes', 'base64', phone.camera.take()));
  } else if (page && options.bridge === 'scanner') {
    page.onMessage(() => void handOver(page, 'getMes', 'text', phone.camera.scan()));
  }
  return page;
}

/** Starts another app; false where it isn't installed. */
export async function openApp(app: OtherApp, link: string): Promise<boolean> {
  const installed = await phone.outside.installed(app).catch(() => false);
  if (installed) {
    await launch(app, link);
  }
  return installed;
}

/** Starts another app that is installed. */
export function launch(app: OtherApp, link: string): Promise<void> {
  return phone.outside.launch(app, link).catch(failure => toast.error(failure));
}

/** Calls a function of the page with the picture or code that the user took. If the user cancels, it isn't called. */
async function handOver(page: OutsidePage, receiver: string, name: string, taking: Promise<string | undefined>): Promise<void> {
  const taken = await taking.catch(() => undefined);
  if (taken) {
    page.run(`${receiver}(${JSON.stringify({ [name]: taken })})`);
  }
}
