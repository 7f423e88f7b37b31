import type { MonthReception } from '#api/month';
import { visitPurposeById } from '#services/codeDictionaries';
import { timeValue } from '#services/dates';

const MINUTE = 60_000;

/** The time until the visitor got a consultant. Empty if the arrival was later corrected to a time after that. */
export function receptionTimeOf({ arrivalTime, assignTime }: Pick<MonthReception, 'arrivalTime' | 'assignTime'>): string {
  const waited = timeValue(assignTime) - timeValue(arrivalTime);
  const minutes = Math.floor(waited / MINUTE);
  return waited > 0 ? `${Math.floor(minutes / 60)}小时${minutes % 60}分` : '';
}

export const linesOf = (visit: MonthReception) => [
  ['进店目的：', visitPurposeById(visit.purpose)?.value],
  ['顾问：', visit.followerName],
  ['进店时间：', visit.arrivalTime],
  ['接待时长：', receptionTimeOf(visit)],
  ['客户来源：', visit.passenger?.customerType],
];
