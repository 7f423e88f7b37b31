import { Pipe, PipeTransform } from '@angular/core';
import { daysSinceMonday, localTime, serverTimeToLocal, type Time, timeValue } from '#services/dates';

// What can't be read as a time is shown as it is.

const TO_MINUTE = 'YYYY-mm-dd HH:MM';
const WEEKDAYS = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日'];

/** To the minute, but a date's text keeps its seconds. */
@Pipe({ name: 'serverTimePipe' })
export class ServerTimePipe implements PipeTransform {
  transform(value: Time): string {
    return (Number(value) && localTime(value, TO_MINUTE)) || serverTimeToLocal(value);
  }
}

/** The shorter the younger it is. */
@Pipe({ name: 'relativeTimePipe' })
export class RelativeTimePipe implements PipeTransform {
  transform(value: Time): string {
    const hours = (Date.now() - timeValue(value)) / 3_600_000;
    return localTime(value, hours < 12 ? 'HH:MM' : hours < 6 * 24 ? 'm月dd日 HH:MM' : TO_MINUTE) || String(value || '');
  }
}

/** To the minute; a text with a blank is shown already. */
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
