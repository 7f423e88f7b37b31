import { samples, type Sample } from './demoSettings';
import { el, openLayer } from './layers';
import type { OutsidePage, PreviewOptions } from './phone';

/** The screens of the demo phone's own apps, above the app. */

const style = `
  * { box-sizing: border-box; font: inherit; }
  main { display: flex; flex-direction: column; gap: 16px; height: 100%; padding: 72px 20px 32px; overflow: auto; scrollbar-width: none;
    background: #16181d; color: #fff; }
  main.sheet { height: auto; position: absolute; inset: auto 0 0; padding-top: 32px; border-radius: 16px 16px 0 0;
    background: #fff; color: #16181d; box-shadow: 0 0 0 100vmax #0006; }
  h1 { margin: 0; font-size: 20px; text-align: center; overflow-wrap: anywhere; }
  p { margin: 0; text-align: center; overflow-wrap: anywhere; white-space: pre-line; }
  button { min-height: 44px; padding: 8px 16px; border: 0; border-radius: 10px; background: #2c3038; color: #fff; cursor: pointer; }
  button.main { background: #2f6bff; }
  button.end { background: #d8433b; margin-top: auto; }
  .sheet button:not(.main) { background: #eceef2; color: inherit; }
  input { min-height: 44px; padding: 8px 12px; border: 0; border-radius: 10px; background: #fff; color: #16181d; }
  div { display: grid; grid-template-columns: 1fr 1fr; gap: 12px; }
  div button { padding: 6px; }
  div img { display: block; width: 100%; height: 96px; object-fit: cover; border-radius: 6px; margin-bottom: 6px; }
`;

const pageStyle = `
  section { display: flex; flex-direction: column; height: 100%; background: #fff; color: #16181d; }
  header { display: flex; align-items: center; gap: 12px; padding: 6px 12px; border-bottom: 1px solid #dde0e6; }
  header button { min-height: 40px; padding: 0 8px; border: 0; background: none; color: #2f6bff; font: inherit; cursor: pointer; }
  span { flex: 1; overflow: hidden; text-overflow: ellipsis; white-space: nowrap; color: #6b7280; font-size: 13px; }
  iframe { flex: 1; border: 0; }
`;

const bannerStyle = `
  button { display: block; position: fixed; inset: 8px 8px auto; padding: 12px 16px; border: 0; border-radius: 14px; text-align: left;
    background: #fff; color: #16181d; box-shadow: 0 4px 24px #0004; font: inherit; cursor: pointer; overflow-wrap: anywhere; }
  b { display: block; font-size: 13px; color: #6b7280; }
`;

export const addressOf = (sample: Sample) => `assets/demo/${sample}.jpg`;

/** Shows a screen on which the user chooses a value; leaving it chooses none. */
function choose<T>(name: string, content: (chosen: (value?: T) => void) => Node[], look = ''): Promise<T | undefined> {
  return new Promise(resolve => {
    const chosen = (value?: T) => {
      resolve(value);
      close();
    };
    const screen = el('main', { className: look }, el('h1', {}, name), ...content(chosen));
    const close = openLayer(name, style, [screen], () => resolve(undefined));
  });
}

export function choosePicture(name: '相机' | '相册'): Promise<Sample | undefined> {
  return choose<Sample>(name, chosen => [
    el('div', {}, ...Object.entries(samples).map(([sample, title]) =>
      el('button', { onclick: () => chosen(sample as Sample) }, el('img', { src: addressOf(sample as Sample), alt: '' }), title))),
    el('button', { onclick: () => chosen() }, '取消'),
  ]);
}

export function scanCode(codes: { name: string; text: string }[]): Promise<string | undefined> {
  const typed = el('input', { placeholder: '其他内容', ariaLabel: '其他内容' });
  return choose<string>('扫一扫', chosen => [
    ...codes.map(({ name, text }) => el('button', { onclick: () => chosen(text) }, `${name} ${text}`)),
    typed,
    el('button', { className: 'main', onclick: () => chosen(typed.value || undefined) }, '扫描'),
    el('button', { onclick: () => chosen() }, '取消'),
  ]);
}

