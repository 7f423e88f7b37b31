import type { ChatMessageData } from '#platform/phone';
import { chatEntries, type ChatEntry, historyEntries } from './chatRows';

const at = (day: number, hour: number, minute = 0) => new Date(2026, 4, day, hour, minute).getTime();
const message = (sentTime: number, type = 'RC:TxtMsg'): ChatMessageData =>
  ({ id: String(sentTime), targetId: 'c', type, content: { content: 'text', imageUri: '/picture.jpg' }, sentTime, mine: false });

beforeEach(() => void vi.setSystemTime(at(12, 18)));
afterEach(() => void vi.useRealTimers());

it.each<[what: string, times: ChatMessageData[], labels: string[]]>([
  ['within the hour', [message(at(12, 9)), message(at(12, 9, 59)), message(at(12, 10, 59))], ['09:00', '', '10:59']],
  ['around midnight', [message(at(11, 23, 59)), message(at(12, 0, 0))], ['2026-05-11 23:59', '00:00']],
  ['after a kind that is not shown', [message(at(12, 9)), message(at(12, 11), 'RC:Other'), message(at(12, 11, 30))], ['09:00', '']],
  ['of which the first is not shown', [message(at(12, 9), 'RC:Other'), message(at(12, 9, 10)), message(at(12, 9, 20))], ['09:10', '']],
  ['from a clock that is ahead', [message(at(13, 9))], ['']],
])('tells the time of messages %s', (_what, messages, labels) => {
  expect(chatEntries(historyEntries(messages), []).map(({ time }) => time)).toEqual(labels);
});

it('keeps what was sent below the history, each message once and each minute told once', () => {
  const sent = (id: string | undefined, time: string): ChatEntry => ({ id, type: 'RC:TxtMsg', message: `sent ${time}`, time, mine: true });
  const history = historyEntries([message(at(12, 17)), { ...message(at(12, 17, 58)), id: 'x', mine: true }]);
  const rows = chatEntries(history, [sent('x', '17:58'), sent(undefined, '18:00'), sent('y', '18:00'), sent('z', '18:01')]);
  expect(rows.map(({ message, time }) => [message, time])).toEqual([
    ['text', '17:00'], ['text', ''], ['sent 18:00', '18:00'], ['sent 18:00', ''], ['sent 18:01', '18:01'],
  ]);
});
