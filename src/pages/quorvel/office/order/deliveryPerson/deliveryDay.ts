import { Component, input, type WritableSignal } from '@angular/core';
import { DialogBox } from '#components/dialogBox';
import { PickRow } from '#components/formRow';
import { formatDateByPattern, lastDayOfNextYear, todayString } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';

/** A dialog for the day of a delivery. It stays open until the day has been saved. */
@Component({
  selector: 'delivery-day',
  template: `
    <dialog-box (yes)="confirm($event)">
      <p>请选择交车时间</p>
      <pick-row label="交车时间" [value]="time()().slice(0, 10)" (click)="pick()" />
    </dialog-box>
  `,
  styles: 'p { margin: var(--gap); text-align: center; }',
  imports: [DialogBox, PickRow],
})
export class DeliveryDay {
  /** Belongs to the page, so that the choice is still there if the dialog is cancelled and opened again. */
  readonly time = input.required<WritableSignal<string>>();
  readonly save = input.required<() => Promise<boolean>>();

  /** Adds the present time of day to the chosen day. */
  protected async pick(): Promise<void> {
    const day = await pickDate({ value: this.time()(), min: todayString(), max: lastDayOfNextYear() });
    if (day) {
      this.time().set(`${day} ${formatDateByPattern(new Date(), 'HH:MM:SS')}`);
    }
  }

  protected readonly confirm = oneAtATime(async (close: (answer: unknown) => void) => {
    if (!this.time()()) {
      toast.warn('请选择交车时间');
    } else if (await this.save()()) {
      close(true);
    }
  });
}
