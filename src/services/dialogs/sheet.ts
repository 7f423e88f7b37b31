import { actionSheetController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-action-sheet.js';

/** Asks for one of a few entries, in a sheet at the bottom of the screen; nothing when the user closes it. */
export async function askSheet<T extends string>(entries: readonly T[], { title, no }: { title?: string; no?: string } = {}): Promise<T | undefined> {
  defineCustomElement();
  const sheet = await actionSheetController.create({
    header: title,
    buttons: [...entries.map(text => ({ text, data: text })), ...(no ? [{ text: no, role: 'cancel' }] : [])],
  });
  await sheet.present();
  return (await sheet.onDidDismiss<T>()).data;
}
