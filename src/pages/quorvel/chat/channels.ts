import { computed, Signal } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { getUnifyFeedbackContentList, resetFeedbackUnRead, searchMessageData, setMessagesRead } from '#api/messages';
import { getUnReadFeedbackCount, getUnReadMessageCount } from '#api/workbench';
import { type Figure, figure } from '#data/figure';
import { ChatTimePipe } from '#pipes/times';
import { MessageType } from '#services/codes';
import { localTime } from '#services/dates';
import type { PageStack, PlainPage } from '#services/navigation/pageStack';
import { BUYING, feedbackIn, USING } from './feedbackZones';

export interface Channel {
  title: string;
  icon: string;
  open(stack: PageStack): Promise<boolean>;
  unread: Figure<{ count: number }, []>;
  markRead(): void;
  /** Text and time of the latest message. */
  text: Signal<string | undefined>;
  time: Signal<string | undefined>;
  loadLatest(): Promise<unknown>;
}

const chatTime = new ChatTimePipe();

/** The kinds of messages that the back end has for the user. Each has its own count of unread ones. */
export const channels = (): Channel[] => [
  messages('系统消息', 'sysm-icon', MessageType.system, 'SystemMessagePage'),
  messages('业务通知', 'busm-icon', MessageType.business, 'BusinessNoticePage'),
  feedback(USING, 'usecar-club', MessageType.usingFeedback),
  feedback(BUYING, 'buycar-club', MessageType.buyingFeedback),
];

/** The user may come back before the server has marked the messages as read, so the next count waits for that. */
function unreadOf(count: () => Promise<ApiResponse<{ count: number }>>, mark: () => Promise<unknown>): Pick<Channel, 'unread' | 'markRead'> {
  let marked: Promise<unknown> | undefined;
  const unread = figure(async () => {
    await marked;
    return count();
  }, { counts: data => data });
  return {
    unread,
    markRead() {
      marked = mark().catch(() => {});
      unread.put({ count: 0 });
    },
  };
}

function messages(title: string, icon: string, type: string, page: PlainPage): Channel {
  const latest = figure(() => searchMessageData(type, 0, 1), { counts: rows => rows?.length, refusal: 'error' });
  return {
    title, icon, open: stack => stack.push(page),
    ...unreadOf(() => getUnReadMessageCount(type), () => setMessagesRead(type)),
    text: computed(() => latest()?.[0].messageDescription),
    time: computed(() => {
      const { createdAt } = latest()?.[0] ?? {};
      return createdAt ? chatTime.transform(createdAt) : undefined;
    }),
    loadLatest: latest.load,
  };
}

function feedback(title: string, icon: string, type: string): Channel {
  const latest = figure(
    () => getUnifyFeedbackContentList({ ...feedbackIn(title), pageNo: 1, pageSize: 1 }), { counts: data => data?.data?.list?.length },
  );
  return {
    title, icon, open: stack => stack.push('TongClubPage', { title }),
    ...unreadOf(() => getUnReadFeedbackCount(type), () => resetFeedbackUnRead(type)),
    text: computed(() => latest() && '您收到一个问题反馈通知'),
    time: computed(() => localTime(latest()?.data.list[0].createDate, 'YYYY/mm/dd')),
    loadLatest: latest.load,
  };
}
