import { Signal, signal } from '@angular/core';
import { getTtbUserInfo } from '#api/messages';
import { type ChatMessageData, NOT_BUILT_IN } from '#platform/phone';
import { askIm } from '#services/contact/imService';
import { toast } from '#services/dialogs/toast';

export interface ConversationEntry {
  targetId: string;
  name: string;
  avatar: string;
  /** What was written last, and when. */
  message: string;
  time: number;
}

export interface Conversations {
  /** One for each partner, the newest first. */
  readonly rows: Signal<ConversationEntry[]>;
  load(): Promise<void>;
  receive(message: ChatMessageData): Promise<void>;
}

const latestOf = (message?: ChatMessageData) => ({
  message: (message?.type === 'RC:ImgMsg' ? '[图片]' : message?.content?.content) ?? '',
  time: message?.sentTime ?? 0,
});

/** Without the service no chat ever shows, which must not look as if nobody wrote. */
function tellMissing(failure: unknown): undefined {
  if (Object(failure).code === NOT_BUILT_IN) {
    toast.warn(failure);
  }
}

/** The user's private chats, whose partners are known only by their profiles. */
export function conversations(): Conversations {
  const rows = signal<ConversationEntry[]>([]);

  /** Answers come in any order: what was written last stays. */
  function put(entry: ConversationEntry): void {
    rows.update(held => {
      const former = held.find(({ targetId }) => targetId === entry.targetId);
      const { message, time } = former && former.time > entry.time ? former : entry;
      return [{ ...entry, message, time }, ...held.filter(row => row !== former)].sort((a, b) => b.time - a.time);
    });
  }

  /** A row whose profile can't be had stays as it is. */
  async function add(targetId: string, latest?: ChatMessageData): Promise<void> {
    const profile = await getTtbUserInfo(targetId).catch(() => undefined);
    if (profile?.code === 200) {
      const { nickname, photo } = profile?.data ?? {};
      put({ targetId, name: nickname ?? '', avatar: photo || 'assets/sales-icon/avatar.png', ...latestOf(latest) });
    }
  }

  return {
    rows: rows.asReadonly(),
    async load() {
      const before = rows();
      const list = await askIm(client => client.conversations(30)).catch(tellMissing);
      if (list) {
        const isListed = (row: ConversationEntry) => list.some(({ targetId }) => targetId === row.targetId);
        rows.update(held => held.filter(row => isListed(row) || !before.includes(row))); // others have come meanwhile
        await Promise.all(list.map(({ targetId, latest }) => add(targetId, latest)));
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
