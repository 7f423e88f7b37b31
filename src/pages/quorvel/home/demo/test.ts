import { onPhone } from '#platform/phone';

export interface Test {
  id: number;
  name: string;
  run(): unknown;
}

/** Registers what ends something that a test has started, once the page is left. */
export type AtLeave = (end: () => void) => void;

/** Asks for what only the phone's native shell offers; the refusal of a plain browser is told like any other failure. */
export async function native<T>(ask: () => T | Promise<T>): Promise<T> {
  if (!onPhone()) {
    throw new Error('浏览器中没有这项服务');
  }
  return ask();
}

export const dataUrlOf = (file: Blob) => new Promise<string>((resolve, reject) => {
  const reader = new FileReader();
  reader.onload = () => resolve(String(reader.result));
  reader.onerror = () => reject(reader.error);
  reader.readAsDataURL(file);
});

export async function fileAt(address: string): Promise<Blob> {
  const answer = await fetch(address);
  if (!answer.ok) {
    throw new Error(`${address}: ${answer.status}`);
  }
  return answer.blob();
}
