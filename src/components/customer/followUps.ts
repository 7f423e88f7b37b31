import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import type { FollowUpRecord } from '#api/salesApi';
import { phone } from '#platform/phone';
import { sameCode } from '#services/codeDictionaries';
import { AudioPlayerService } from '#services/contact/audio';
import { LevelBadge } from './customerMarks';
import { followUpRow, type FollowUpRow } from './historyRows';

/** What was said to a customer and when, with its pictures and recordings. */
@Component({
  selector: 'follow-ups',
  templateUrl: './followUps.html',
  styleUrls: ['./timeLine.scss', './followUps.scss'],
  imports: [LevelBadge],
})
export class FollowUps {
  readonly records = input<FollowUpRecord[]>([]);
  /** A lead's records name the wanted vehicle, a customer's only the one bought elsewhere. */
  readonly ofLead = input(false, { transform: booleanAttribute });

  protected readonly factActionList = computed(() => this.records().map(followUpRow));
  private readonly audio = inject(AudioPlayerService);

  protected isRecording({ followType, telTime }: FollowUpRow): boolean {
    return sameCode(followType, 15161018) && !!telTime;
  }

  protected showPhotoViews({ EVIDENCE }: FollowUpRow): void {
    phone.camera.view(EVIDENCE);
  }

  protected playMedia({ telUrl }: FollowUpRow): void {
    this.audio.getAudioPlayer(telUrl);
  }
}
