import { el, openLayer } from './layers';
import type { Emoji, PictureOptions, UploadHead } from './phone';

/** What the web view itself does for every form of the phone. */

/** Replaces a call to a service that doesn't exist here. The promise stays pending. */
export const never = <T>() => new Promise<T>(() => {});

export function playSound(url: string): { release(): void } {
  const sound = new Audio(url);
  // A page may be forbidden to make a sound before the first tap.
  sound.play().catch(() => {});
  return { release: () => sound.pause() };
}

export function chooseFile(accept: string): Promise<File | undefined> {
  return new Promise(resolve => {
    const field = el('input', { type: 'file', accept });
    field.onchange = () => resolve(field.files?.[0]);
    field.oncancel = () => resolve(undefined);
    field.click();
  });
}

/** The file at an address. For sounds and films on an iPhone, whose web view serves them without a status, `ok` would be false. */
export async function fileAt(address: string): Promise<Blob> {
  const answer = await fetch(address);
  if (answer.status >= 400) {
    throw new Error(`${address}: ${answer.status}`);
  }
  return answer.blob();
}

/** Sends a file under the name in which its address ends. Returns the body of the answer. Fails after a minute without progress. */
export function uploadFile(content: Blob, uri: string, url: string, { type, headers }: UploadHead): Promise<string> {
  const form = new FormData();
  form.append('file', new File([content], uri.split('/').at(-1)!, { type }));
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest(); // `fetch` doesn't tell how it gets on
    let limit: ReturnType<typeof setTimeout>;
    request.upload.onloadstart = request.upload.onprogress = () => {
      clearTimeout(limit);
      limit = setTimeout(() => request.abort(), 60_000);
    };
    request.onloadend = () => {
      clearTimeout(limit);
      if (request.status >= 200 && request.status < 300) {
        resolve(request.responseText);
      } else {
        reject(new Error(`上传失败：${request.status}`));
      }
    };
    request.open('POST', url);
    Object.entries(headers).forEach(([name, value]) => request.setRequestHeader(name, value));
    request.send(form);
  });
}

export function base64Of(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve((reader.result as string).split(',')[1]);
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(content);
  });
}

export async function copy(text: string): Promise<void> {
  if (isSecureContext) {
    await navigator.clipboard.writeText(text);
    return;
  }
  const field = el('textarea', { value: text });
  document.body.append(field);
  field.select();
  const copied = document.execCommand('copy'); // without https browsers offer only this old way
  field.remove();
  if (!copied) {
    throw new Error('复制失败');
  }
}

/** Draws a picture scaled by a factor: 0.5 makes it half as wide and half as high. */
export function scaled(picture: HTMLImageElement, scale: number): HTMLCanvasElement {
  const [width, height] = [picture.naturalWidth, picture.naturalHeight].map(side => Math.max(1, side * scale));
  const drawing = el('canvas', { width, height });
  drawing.getContext('2d')!.drawImage(picture, 0, 0, width, height);
  return drawing;
}

/** A picture as the base64 text of a JPEG, made smaller to the given width. */
export async function jpegOf(address: string, { width = 1000, quality = 100 }: PictureOptions = {}): Promise<string> {
  const picture = new Image();
  picture.src = address;
  document.body.inert = true; // a large picture takes a while, in which a form could be saved without it
  await picture.decode().finally(() => (document.body.inert = false));
  return scaled(picture, Math.min(1, width / picture.naturalWidth)).toDataURL('image/jpeg', quality / 100).split(',')[1];
}

const viewerStyle = `
  div { display: flex; height: 100%; background: #000; overflow-x: auto; scroll-snap-type: x mandatory; }
  figure { flex: none; width: 100%; height: 100%; margin: 0; overflow: auto; display: flex; scroll-snap-align: center; }
  img { max-width: 100%; max-height: 100%; margin: auto; background: #fff; }
  img.large { max-width: none; max-height: none; width: 250%; }
  h1 { position: absolute; inset: calc(12px + var(--ion-safe-area-top, 0px)) 64px auto; margin: 0; color: #fff; font: 16px/44px sans-serif; text-align: center; }
  button { position: absolute; top: calc(12px + var(--ion-safe-area-top, 0px)); right: 12px; width: 44px; height: 44px; border: 0; border-radius: 22px;
    background: #444c; color: #fff; font-size: 24px; }
  button.share { top: auto; bottom: calc(12px + var(--ion-safe-area-bottom, 0px)); width: auto; padding: 0 16px; font-size: 16px; }
`;

/** Shows pictures on the whole screen, one beside the other; a double tap enlarges one. With `share` a button shares the one in sight. */
export function viewPictures(addresses: string[], first = 0, title = '', share?: (address: string) => void): void {
  const figures = addresses.map(src =>
    el('figure', {}, el('img', { src, alt: '', ondblclick: event => (event.target as Element).classList.toggle('large') })));
  const row = el('div', {}, ...figures);
  const close = openLayer('查看图片', viewerStyle, [
    row,
    ...(title ? [el('h1', {}, title)] : []),
    ...(share ? [el('button', { className: 'share', textContent: '分享', onclick: () => share(addresses[Math.round(row.scrollLeft / row.clientWidth)]) })] : []),
    el('button', { textContent: '×', ariaLabel: '关闭', autofocus: true, onclick: () => close() }),
  ]);
  figures[first]?.scrollIntoView();
}

export const emojis: Emoji[] = [
  ['微笑', '🙂'], ['大笑', '😄'], ['笑哭', '😂'], ['眨眼', '😉'], ['害羞', '😊'], ['喜欢', '😍'], ['亲亲', '😘'], ['调皮', '😜'],
  ['得意', '😎'], ['思考', '🤔'], ['惊讶', '😮'], ['尴尬', '😅'], ['难过', '😔'], ['流泪', '😢'], ['大哭', '😭'], ['生气', '😠'],
  ['困', '😴'], ['抱抱', '🤗'], ['强', '👍'], ['弱', '👎'], ['好的', '👌'], ['握手', '🤝'], ['鼓掌', '👏'], ['拜托', '🙏'],
  ['胜利', '✌️'], ['加油', '💪'], ['爱心', '❤️'], ['心碎', '💔'], ['玫瑰', '🌹'], ['礼物', '🎁'], ['庆祝', '🎉'], ['汽车', '🚗'],
].map(([name, text]) => ({ symbol: `[${name}]`, text }));
