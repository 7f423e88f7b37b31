import { formatDateByPattern } from '#services/dates'; // not './dates', which Node.js can't find: the demo runs this file as it is

export function birthdayFromIdNumber(number: string | null | undefined): string {
  const digits = number?.length === 18 ? number.slice(6, 14) : number?.length === 15 ? `19${number.slice(6, 12)}` : '';
  return digits.replace(/(....)(..)(..)/, '$1-$2-$3');
}

/** The simple check that some forms use. */
export const isMobileNumber = (text: string | null | undefined) => /^1\d{10}$/.test(text ?? '');

/** Also checks the second digit. */
export const isValidMobileNumber = (text: string | null | undefined) => /^1[3-9]\d{9}$/.test(text ?? '');

const PROVINCES = /^(1[1-5]|2[1-3]|3[1-7]|4[1-6]|5[0-4]|6[1-5]|71|8[12]|91)/;
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2];

/** Checks a mainland ID-card number, old (15 digits) or new; also against a birthday and a sex code where they are given. */
export function isValidIdNumber(number: string, birthday?: string | null, sexCode?: number | string | null): boolean {
  if (!/^(\d{15}|\d{17}[\dX])$/.test(number) || !PROVINCES.test(number)) {
    return false;
  }
  const birth = birthdayFromIdNumber(number);
  if (!/^(19|20)/.test(birth) || formatDateByPattern(new Date(`${birth}T12:00`), 'YYYY-mm-dd') !== birth || (birthday && birthday !== birth)) {
    return false;
  }
  const body = number.length === 18 ? number.slice(0, 17) : `${number.slice(0, 6)}19${number.slice(6)}`;
  if ((sexCode || sexCode === 0) && Number(sexCode) % 2 !== Number(body.slice(14)) % 2) {
    return false;
  }
  const sum = WEIGHTS.reduce((total, weight, i) => total + weight * Number(body[i]), 0);
  return number.length === 15 || number[17] === '10X98765432'[sum % 11];
}
