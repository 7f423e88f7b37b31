import type { ChatMessageData } from '#platform/phone';
import { formatDateByPattern, todayString } from '#services/dates';

export interface ChatEntry {
  /** Missing until the service has taken the message over. */
  id?: string;
  type: string;
  /** The text, or the address of the picture. */
  message: string;
  /** When it was written, where that is worth telling: the time of day for today, else with the date. */
  time: string;
  mine: boolean;
}

const HOUR = 3_600_000;

/** The messages of a chat, oldest first; kinds other than texts and pictures aren't shown, but count in time. */
export function historyEntries(list: ChatMessageData[]): ChatEntry[] {
  return list
    .map(({ id, type, content, mine }, place): ChatEntry => ({
      id, type, mine, message: (type === 'RC:ImgMsg' ? content?.imageUri : content?.content) ?? '', time: timeLabel(list[place], list[place - 1]),
    }))
    .filter(({ type }) => type === 'RC:TxtMsg' || type === 'RC:ImgMsg');
}

/** Empty for what followed within the hour. */
function timeLabel({ sentTime }: ChatMessageData, before?: ChatMessageData): string {
  const dayOf = (time: number) => formatDateByPattern(new Date(time), 'YYYY-mm-dd');
  const day = dayOf(sentTime);
  if (day > todayString() || (before && dayOf(before.sentTime) === day && sentTime - HOUR < before.sentTime)) {
    return '';
  }
  return formatDateByPattern(new Date(sentTime), day === todayString() ? 'HH:MM' : 'YYYY-mm-dd HH:MM');
}

/** What was sent from here stands below the history, save what the history already has. */
export function chatEntries(history: ChatEntry[], sent: ChatEntry[]): ChatEntry[] {
  const rows = [...history, ...sent.filter(({ id }) => !id || !history.some(entry => entry.id === id))];
  return rows.map((row, place) => (place && !isLater(row.time, rows[place - 1].time) ? { ...row, time: '' } : row));
}

/** A bare time of day is today's, and later than any that has a date. */
const isLater = (time: string, before: string) =>
  !!time && (!before || (time.length === before.length ? time > before : time.length < before.length));
