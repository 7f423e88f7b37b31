import { day, daysBetween, now } from '../clock.ts';

/** The same values at every start: a test may count on them. */
export function randomFrom(seed: number) {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (limit: number) => Math.floor(next() * limit);

  /** A moment on the day so many days ago: in opening hours, or, for today, before now. */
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
    /** Within the last 90 days, but so many days ago at least; one in eight on the latest of them. */
    recent: (daysAgo = 0) => moment(daysAgo + (below(8) ? below(90 - daysAgo) : 0)),
    /** Not before that time, and before that day. */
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

/** An identity number with its right check digit, of an invented region. */
export function idNumber(birthday: string, serial: number, gender: '男' | '女'): string {
  const body = `910101${birthday}${String((serial * 2 + (gender === '男' ? 1 : 0)) % 1000).padStart(3, '0')}`;
  const sum = [...body].reduce((total, digit, place) => total + Number(digit) * (2 ** (17 - place) % 11), 0);
  return body + '10X98765432'[sum % 11];
}
