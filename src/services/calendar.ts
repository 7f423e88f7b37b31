import { daysSinceMonday, formatDateByPattern } from './dates';

// The date functions of `CommonService`, of which the app itself calls few. Weeks run from Monday to Sunday.

const DAY = 86_400_000;

const inMonth = (date: Date, monthsLater: number, day: number) => new Date(new Date(date).setMonth(date.getMonth() + monthsLater, day));

function moveBy(date: Date, days: number): Date {
  date.setDate(date.getDate() + days);
  return date;
}

export const getCurrentDate = () => formatDateByPattern(new Date(), 'mm月dd日');
export const getNowMonth = () => new Date().getMonth() + 1;
export const getNowDay = () => new Date().getDate();
export const formatNowToInt = () => Number(formatDateByPattern(new Date(), 'YYYYmmdd'));
export const getDate24Hours = () => formatDateByPattern(new Date(), 'YYYY-mm-dd HH:MM:SS');

/** Returns how many days the month of the date has, and moves the date to the last of them. */
export function getMongthAllDays(date = new Date()): number {
  date.setMonth(date.getMonth() + 1, 0);
  return date.getDate();
}

// These three change the date that they are given, and return it.
export const getFirstDayOfLastWeek = (date = new Date()) => moveBy(date, -daysSinceMonday(date) - 7);
export const getFirstDayOfWeek = (date = new Date()) => moveBy(date, -daysSinceMonday(date));
export const getLastDayOfWeek = (date = new Date()) => moveBy(date, 6 - daysSinceMonday(date));

export const getMonthDay = (date = new Date()) => ({ firstDay: inMonth(date, 0, 1), lastDay: inMonth(date, 1, 0) });
export const getLastMonthFirstDay = (date = new Date()) => inMonth(date, -1, 1);
export const getMonthFirstDay = (date = new Date()) => inMonth(date, 0, 1);
export const getLastYearCurrMonthFirstDay = (date = new Date()) => inMonth(date, -12, 1);
export const getLastYearCurrFinalDay = (date = new Date()) => inMonth(date, -11, 0);

/** Days from a to b, with fractions. */
export const dateDifference = (a: Date | string, b: Date | string) => (new Date(b).getTime() - new Date(a).getTime()) / DAY;

/** The week of the year, counted from 0 or 1 by the weekday of 1 January; weeks begin on Sunday here. */
export function getWeekOfYear(date = new Date()): number {
  const newYear = new Date(date.getFullYear(), 0, 1);
  return Math.ceil((Math.round(dateDifference(newYear, date)) + newYear.getDay()) / 7);
}

/** The week of the year; the days up to the first Sunday are week 1. */
export function getWeekOfYear2(date = new Date()): number {
  const newYear = new Date(date.getFullYear(), 0, 1);
  const midnight = new Date(date.getFullYear(), date.getMonth(), date.getDate());
  const dayOfYear = Math.round(dateDifference(newYear, midnight)) + 1;
  return Math.ceil((dayOfYear + daysSinceMonday(newYear)) / 7);
}

export const isLeapYear = (year: number) => year % 400 === 0 || (year % 4 === 0 && year % 100 !== 0);

/** `month` counts from 0. */
export const getMonthDays = (year: number, month: number) => new Date(year, month + 1, 0).getDate();

/** Calendar months from a to b. */
export const getMonthDiff = (a: Date, b = new Date()) => (b.getFullYear() - a.getFullYear()) * 12 + b.getMonth() - a.getMonth();

/** How much of the current month has passed on the given date's day, in whole percent. */
export const getMonthCompleteRate = (date = new Date()) => String(Math.round((date.getDate() / getMongthAllDays()) * 100));

/** The date and the six days before it, with the indexes 0 to -6. */
export const getLastSevenDays = (date = new Date()) =>
  [0, -1, -2, -3, -4, -5, -6].map(index => ({ date: formatDateByPattern(moveBy(new Date(date), index), 'YYYY-mm-dd'), index }));
