import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import type { TestDriveRecord } from '#api/testDrives';
import { RowButton } from '#components/rowButton';
import { AudioPlayerService } from '#services/contact/audio';
import { PageStack } from '#services/navigation/pageStack';
import { isOver, stateLabel, typeLabel } from './driveRules';

/** A test drive in a list. The page puts in its buttons, whose taps don't open the row. */
@Component({
  selector: 'drive-row',
  templateUrl: './driveRow.html',
  styleUrls: ['../../../../components/rowCard.scss', './driveRow.scss'],
  imports: [RowButton],
})
export class DriveRow {
  readonly drive = input.required<TestDriveRecord>();
  readonly date = input<string | null>();
  /** Decimals of the kilometres. */
  readonly decimals = input(2);
  readonly past = input(false, { transform: booleanAttribute });
  /** Shown instead of the test drive's state. */
  readonly state = input('');
  readonly open = output();

  protected readonly over = computed(() => isOver(this.drive()));
  protected readonly type = computed(() => typeLabel(this.drive().driverType));
  protected readonly label = computed(() => stateLabel(this.drive()));
  protected readonly kilometres = computed(() => {
    const metres = Number(this.drive().mileage);
    return metres ? (metres / 1000).toFixed(this.decimals()) : 0;
  });

  private readonly audio = inject(AudioPlayerService);
  private readonly stack = inject(PageStack);

  protected getAudio(): void {
    this.audio.getAudioPlayer(this.drive().filmFile ?? '');
  }

  protected jumpComment(): void {
    void this.stack.push('TestDriveCommentPage', { testDriveId: this.drive().id });
  }
}
