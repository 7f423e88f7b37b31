/** Times are texts "YYYY-MM-DD HH:MM:SS" in the stores' zone (UTC+8), so that they can be compared and sorted as texts. */
const zone = 8 * 3600_000;
const dayLength = 24 * 3600_000;

/** Turns epoch milliseconds into a text. */
export const timeOf = (epoch: number) => new Date(epoch + zone).toISOString().slice(0, 19).replace('T', ' ');

export const now = () => timeOf(Date.now());

/** Today, or the day `offset` days later. */
export const day = (offset = 0) => timeOf(Date.now() + offset * dayLength).slice(0, 10);

/** The day of a time that the app has sent. Undefined if it is in the past, wherever the phone is, or isn't a date. */
export function dayOf(time = ''): string | undefined {
  const date = time.slice(0, 10).replaceAll('/', '-');
  return date >= day(-1) && new Date(date).toJSON()?.slice(0, 10) === date ? date : undefined;
}

export const thisMonth = () => day().slice(0, 7);

/** How far the month has come, as a fraction of 1. */
export const monthPassed = () => Number(day().slice(8)) / new Date(Number(day().slice(0, 4)), Number(day().slice(5, 7)), 0).getDate();

export const epochOf = (time: string) => Date.parse(`${time.replace(' ', 'T')}+08:00`);

/** The time some minutes after another one. */
export const later = (time: string, minutes: number) => timeOf(epochOf(time) + minutes * 60_000);

/** Whole days from one time to a later one. */
export const daysBetween = (from: string, to: string) =>
  Math.round((Date.parse(to.slice(0, 10)) - Date.parse(from.slice(0, 10))) / dayLength);
