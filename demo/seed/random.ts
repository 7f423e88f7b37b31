import { day, daysBetween, now } from '../clock.ts';

const [opens, closes] = [9 * 3600, 18 * 3600];

/** Returns functions for random values. They are the same at every start, so that tests can rely on them. */
export function randomFrom(seed: number) {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (limit: number) => Math.floor(next() * limit);

  /** A time within the opening hours, today one before now. Before the store opens it is one of the last hour. */
  function moment(daysAgo: number): string {
    const end = daysAgo > 0 ? closes : Math.min(closes, secondsOf(now()));
    const start = Math.max(0, Math.min(opens, end - 3600));
    const second = start + below(end - start);
    const parts = [second / 3600, (second / 60) % 60, second % 60].map(part => String(Math.floor(part)).padStart(2, '0'));
    return `${day(-daysAgo)} ${parts.join(':')}`;
  }

  return {
    below,
    oneOf: <T>(list: readonly T[]) => list[below(list.length)],
    moment,
    /** A time in the last 90 days, but at least `daysAgo` days ago. Half of them are in the latest ten days. */
    recent: (daysAgo = 0) => moment(daysAgo + below(below(2) ? 10 : 90 - daysAgo)),
    /** A time after `time` and before the day `before`. */
    since(time: string, before = day(1)): string {
      const later = moment(daysBetween(before, day(1)) + below(daysBetween(time, before)));
      return later > time ? later : time;
    },
  };
}

function secondsOf(time: string): number {
  const [hours, minutes, seconds] = time.slice(11).split(':').map(Number);
  return hours * 3600 + minutes * 60 + seconds;
}

/** An ID-card number of an invented region, with the correct check digit. */
export function idNumber(birthday: string, serial: number, gender: '男' | '女'): string {
  const body = `910101${birthday}${String((serial * 2 + (gender === '男' ? 1 : 0)) % 1000).padStart(3, '0')}`;
  const sum = [...body].reduce((total, digit, place) => total + Number(digit) * (2 ** (17 - place) % 11), 0);
  return body + '10X98765432'[sum % 11];
}
