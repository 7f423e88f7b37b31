import { Signal, signal } from '@angular/core';
import { getTtbUserInfo } from '#api/messages';
import { type ChatMessageData, NOT_BUILT_IN } from '#platform/phone';
import { askIm } from '#services/contact/imService';
import { toast } from '#services/dialogs/toast';

export interface ConversationEntry {
  targetId: string;
  name: string;
  avatar: string;
  /** The latest message and its time. */
  message: string;
  time: number;
}

export interface Conversations {
  /** One for each partner, the newest first. */
  readonly rows: Signal<ConversationEntry[]>;
  load(): Promise<void>;
  /** Loads them unless the whole list has been loaded with its profiles. New messages keep it up to date. */
  complete(): Promise<void>;
  receive(message: ChatMessageData): Promise<void>;
}

const latestOf = (message?: ChatMessageData) => ({
  message: (message?.type === 'RC:ImgMsg' ? '[图片]' : message?.content?.content) ?? '',
  time: message?.sentTime ?? 0,
});

/** If the app was built without the messaging service, says so: an empty list would look as if nobody had written. */
function tellMissing(failure: unknown): [] | undefined {
  if (Object(failure).code !== NOT_BUILT_IN) {
    return undefined;
  }
  toast.warn(failure);
  return [];
}

/** The user's private chats. Names and pictures of the partners come from their profiles. */
export function conversations(): Conversations {
  const rows = signal<ConversationEntry[]>([]);
  let isComplete = false;

  /** Profiles come in any order, so an older message must not replace a newer one. */
  function put(entry: ConversationEntry): void {
    rows.update(held => {
      const former = held.find(({ targetId }) => targetId === entry.targetId);
      const { message, time } = former && former.time > entry.time ? former : entry;
      return [{ ...entry, message, time }, ...held.filter(row => row !== former)].sort((a, b) => b.time - a.time);
    });
  }

  /** A refused profile changes nothing. If there is no answer, the row keeps the name that is known, or has none. */
  async function add(targetId: string, latest?: ChatMessageData): Promise<void> {
    const profile = await getTtbUserInfo(targetId).catch(() => undefined);
    isComplete &&= !!profile;
    if (!profile || profile.code === 200) {
      const { nickname, photo } = profile?.data ?? {};
      const known = profile ? undefined : rows().find(row => row.targetId === targetId);
      put({ targetId, name: nickname ?? '', avatar: photo || 'assets/sales-icon/avatar.png', ...known, ...latestOf(latest) });
    }
  }

  async function load(): Promise<void> {
    const before = rows();
    const list = await askIm(client => client.conversations(30)).catch(tellMissing);
    if (list) {
      isComplete = true;
      const isListed = (row: ConversationEntry) => list.some(({ targetId }) => targetId === row.targetId);
      rows.update(held => held.filter(row => isListed(row) || !before.includes(row))); // rows that have come meanwhile stay
      await Promise.all(list.map(({ targetId, latest }) => add(targetId, latest)));
    }
  }

  return {
    rows: rows.asReadonly(),
    load,
    async complete() {
      if (!isComplete) {
        await load();
      }
    },
    async receive(message) {
      const held = rows().find(({ targetId }) => targetId === message.targetId);
      if (held) {
        put({ ...held, ...latestOf(message) });
      } else {
        await add(message.targetId, message);
      }
    },
  };
}
