import { onPhone } from '#platform/phone';

export interface Test {
  id: number;
  name: string;
  run(): unknown;
}

/** Registers a function that ends what a test has started. It runs when the page is left. */
export type AtLeave = (end: () => void) => void;

/** Calls a service that only the native shell offers. A failure is shown, also the one that a plain browser causes. */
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
