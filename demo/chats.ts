import type { ChatMessageData, Conversation } from '#platform/phone';

export interface Partner {
  id: string;
  name: string;
  /** Empty if the partner has none. */
  photo: string;
}

/** The customers that write to the sales staff from the customers' own app. */
export const partners: Partner[] = ['陶沐', '季遥', '邱棠', '段晴', '孔序', '龚柏'].map((name, index) => ({
  id: `c-${901 + index}`,
  name,
  photo: index === 3 ? '' : `/pictures/face/${901 + index}.svg`,
}));

const openings = [
  ['您好，青岚新款什么时候能看车？', '周六全天都有现车，我帮您留一辆试驾车。', '好的，那我周六上午到。'],
  ['请问保养套餐可以延期吗？', '可以的，延期一年，我帮您登记。'],
  ['这是我的行驶证，麻烦看一下置换能补多少。', ''],
  ['合同我看过了，没有问题。'],
  ['车已经收到，谢谢😊', '不客气，用车有问题随时找我。'],
  ['能不能把报价再发我一次？'],
];
const replies = ['好的，谢谢！', '明白了，我再考虑一下。', '可以，那就这么定。', '我晚点回复您👌'];
const samplePicture = '/assets/demo/licence.jpg';

interface Chat {
  partner: Partner;
  messages: ChatMessageData[];
}

export type Chats = ReturnType<typeof createChats>;

/** The conversations of one user. `deliver` sends a partner's message to the user's phone. */
export function createChats(deliver: (message: ChatMessageData) => void) {
  let count = 0;
  const message = (partner: Partner, type: string, content: ChatMessageData['content'], mine: boolean, sentTime = Date.now()) =>
    ({ id: String(++count), targetId: partner.id, type, content, mine, sentTime });

  const chats = new Map(partners.map((partner, row): [string, Chat] => {
    const start = Date.now() - (row * 20 + 1) * 3600_000;
    const messages = openings[row].map((text, index) =>
      message(partner, text ? 'RC:TxtMsg' : 'RC:ImgMsg', { content: text, imageUri: text ? undefined : samplePicture },
        index % 2 === 1 && !!text, start + index * 60_000));
    return [partner.id, { partner, messages }];
  }));

  return {
    conversations: (limit: number): Conversation[] =>
      [...chats.values()]
        .map(({ partner, messages }) => ({ targetId: partner.id, latest: messages.at(-1) }))
        .sort((a, b) => (b.latest?.sentTime ?? 0) - (a.latest?.sentTime ?? 0))
        .slice(0, limit),

    /** The last messages before a time, oldest first. With 0 they end with the newest one. */
    history(partnerId: string, before: number, limit: number) {
      const all = (chats.get(partnerId)?.messages ?? []).filter(({ sentTime }) => !before || sentTime < before);
      return { list: all.slice(-limit), hasMore: all.length > limit };
    },

    /** Starts a conversation if there is none with that partner yet. */
    send(partnerId: string, type: string, content: ChatMessageData['content']): ChatMessageData {
      const chat = chats.get(partnerId) ?? { partner: { id: partnerId, name: '', photo: '' }, messages: [] };
      chats.set(partnerId, chat);
      const sent = message(chat.partner, type, content, true);
      chat.messages.push(sent);
      setTimeout(() => {
        const reply = message(chat.partner, 'RC:TxtMsg', { content: replies[chat.messages.length % replies.length] }, false);
        chat.messages.push(reply);
        deliver(reply);
      }, 1500).unref();
      return sent;
    },
  };
}
