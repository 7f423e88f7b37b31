import { phone } from '#platform/phone';
import { storedRYToken } from '../session/sessionStore';

/** The one connection to the messaging service. Private chats go through it: nothing of them is logged. */
export const imClient = () => phone.messaging;
export const emojiList = () => phone.messaging.emojis;

/** Connects with the user's messaging token; false when that fails. An open connection is another user's and goes first. */
export async function connectIm(token: string): Promise<boolean> {
  await disconnectIm();
  return succeeds(phone.messaging.connect(token));
}

export async function disconnectIm(): Promise<void> {
  await succeeds(phone.messaging.disconnect());
}

/** Connects again after a failure with this status; 30001 needs a fresh connection. */
export function reconnectIm(status: number): Promise<boolean> {
  return status === 30001 ? connectIm(storedRYToken() ?? '') : succeeds(phone.messaging.reconnect());
}

function succeeds(step: Promise<unknown>): Promise<boolean> {
  return step.then(() => true, () => false);
}
