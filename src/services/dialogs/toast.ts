import { toastController, type ToastOptions } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-toast.js';

type Kind = 'success' | 'warn' | 'error' | '';

type Message = (message: unknown, duration?: number, dismissOnPageChange?: boolean) => void;

/**
 * Short messages at the top of the screen. Given a failure, they show its message. The back end
 * sometimes leaves its text out: each kind of message then has a default text.
 */
export const toast: Record<'default' | 'success' | 'warn' | 'error', Message> = {
  default: (...message) => show('', ...message),
  success: (...message) => show('success', ...message),
  warn: (...message) => show('warn', ...message),
  error: (...message) => show('error', ...message),
};

function show(kind: Kind, message: unknown, duration = 1500, dismissOnPageChange = false): void {
  void present({ message: textOf(message) || (kind === 'success' ? '操作成功' : '出错了'), duration, position: 'top', cssClass: ['toast-tips', kind] }, dismissOnPageChange);
}

/** A toast at the bottom with the text centred. */
export function bottomToast(message: string, duration: number): void {
  void present({ message, duration, position: 'bottom', cssClass: 'toast-centre' });
}

/** A toast in the middle of the screen, which closes with the page. A sticky one stays until the user closes it. */
export function middleToast(message: string, sticky = false): void {
  void present({ message, position: 'middle', ...(sticky ? { buttons: [{ text: '关闭', role: 'cancel' }] } : { duration: 3000 }) }, true);
}

/** The visible toasts by their text. If several requests fail together, the message shows only once. */
const shown = new Map<unknown, Promise<HTMLIonToastElement>>();

async function present(options: ToastOptions, dismissOnPageChange = false): Promise<void> {
  const same = shown.get(options.message);
  if (same && (await same).isConnected) {
    return;
  }
  defineCustomElement();
  const coming = toastController.create({ ...options, cssClass: [options.cssClass ?? ''].flat().filter(name => name) });
  shown.set(options.message, coming);
  const toast = await coming;
  void toast.onDidDismiss().then(() => shown.delete(options.message));
  if (dismissOnPageChange) {
    const close = () => void toast.dismiss();
    document.addEventListener('ionNavDidChange', close, { once: true, capture: true });
    void toast.onDidDismiss().then(() => document.removeEventListener('ionNavDidChange', close, true));
  }
  await toast.present();
}

function textOf(message: unknown): string {
  const { message: own, msg } = (message ?? {}) as { message?: string; msg?: string };
  return typeof message === 'string' ? message : (own ?? msg ?? '');
}
