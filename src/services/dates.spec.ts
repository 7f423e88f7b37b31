/*
 * Checks the date helpers against tables of inputs and expected texts. Cases that depend on the
 * current day freeze the clock with `on`, and real time returns after each test. Inputs are
 * absolute or built from local dates to suit each helper, so the tables aren't tied to one time
 * zone.
 */
import {
  currentIssueNumber, formatDateByPattern, localTime, sameDayLastMonth, sameDayNextMonth, secondTuesdayOfMonth, serverTimeToLocal,
} from './dates';

/**
 * With a time but no offset the text is read as local; a bare date would be read as UTC and could
 * fall on the day before.
 */
const on = (date: string) => vi.useFakeTimers({ now: new Date(`${date}T09:00`) });
afterEach(() => vi.useRealTimers());

// Only the first run of a letter is replaced, so the second `H` stays. `D` is no pattern letter.
it.each([
  ['YYYY-mm-dd HH:MM:SS', '2024-05-01 09:07:03'],
  ['YYYY/m/d', '2024/5/1'],
  ['YYYY-MM-DD', '2024-07-DD'],
  ['H:H', '9:H'],
  ['mmm', '05'],
])('writes a date into %s', (pattern, text) => {
  expect(formatDateByPattern(new Date(2024, 4, 1, 9, 7, 3), pattern)).toBe(text);
});

it.each([
  ['2024-05-01T02:03:04.000+0000', '2024-05-01 10:03:04'],
  ['2024-05-01T10:03:04.000+08:00', '2024-05-01 10:03:04'],
  ['2024-12-31T20:00:00', '2025-01-01 04:00:00'],
  ['2024-05-01', '2024-05-01 08:00:00'],
  ['2024-05-01 10:03:04', '2024-05-01 10:03:04'],
  [Date.UTC(2024, 4, 1, 2, 3, 4), '2024-05-01 10:03:04'],
  [String(Date.UTC(2024, 4, 1, 2, 3, 4) / 1000), '2024-05-01 10:03:04'],
  ['暂无', '暂无'],
  [undefined, ''],
  [0, ''],
])('shows the server time %s as %s', (served, shown) => {
  expect(serverTimeToLocal(served)).toBe(shown);
});

// The shift is 86,399 seconds: midnight stays on 1 May at 23:59:59, one second past it reaches 2
// May.
it.each([
  [new Date(2024, 4, 1).getTime(), '2024-05-01'],
  [new Date(2024, 4, 1, 0, 0, 1).getTime(), '2024-05-02'],
  [String(new Date(2024, 4, 1).getTime()), '2024-05-01'],
  ['2024-05-01 00:00:00', '2024-05-01'],
  ['暂无', ''],
  [null, ''],
])('shows the day a moment short of a day after %s as "%s"', (served, shown) => {
  expect(localTime(served, 'YYYY-mm-dd', 86_399_000)).toBe(shown);
});

it.each([
  ['2025-01-15', '2024-12-15', '2025-02-15'],
  ['2024-12-15', '2024-11-15', '2025-01-15'],
  ['2024-03-31', '2024-02-29', '2024-04-30'],
  ['2025-01-30', '2024-12-30', '2025-02-28'],
])('on %s the same day is %s a month ago and %s in a month', (today, before, after) => {
  on(today);
  expect([sameDayLastMonth(), sameDayNextMonth()]).toEqual([before, after]);
});

// September 2024 gives 12 * 3 + 8 - 3 = 41. October 2024 begins on a Tuesday, so its second one is
// the 8th.
it.each([
  ['2024-09-30', '2024-09-10', 41],
  ['2024-10-01', '2024-10-08', 42],
  ['2024-07-31', '2024-07-09', 39],
  ['2024-11-05', '2024-11-12', 43],
  ['2021-05-31', '2021-05-11', 1],
])('in the month of %s the feedback day is %s, number %i', (today, day, issue) => {
  on(today);
  expect([secondTuesdayOfMonth(), currentIssueNumber()]).toEqual([day, issue]);
});
