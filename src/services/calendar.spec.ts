import {
  getFirstDayOfLastWeek, getFirstDayOfWeek, getLastDayOfWeek, getLastMonthFirstDay, getLastSevenDays, getLastYearCurrFinalDay,
  getMonthCompleteRate, getMonthDay, getWeekOfYear, getWeekOfYear2,
} from './calendar';
import { formatDateByPattern } from './dates';

const day = (text: string) => new Date(`${text}T10:30`);
const text = (date: Date) => formatDateByPattern(date, 'YYYY-mm-dd HH:MM');

it('finds the ends of months, whatever their length', () => {
  const date = day('2024-03-31');
  const { firstDay, lastDay } = getMonthDay(day('2024-02-10'));
  expect([firstDay, lastDay, getLastMonthFirstDay(date), getLastYearCurrFinalDay(day('2024-02-10')), date].map(text)).toEqual([
    '2024-02-01 10:30', '2024-02-29 10:30', '2024-02-01 10:30', '2023-02-28 10:30', '2024-03-31 10:30',
  ]);
});

it('counts Sunday as the last day of its week', () => {
  expect([getFirstDayOfLastWeek, getFirstDayOfWeek, getLastDayOfWeek].map(find => text(find(day('2024-03-03'))))).toEqual([
    '2024-02-19 10:30', '2024-02-26 10:30', '2024-03-03 10:30',
  ]);
});

it.each([
  [getWeekOfYear, '2023-01-01T00:00', 0], // a Sunday
  [getWeekOfYear, '2023-01-02T00:00', 1],
  [getWeekOfYear2, '2024-01-07T23:00', 1], // the year begins on a Monday
  [getWeekOfYear2, '2024-01-08T00:00', 2],
  [getWeekOfYear2, '2025-01-05T12:00', 1], // on a Wednesday
  [getWeekOfYear2, '2025-01-06T12:00', 2],
])('%o gives the week of %s as %i', (weekOf, date, week) => {
  expect(weekOf(new Date(date))).toBe(week);
});

it('follows the clock', () => {
  vi.useFakeTimers({ now: day('2024-06-15') });
  expect(getMonthCompleteRate()).toBe('50');
  expect(getLastSevenDays(day('2024-03-02')).map(({ date, index }) => `${date} ${index}`)).toEqual([
    '2024-03-02 0', '2024-03-01 -1', '2024-02-29 -2', '2024-02-28 -3', '2024-02-27 -4', '2024-02-26 -5', '2024-02-25 -6',
  ]);
  vi.useRealTimers();
});
