import { Component, model, WritableSignal } from '@angular/core';
import { todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';

/** The first and the last day of a filter, "YYYY-MM-DD" or empty. */
@Component({
  selector: 'date-range',
  template: `
    <button type="button" [class.set]="start()" (click)="choose(start)">{{ start() || '开始日期' }}</button>
    &nbsp;-&nbsp;
    <button type="button" [class.set]="end()" (click)="choose(end)">{{ end() || '结束日期' }}</button>
  `,
  styles: `
    :host { display: flex; align-items: center; justify-content: space-between; }
    button { width: 32vw; height: 2.4rem; border-radius: 1.2rem; background: #eee; color: var(--text-faint); }
    .set { color: var(--text); }
  `,
})
export class DateRange {
  readonly start = model.required<string>();
  readonly end = model.required<string>();

  protected async choose(date: WritableSignal<string>): Promise<void> {
    date.set((await pickDate({ value: date(), min: '2019-01-01', max: todayString() })) ?? date());
  }
}
