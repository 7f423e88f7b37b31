import { day, daysBetween, now } from '../clock.ts';

/** Returns functions for random values. They are the same at every start, so that tests can rely on them. */
export function randomFrom(seed: number) {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (limit: number) => Math.floor(next() * limit);

  /** A time on a past day, within the opening hours. For today it is before now. */
  function moment(daysAgo: number): string {
    const [from, to] = daysAgo > 0 ? [9 * 3600, 18 * 3600] : [0, secondsOf(now())];
    const second = from + below(to - from);
    const parts = [second / 3600, (second / 60) % 60, second % 60].map(part => String(Math.floor(part)).padStart(2, '0'));
    return `${day(-daysAgo)} ${parts.join(':')}`;
  }

  return {
    below,
    oneOf: <T>(list: readonly T[]) => list[below(list.length)],
    moment,
    /** A time in the last 90 days, but at least `daysAgo` days ago. One in eight is on the latest possible day. */
    recent: (daysAgo = 0) => moment(daysAgo + (below(8) ? below(90 - daysAgo) : 0)),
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
