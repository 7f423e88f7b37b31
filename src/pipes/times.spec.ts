import { ChatTimePipe, EpochMinutePipe, RelativeTimePipe, ServerTimePipe } from './times';

// a Wednesday
const now = new Date(2021, 0, 6, 9, 30);
const hoursAgo = (hours: number) => now.getTime() - hours * 3_600_000;

beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

it('shows server times and epoch values', () => {
  const show = (value: string | number) => new ServerTimePipe().transform(value);
  expect(show('2021-01-05 15:04:05')).toBe('2021-01-05 15:04:05');
  expect(show('2021-01-05T23:30:00')).toBe('2021-01-06 07:30:00');
  expect([now.getTime(), now.getTime() / 1000].map(show)).toEqual(['2021-01-06 09:30', '2021-01-06 09:30']);
});

it.each([
  [-1, '10:30'], [11, '22:30'], [24 * 5, '1月01日 09:30'], [24 * 7, '2020-12-30 09:30'],
])('shows a time %i hours ago as %s', (hours, text) => {
  expect(new RelativeTimePipe().transform(hoursAgo(hours))).toBe(text);
  expect(new RelativeTimePipe().transform(hoursAgo(hours) / 1000)).toBe(text);
});

it('shows epoch milliseconds to the minute', () => {
  expect(['2021-01-05 15:04', String(now.getTime())].map(value => new EpochMinutePipe().transform(value))).toEqual([
    '2021-01-05 15:04', '2021-01-06 09:30',
  ]);
});

it.each([
  ['serverTimePipe', new ServerTimePipe()], ['relativeTimePipe', new RelativeTimePipe()],
  ['epochMinutePipe', new EpochMinutePipe()], ['chatTimePipe', new ChatTimePipe()],
])('%s reads every form of a time, and shows what is none as it is', (_name, pipe) => {
  const time = Date.UTC(2020, 0, 6, 9, 30);
  const shown = pipe.transform(time);
  expect(shown).toMatch(/^2020.01.06/);
  expect([String(time), time / 1000, String(time / 1000)].map(value => pipe.transform(value))).toEqual([shown, shown, shown]);
  ['2020-01-06 09:30:00', '2020-01-06T09:30:00.000+0000'].forEach(text => expect(pipe.transform(text)).toMatch(/^2020.01.06/));
  expect([null, undefined, '', '暂无'].map(value => pipe.transform(value))).toEqual(['', '', '', '暂无']);
});

it.each([
  ['today', new Date(2021, 0, 6, 0, 5), '00:05'],
  ['Monday', new Date(2021, 0, 4), '星期一'],
  ['the Sunday to come', new Date(2021, 0, 10, 23), '星期日'],
  ['the Sunday before', new Date(2021, 0, 3, 23), '2021/01/03'],
  ['the same week a year ago', new Date(2020, 0, 6), '2020/01/06'],
])('shows %s in the chat list', (_day, date, text) => {
  const time = date.getTime();
  const given = [time, String(time), String(time / 1000), date.toISOString()];
  expect(given.map(value => new ChatTimePipe().transform(value))).toEqual(given.map(() => text));
});
