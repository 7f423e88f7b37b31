import type { ChatMessageData } from '#platform/phone';
import { formatDateByPattern, todayString } from '#services/dates';

export interface ChatEntry {
  /** Missing until the service has accepted the message. */
  id?: string;
  type: string;
  /** The text, or the address of the picture. */
  message: string;
  /** The time of day, before today with the date. Empty if the message follows soon after another one. */
  time: string;
  mine: boolean;
  /** Sending it has failed. */
  failed?: boolean;
}

const HOUR = 3_600_000;

const isShown = ({ type }: { type: string }) => type === 'RC:TxtMsg' || type === 'RC:ImgMsg';

/** The messages of a chat, oldest first. Only texts and pictures are shown, but from the first of them on the times consider all kinds. */
export function historyEntries(list: ChatMessageData[]): ChatEntry[] {
  const first = list.findIndex(isShown);
  return list
    .map(({ id, type, content, mine }, place): ChatEntry => ({
      id, type, mine, message: (type === 'RC:ImgMsg' ? content?.imageUri : content?.content) ?? '',
      time: timeLabel(list[place], place > first ? list[place - 1] : undefined),
    }))
    .filter(isShown);
}

/** Empty if the message before was written less than an hour ago. */
function timeLabel({ sentTime }: ChatMessageData, before?: ChatMessageData): string {
  const dayOf = (time: number) => formatDateByPattern(new Date(time), 'YYYY-mm-dd');
  const day = dayOf(sentTime);
  if (day > todayString() || (before && dayOf(before.sentTime) === day && sentTime - HOUR < before.sentTime)) {
    return '';
  }
  return formatDateByPattern(new Date(sentTime), day === todayString() ? 'HH:MM' : 'YYYY-mm-dd HH:MM');
}

/** Adds the messages sent from this page to the history, except those that it already has. */
export function chatEntries(history: ChatEntry[], sent: ChatEntry[]): ChatEntry[] {
  const rows = [...history, ...sent.filter(({ id }) => !id || !history.some(entry => entry.id === id))];
  return rows.map((row, place) => (place && !isLater(row.time, rows[place - 1].time) ? { ...row, time: '' } : row));
}

/** A time without a date is today's, so it is later than any with one. */
const isLater = (time: string, before: string) =>
  !!time && (!before || (time.length === before.length ? time > before : time.length < before.length));
