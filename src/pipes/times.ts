import { Pipe, PipeTransform } from '@angular/core';
import { daysSinceMonday, localTime, serverTimeToLocal, type Time, timeValue } from '#services/dates';

// All pipes show a value unchanged if it isn't a valid time.

const TO_MINUTE = 'YYYY-mm-dd HH:MM';
const WEEKDAYS = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日'];

/** Shows epoch values without seconds, and texts with them. */
@Pipe({ name: 'serverTimePipe' })
export class ServerTimePipe implements PipeTransform {
  transform(value: Time): string {
    return (Number(value) && localTime(value, TO_MINUTE)) || serverTimeToLocal(value);
  }
}

/** Shortens recent times: the time of day within 12 hours, no year within six days. */
@Pipe({ name: 'relativeTimePipe' })
export class RelativeTimePipe implements PipeTransform {
  transform(value: Time): string {
    const hours = (Date.now() - timeValue(value)) / 3_600_000;
    return localTime(value, hours < 12 ? 'HH:MM' : hours < 6 * 24 ? 'm月dd日 HH:MM' : TO_MINUTE) || String(value || '');
  }
}

/** Shows times without seconds. A text with a blank stays unchanged. */
@Pipe({ name: 'epochMinutePipe' })
export class EpochMinutePipe implements PipeTransform {
  transform(value: Time): string {
    const text = String(value || '');
    return text.includes(' ') ? text : localTime(value, TO_MINUTE) || text;
  }
}

/** The time of day for today, the weekday for this week, else the date. */
@Pipe({ name: 'chatTimePipe' })
export class ChatTimePipe implements PipeTransform {
  transform(value: Time): string {
    const date = new Date(timeValue(value));
    const today = new Date();
    if (date.toDateString() === today.toDateString()) {
      return localTime(value, 'HH:MM');
    }
    return mondayOf(date) === mondayOf(today) ? WEEKDAYS[daysSinceMonday(date)] : localTime(value, 'YYYY/mm/dd') || String(value || '');
  }
}

const mondayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate() - daysSinceMonday(date)).getTime();
