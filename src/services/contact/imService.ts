import { type MessagingClient, phone } from '#platform/phone';
import { forThisUser, storedRYToken } from '../session/sessionStore';

/** The one connection to the messaging service. Private chats go through it: nothing of them is logged. */
export const imClient = () => phone.messaging;
export const emojiList = () => phone.messaging.emojis;

/** The messaging token of the user whose chats may come in. */
let present = '';

/** Nobody waits longer for a client that hangs. */
const PATIENCE = 2000;

/** Connects with the user's messaging token; false when that fails. An open connection is another user's and goes first. */
export async function connectIm(token: string): Promise<boolean> {
  present = token;
  await closed();
  return present === token && stays(phone.messaging.connect(token));
}

export async function disconnectIm(): Promise<void> {
  present = '';
  await closed();
}

/** Connects again after a failure with this status; 30001 needs a fresh connection. */
export function reconnectIm(status: number): Promise<boolean> {
  return status === 30001 ? connectIm(storedRYToken() ?? '') : stays(phone.messaging.reconnect());
}

/** The fresh connection that is being made: whoever misses the service meanwhile waits for the same one. */
let renewal: { token: string | null; open: Promise<boolean> } | undefined;

/** Asks the messaging service; where the app isn't connected, as after a new start, it connects first and asks once more. */
export async function askIm<T>(ask: (client: MessagingClient) => Promise<T>): Promise<T> {
  try {
    return await forThisUser(ask(imClient()));
  } catch (failure) {
    const { code } = Object(failure) as { code?: number };
    if (code !== 30001) {
      void reconnectIm(Number(code));
      throw failure;
    }
    if (!(await forThisUser(renewed()))) {
      throw failure;
    }
    return forThisUser(ask(imClient()));
  }
}

function renewed(): Promise<boolean> {
  const token = storedRYToken();
  if (renewal?.token !== token) {
    const mine = { token, open: reconnectIm(30001).finally(() => (renewal = renewal === mine ? undefined : renewal)) };
    renewal = mine;
  }
  return renewal!.open;
}

/** A connection that hung while the user changed may come about after the next user's, whose place it then takes. */
async function stays(connection: Promise<unknown>): Promise<boolean> {
  const user = present;
  const open = await succeeds(connection);
  if (open && user !== present) {
    void (present ? connectIm(present) : disconnectIm());
    return false;
  }
  return open;
}

function closed(): Promise<unknown> {
  return Promise.race([succeeds(phone.messaging.disconnect()), new Promise(resolve => setTimeout(resolve, PATIENCE))]);
}

function succeeds(step: Promise<unknown>): Promise<boolean> {
  return step.then(() => true, () => false);
}
