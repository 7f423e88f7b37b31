import { signal } from '@angular/core';

/**
 * Writes a date into a pattern: `Y`, `m`, `d`, `H`, `M`, `S` (mind the case: `m` is the month, `M` the minutes).
 * One letter gives the bare number, several give two digits: 'YYYY-mm-dd HH:MM'.
 */
export function formatDateByPattern(date: Date, pattern: string): string {
  const parts = {
    Y: date.getFullYear(),
    m: date.getMonth() + 1,
    d: date.getDate(),
    H: date.getHours(),
    M: date.getMinutes(),
    S: date.getSeconds(),
  };
  return Object.entries(parts).reduce(
    (text, [letter, part]) => text.replace(new RegExp(`${letter}+`), run => String(part).padStart(Math.min(run.length, 2), '0')),
    pattern,
  );
}

/** A time from the server: epoch seconds or milliseconds, as a number or text, or a text like "2024-05-06T07:08:09". */
export type Time = number | string | null | undefined;

/** Returns epoch milliseconds, or `NaN` without a valid time. Texts are in UTC, unless they name an offset, or in local time if they have a blank. */
export function timeValue(time: Time): number {
  const text = String(time ?? '').trim();
  if (/^\d{10,13}$/.test(text)) {
    return Number(text) * (text.length === 10 ? 1000 : 1);
  }
  const date = /^\d{4}\D/.test(text) ? text.slice(0, 19).replace('T', ' ').replaceAll('-', '/') : '';
  const offset = /[+-]\d\d:?\d\d$/.exec(text.slice(19))?.[0].replace(':', '') ?? '';
  return Date.parse(text.includes(' ') ? date : `${date} GMT${offset}`);
}

/** Formats a time in the device's zone, `later` milliseconds after it. Returns an empty text without a valid time. */
export function localTime(time: Time, pattern: string, later = 0): string {
  const date = new Date(timeValue(time) + later);
  return Number.isNaN(date.getTime()) ? '' : formatDateByPattern(date, pattern);
}

/** 0 for Monday to 6 for Sunday. */
export const daysSinceMonday = (date: Date) => (date.getDay() + 6) % 7;

const dayText = (date: Date) => formatDateByPattern(date, 'YYYY-mm-dd');

/** Turns a time of the server into China's time, whatever zone the device is in. A text with a blank is in that time already. */
export function serverTimeToLocal(time: Time): string {
  const text = String(time || '');
  const value = timeValue(time);
  return text.includes(' ') || Number.isNaN(value) ? text : new Date(value + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ');
}

export const todayString = () => dayText(new Date());

/** The day, or today if it has passed. */
export const notPast = (day: string) => (day < todayString() ? todayString() : day);

/** The day on which the user last looked at the app. What was loaded before is yesterday's. */
export const today = signal(todayString());

export const firstDayOfMonthString = () => formatDateByPattern(new Date(), 'YYYY-mm-01');
export const lastDayOfNextYear = () => `${new Date().getFullYear() + 1}-12-31`;
export const sameDayLastMonth = () => sameDayInMonth(-1);
export const sameDayNextMonth = () => sameDayInMonth(1);

/** Today's day in another month, or the last day of that month if it is shorter. */
function sameDayInMonth(offset: number): string {
  const today = new Date();
  const day = new Date(today.getFullYear(), today.getMonth() + offset + 1, 0);
  day.setDate(Math.min(today.getDate(), day.getDate()));
  return dayText(day);
}

/** The monthly feedback day. */
export function secondTuesdayOfMonth(): string {
  const day = new Date();
  day.setDate(1);
  day.setDate(8 + ((2 - day.getDay() + 7) % 7));
  return dayText(day);
}

/** The number of this month's feedback day; the first was in May 2021. */
export function currentIssueNumber(): number {
  const today = new Date();
  return 12 * (today.getFullYear() - 2021) + today.getMonth() - 3;
}
