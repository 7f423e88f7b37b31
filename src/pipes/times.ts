import { Pipe, PipeTransform } from '@angular/core';
import { daysSinceMonday, formatDateByPattern, serverTimeToLocal } from '#services/dates';

type Time = number | string | null | undefined;

const TO_MINUTE = 'YYYY-mm-dd HH:MM';
const WEEKDAYS = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日'];

/** A point in time given in seconds, or in milliseconds, which have 13 digits. */
const fromEpoch = (value: number | string) => new Date(Number(value) * (String(value).length < 13 ? 1000 : 1));

/** A time of the server, or an epoch value, told by its length. */
@Pipe({ name: 'serverTimePipe' })
export class ServerTimePipe implements PipeTransform {
  transform(value: Time): string {
    const text = String(value ?? '');
    return /^(\d{10}|\d{13})$/.test(text) ? formatDateByPattern(fromEpoch(text), TO_MINUTE) : serverTimeToLocal(text);
  }
}

/** An epoch value, the shorter the younger it is. */
@Pipe({ name: 'relativeTimePipe' })
export class RelativeTimePipe implements PipeTransform {
  transform(value: number | string): string {
    const date = fromEpoch(value);
    const hours = (Date.now() - date.getTime()) / 3_600_000;
    return formatDateByPattern(date, hours < 12 ? 'HH:MM' : hours < 6 * 24 ? 'm月dd日 HH:MM' : TO_MINUTE);
  }
}

/** Epoch milliseconds; any other text is shown as it is. */
@Pipe({ name: 'epochMinutePipe' })
export class EpochMinutePipe implements PipeTransform {
  transform(value: Time): string {
    const text = String(value ?? '');
    return Number(text) ? formatDateByPattern(new Date(Number(text)), TO_MINUTE) : text;
  }
}

/** The time of day for today, the weekday for this week, else the date. */
@Pipe({ name: 'chatTimePipe' })
export class ChatTimePipe implements PipeTransform {
  transform(value: number | string): string {
    const date = new Date(Number(value) * (String(value).length === 10 ? 1000 : 1) || value);
    const today = new Date();
    if (date.toDateString() === today.toDateString()) {
      return formatDateByPattern(date, 'HH:MM');
    }
    return mondayOf(date) === mondayOf(today) ? WEEKDAYS[daysSinceMonday(date)] : formatDateByPattern(date, 'YYYY/mm/dd');
  }
}

const mondayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate() - daysSinceMonday(date)).getTime();
