import { Component, model } from '@angular/core';
import { todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { DialogBox } from './dialogBox';
import { PickRow } from './formRow';

/** Asks for the day of a test drive, today or later. */
@Component({
  selector: 'drive-day',
  template: `
    <dialog-box (yes)="$event(day())">
      <p>请选择试驾时间</p>
      <pick-row label="试驾时间" [value]="day()" (click)="pick()" />
    </dialog-box>
  `,
  styles: 'p { margin: var(--gap); text-align: center; }',
  imports: [DialogBox, PickRow],
})
export class DriveDay {
  readonly day = model.required<string>();

  protected async pick(): Promise<void> {
    this.day.set((await pickDate({ value: this.day(), min: todayString() })) ?? this.day());
  }
}
