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

/**
 * A served point in time, epoch milliseconds or a date's text, as the device's clock shows it so many milliseconds `later`;
 * empty when it is missing or can't be read.
 */
export function localTime(time: number | string | null | undefined, pattern: string, later = 0): string {
  const date = new Date(new Date(Number(time) || time || NaN).getTime() + later);
  return Number.isNaN(date.getTime()) ? '' : formatDateByPattern(date, pattern);
}

/** 0 for Monday to 6 for Sunday. */
export const daysSinceMonday = (date: Date) => (date.getDay() + 6) % 7;

const dayText = (date: Date) => formatDateByPattern(date, 'YYYY-mm-dd');

/** The server's UTC times as China's clock shows them, whatever zone the device is in. A text with a blank is shown already. */
export function serverTimeToLocal(text: string | null | undefined): string {
  if (!text || text.includes(' ')) {
    return text ?? '';
  }
  const time = Date.parse(`${text.slice(0, 19).replace('T', ' ').replaceAll('-', '/')} UTC`);
  return Number.isNaN(time) ? text : new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ');
}

export const todayString = () => dayText(new Date());
export const firstDayOfMonthString = () => formatDateByPattern(new Date(), 'YYYY-mm-01');
export const lastDayOfNextYear = () => `${new Date().getFullYear() + 1}-12-31`;
export const sameDayLastMonth = () => sameDayInMonth(-1);
export const sameDayNextMonth = () => sameDayInMonth(1);

/** Where the other month is too short for today's day, its last one. */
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

export function birthdayFromIdNumber(number: string | null | undefined): string {
  const digits = number?.length === 18 ? number.slice(6, 14) : number?.length === 15 ? `19${number.slice(6, 12)}` : '';
  return digits.replace(/(....)(..)(..)/, '$1-$2-$3');
}

export const isMobileNumber = (text: string | null | undefined) => /^1\d{10}$/.test(text ?? '');

const PROVINCES = /^(1[1-5]|2[1-3]|3[1-7]|4[1-6]|5[0-4]|6[1-5]|71|8[12]|91)/;
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2];

/** Checks a mainland ID-card number, old (15 digits) or new; also against a birthday and a sex code where they are given. */
export function isValidIdNumber(number: string, birthday?: string | null, sexCode?: number | string | null): boolean {
  if (!/^(\d{15}|\d{17}[\dX])$/.test(number) || !PROVINCES.test(number)) {
    return false;
  }
  const birth = birthdayFromIdNumber(number);
  if (!/^(19|20)/.test(birth) || dayText(new Date(`${birth}T12:00`)) !== birth || (birthday && birthday !== birth)) {
    return false;
  }
  const body = number.length === 18 ? number.slice(0, 17) : `${number.slice(0, 6)}19${number.slice(6)}`;
  if ((sexCode || sexCode === 0) && Number(sexCode) % 2 !== Number(body.slice(14)) % 2) {
    return false;
  }
  const sum = WEIGHTS.reduce((total, weight, i) => total + weight * Number(body[i]), 0);
  return number.length === 15 || number[17] === '10X98765432'[sum % 11];
}

/** A copy without the fields that hold nothing: absent, not a number, blank text or an empty list. 0 and false stay. */
export function dropEmptyFields<T extends object>(record: T): Partial<T> {
  const filled = ([, value]: [string, unknown]) => !Number.isNaN(value) && String(value ?? '').trim() !== '';
  return Object.fromEntries(Object.entries(record).filter(filled)) as Partial<T>;
}

/** Loads a picture and hands it on as a PNG data address. */
export function imageUrlToDataUrl(address: string, callback: (dataUrl: string) => void): void {
  const picture = new Image();
  picture.crossOrigin = 'anonymous';
  picture.onload = () => {
    const canvas = document.createElement('canvas');
    canvas.width = picture.naturalWidth;
    canvas.height = picture.naturalHeight;
    canvas.getContext('2d')?.drawImage(picture, 0, 0);
    callback(canvas.toDataURL('image/png'));
  };
  picture.src = address;
}

/** `crypto.randomUUID` is missing where the app is served without https. */
export function newUuid(): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('');
}
