import { alertController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-alert.js';
import { el } from '#platform/layers';
import { toast } from './toast';

export interface Question {
  title?: string;
  no?: string;
  yes?: string;
  /** Whether a tap beside the box closes it. */
  closable?: boolean;
  /** The message is somebody's name: it shows larger, beside a portrait. */
  person?: boolean;
}

/** The questions on the screen, so that a second tap doesn't ask the same one again. */
const asked = new Set<string>();

/** Asks for a confirmation. A tap beside the box, or the back button, means no. `yesFirst` swaps the buttons. */
export async function ask(
  message: string, { title = '提示', no = '取消', yes = '确定', yesFirst, closable = true, person }: Question & { yesFirst?: boolean } = {},
): Promise<boolean> {
  if (asked.has(message)) {
    return false;
  }
  asked.add(message);
  const buttons = [{ text: no, role: 'cancel' }, { text: yes, role: 'confirm' }];
  const box = await present({
    header: title,
    message,
    buttons: yesFirst ? buttons.reverse() : buttons,
    backdropDismiss: closable,
  }, person);
  const { role } = await box.onDidDismiss();
  asked.delete(message);
  return role === 'confirm';
}

/**
 * Shows a message and waits until the user closes it. Returns false if that happened by the back button. Without `closable` it
 * stays above whatever page comes.
 */
export async function tell(
  message: string, { title = '提示', yes = '确定', closable = true, person }: Omit<Question, 'no'> = {},
): Promise<boolean> {
  const box = await present({
    header: title,
    message,
    buttons: [{ text: yes, role: 'confirm' }],
    backdropDismiss: closable,
    cssClass: closable ? '' : 'lasting',
  }, person);
  return !!(await box.onDidDismiss()).role;
}

/** Asks a question with two buttons. Returns `undefined` when the box closes without either, be it because a notification was opened. */
export async function choose(
  message: string, { title = '提示', no = '否', yes = '是', closable = true }: Omit<Question, 'person'> = {},
): Promise<boolean | undefined> {
  const box = await present({
    header: title,
    message,
    buttons: [{ text: no, role: 'no' }, { text: yes, role: 'yes' }],
    backdropDismiss: closable,
  });
  const { role } = await box.onDidDismiss();
  return role === 'yes' || (role === 'no' ? false : undefined);
}

export interface Entry extends Omit<Question, 'person'> {
  placeholder?: string;
  type?: 'text' | 'number';
  /** The text to begin with. */
  value?: string;
  /** Makes the text required: this warning shows if it is empty, and the box stays open. */
  missing?: string;
}

/** Asks for a text and returns it as typed, or `undefined` when the user closes the box. */
export async function askText(message: string, entry: Entry = {}): Promise<string | undefined> {
  const { title = '提示', no = '取消', yes = '确定', closable = true, placeholder = '', type = 'text', value, missing } = entry;
  const box = await present({
    header: title,
    message,
    inputs: [{ name: 'text', type, placeholder, value, attributes: { 'aria-label': message || title } }],
    buttons: [
      { text: no, role: 'cancel' },
      {
        text: yes,
        role: 'confirm',
        handler({ text }: { text?: string }) {
          if (missing && !text) {
            toast.warn(missing);
            return false;
          }
          return true;
        },
      },
    ],
    backdropDismiss: closable,
  });
  const { role, data } = await box.onDidDismiss<{ values?: { text?: string } }>();
  return role === 'confirm' ? (data?.values?.text ?? '') : undefined;
}

/** Shows a text, line by line, until the user taps beside it. */
export async function show(message: string): Promise<void> {
  await present({ message });
}

async function present(options: Parameters<typeof alertController.create>[0], person = false): Promise<HTMLIonAlertElement> {
  defineCustomElement();
  const box = await alertController.create(options);
  if (person) {
    addPortrait(box.querySelector<HTMLElement>('.alert-message'));
  }
  await box.present();
  return box;
}

function addPortrait(name: HTMLElement | null): void {
  const portrait = el('img', { src: 'assets/sales-icon/avatar.png', alt: '' });
  portrait.style.cssText = 'width: 3.2rem; border-radius: 50%; margin-right: var(--gap); vertical-align: middle';
  name?.prepend(portrait);
  name?.style.setProperty('font-size', 'var(--size-title)');
}
