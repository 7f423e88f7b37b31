import { Component, input } from '@angular/core';
import type { FeedbackWallEntry } from '#api/workbench';

/** Feedback that the makers of the app have accepted, with the first of those who gave it. */
@Component({
  selector: 'wall-entry',
  template: `
    <p>
      @if (entry().upWallStatus === '01') {
        <span class="tag done">已完成</span>
      } @else {
        <span class="tag">已采纳</span>
      }
      {{ entry().questionSummary }}
    </p>
    @for (person of entry().questionUpWallDtos?.slice(0, 3); track $index) {
      <p class="person"><span>{{ person.name }}</span><span>{{ person.dealerName }}</span></p>
    }
  `,
  styleUrl: './wallEntry.scss',
})
export class WallEntry {
  readonly entry = input.required<FeedbackWallEntry>();
}
