import { alertController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-alert.js';

export interface Question {
  title?: string;
  no?: string;
  yes?: string;
  /** Whether a tap beside the box closes it. */
  closable?: boolean;
}

/** What is being asked: a second tap on what asks doesn't ask twice. */
const asked = new Set<string>();

/** Asks for a confirmation. A tap beside the box, or the back button, means no. */
export async function ask(message: string, { title = '提示', no = '取消', yes = '确定', closable = true }: Question = {}): Promise<boolean> {
  if (asked.has(message)) {
    return false;
  }
  asked.add(message);
  const box = await present({
    header: title,
    message,
    buttons: [{ text: no, role: 'cancel' }, { text: yes, role: 'confirm' }],
    backdropDismiss: closable,
  });
  const { role } = await box.onDidDismiss();
  asked.delete(message);
  return role === 'confirm';
}

/** Tells the user something that they must confirm; settles once the box is closed. */
export async function tell(message: string, { title = '提示', yes = '确定', closable = true }: Omit<Question, 'no'> = {}): Promise<boolean> {
  const box = await present({ header: title, message, buttons: [{ text: yes, role: 'confirm' }], backdropDismiss: closable });
  return (await box.onDidDismiss()).role === 'confirm';
}

async function present(options: Parameters<typeof alertController.create>[0]): Promise<HTMLIonAlertElement> {
  defineCustomElement();
  const box = await alertController.create(options);
  await box.present();
  return box;
}
