import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { ReceptionRecord } from '#api/reception';

/**
 * A visit to the showroom in a list. The page puts in the result (`span`s, red with the class `late`) and buttons, whose taps don't
 * open the row.
 */
@Component({
  selector: 'reception-row',
  templateUrl: './receptionRow.html',
  styleUrls: ['../rowCard.scss', './receptionRow.scss'],
})
export class ReceptionRow {
  readonly visit = input.required<ReceptionRecord & { faceImageUrl?: string }>();
  /** Labels with their values; a line without a value isn't shown. */
  readonly lines = input.required<(string | undefined)[][]>();
  readonly invited = input(false, { transform: booleanAttribute });
  /** The row can't be tapped. */
  readonly fixed = input(false, { transform: booleanAttribute });

  readonly open = output();

  protected readonly picture = computed(() =>
    this.visit().faceImageUrl || this.visit().passenger?.faceImageUrl || 'assets/sales-icon/avatar.png');
}