/** The carrier's sheet, on which the owner of the number agrees to sign on. */
export function confirmNumber(number: string): Promise<boolean | undefined> {
  return choose<boolean>('本机号码登录', chosen => [
    el('p', {}, number.replace(/^(\d{3})\d{4}/, '$1****')),
    el('button', { className: 'main', autofocus: true, onclick: () => chosen(true) }, '一键登录'),
    el('button', { onclick: () => chosen(false) }, '其他方式登录'),
  ], 'sheet');
}

/** Another app, which the user leaves again. */
export function showApp(name: string, text: string, leave = '返回'): void {
  const close = openLayer(name, style, [
    el('main', {}, el('h1', {}, name), el('p', {}, text), el('button', { className: 'end', onclick: () => close() }, leave)),
  ]);
}

/** The screen with which the app starts, for a moment. */
export function showSplash(): void {
  const picture = el('img', { src: 'assets/sales-icon/splash.png', alt: '' });
  picture.style.cssText = 'width: 100%; height: 100%; object-fit: cover; background: #1c2a3a';
  setTimeout(openLayer('启动画面', '', [picture]), 3000);
}

/** A closed app: it can only be started again. */
export function showClosed(): void {
  openLayer('桌面', style, [
    el('main', {}, el('h1', {}, '应用已关闭'), el('button', { className: 'main', onclick: () => location.reload() }, '重新打开')),
  ], showClosed);
}

/** A notification; it leaves by itself, or with a tap, which opens it. */
export function showBanner(title: string, text: string, { open = () => {}, seconds = 15 } = {}): void {
  const host = el('div');
  host.style.cssText = 'position: fixed; z-index: 59999; font: 16px/1.4 system-ui, sans-serif';
  const banner = el('button', {
    onclick() {
      host.remove();
      open();
    },
  }, el('b', {}, title), text);
  host.attachShadow({ mode: 'open' }).append(el('style', { textContent: bannerStyle }), banner);
  (document.querySelector('ion-app') ?? document.body).append(host); // below the app's own messages
  setTimeout(() => host.remove(), seconds * 1000);
}

/** The camera's picture, behind the app unless told otherwise: there it shows where a page is transparent. Papers lie whole on a desk. */
export function startPreview({ camera, x, y, width, height, inFront }: PreviewOptions, scene: Sample | ''): HTMLImageElement {
  const front = camera === 'front';
  const asked = document.querySelector('page-shot-fapiao') ? 'invoice' : 'id-card';
  const preview = el('img', { src: addressOf(front ? 'face' : scene || asked), alt: '' });
  preview.style.cssText = `position: fixed; z-index: ${inFront ? 1000 : -1}; left: ${x}px; top: ${y}px; width: ${width}px; height: ${height}px;
    object-fit: ${front ? 'cover' : 'contain'}; object-position: 50% 33%; background: #bb946d`;
  document.body.prepend(preview);
  return preview;
}

/** The in-app browser. A page of another site is only shown: nothing can be run in it, and it can't reach the app. */
export function openPage(url: string): OutsidePage {
  const loads: (() => void)[] = [];
  const messages: ((message: unknown) => void)[] = [];
  const exits: (() => void)[] = [];
  const page = el('iframe', { src: url, title: '网页' });
  const inside = () => (page.contentDocument ? (page.contentWindow as Window & { eval(script: string): void }) : undefined);
  page.onload = () => {
    const postMessage = (message: unknown) => messages.forEach(received => received(message));
    Object.assign(inside() ?? {}, { phone: { postMessage } });
    loads.forEach(loaded => loaded());
  };
  const close = openLayer('网页', pageStyle, [
    el('section', {}, el('header', {}, el('button', { onclick: () => close() }, '关闭'), el('span', {}, url)), page),
  ], () => exits.forEach(closed => closed()));
  return {
    onLoad: loaded => void loads.push(loaded),
    onMessage: received => void messages.push(received),
    onExit: closed => void exits.push(closed),
    run: script => inside()?.eval(script),
    close: async () => close(),
  };
}
