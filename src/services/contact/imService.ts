import { type MessagingClient, phone } from '#platform/phone';
import { forThisUser, storedRYToken } from '../session/sessionStore';

/** The connection to the messaging service. It carries private chats, so nothing of it may be logged. */
export const imClient = () => phone.messaging;
export const emojiList = () => phone.messaging.emojis;

/** Messaging token of the present user; empty after a sign-out. */
let present = '';

/** How long to wait for a client that doesn't close, and for one that doesn't connect. */
const PATIENCE = 2000;
const LONG_PATIENCE = 15_000;

/** Connects with the user's messaging token; returns whether that worked. An open connection may be another user's: it is closed first. */
export async function connectIm(token: string): Promise<boolean> {
  present = token;
  await closed();
  return present === token && stays(phone.messaging.connect(token));
}

export async function disconnectIm(): Promise<void> {
  present = '';
  await closed();
}

/** Connects again after a failure with this status. 30001 needs a new connection. */
export function reconnectIm(status: number): Promise<boolean> {
  return status === 30001 ? connectIm(storedRYToken() ?? '') : stays(phone.messaging.reconnect());
}

/** The new connection that is being made. All requests that fail meanwhile wait for the same one. */
let renewal: { token: string | null; open: Promise<boolean> } | undefined;

/** Sends a request to the messaging service. If the app isn't connected, as after a restart, it connects and tries again. */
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

/** A slow connection of the last user may open after that of the present one and replace it: then it is corrected here. */
async function stays(connection: Promise<unknown>): Promise<boolean> {
  const user = present;
  const checked = succeeds(connection).then(open => {
    if (open && user !== present) {
      void (present ? connectIm(present) : disconnectIm());
    }
    return open && user === present;
  });
  return within(LONG_PATIENCE, checked);
}

const closed = () => within(PATIENCE, succeeds(phone.messaging.disconnect()));

/** A step that takes longer has failed, as far as those who wait for it are concerned. */
function within(milliseconds: number, step: Promise<boolean>): Promise<boolean> {
  return Promise.race([step, new Promise<boolean>(resolve => setTimeout(() => resolve(false), milliseconds))]);
}

function succeeds(step: Promise<unknown>): Promise<boolean> {
  return step.then(() => true, () => false);
}
