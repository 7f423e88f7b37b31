import { Component, input, linkedSignal } from '@angular/core';
import { notPast, todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { DialogBox } from './dialogBox';
import { PickRow } from './formRow';

/** Asks for the day of a test drive, today or later. */
@Component({
  selector: 'drive-day',
  template: `
    <dialog-box (yes)="$event(chosen())">
      <p>请选择试驾时间</p>
      <pick-row label="试驾时间" [value]="chosen()" (click)="pick()" />
    </dialog-box>
  `,
  styles: 'p { margin: var(--gap); text-align: center; }',
  imports: [DialogBox, PickRow],
})
export class DriveDay {
  /** The day chosen before. */
  readonly day = input.required<string>();
  protected readonly chosen = linkedSignal(() => notPast(this.day()));

  protected async pick(): Promise<void> {
    this.chosen.set((await pickDate({ value: this.chosen(), min: todayString() })) ?? this.chosen());
  }
}
