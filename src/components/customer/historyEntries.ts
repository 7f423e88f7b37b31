import { Component, inject, input } from '@angular/core';
import { phone } from '#platform/phone';
import { AudioPlayerService } from '#services/contact/audio';
import { LevelBadge } from './customerMarks';
import type { HistoryEntry } from './historyRows';

/** What was said to a customer and when, with its pictures and recordings. */
@Component({
  selector: 'history-entries',
  templateUrl: './historyEntries.html',
  styleUrls: ['./timeLine.scss', './historyEntries.scss'],
  imports: [LevelBadge],
})
export class HistoryEntries {
  readonly entries = input.required<HistoryEntry[]>();

  private readonly audio = inject(AudioPlayerService);

  protected showPhotoViews(pictures: string[]): void {
    phone.camera.view(pictures);
  }

  protected playMedia(url: string): void {
    this.audio.getAudioPlayer(url);
  }
}
