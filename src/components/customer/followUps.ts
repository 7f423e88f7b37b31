import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { FollowUpRecord } from '#api/potential';
import { HistoryEntries } from './historyEntries';
import { clueEntry, followUpEntry } from './historyRows';

/** The follow-ups of a customer or lead. */
@Component({ selector: 'follow-ups', template: '<history-entries [entries]="factActionList()" />', imports: [HistoryEntries] })
export class FollowUps {
  readonly records = input<FollowUpRecord[]>([]);
  readonly ofLead = input(false, { transform: booleanAttribute });

  protected readonly factActionList = computed(() => this.records().map(this.ofLead() ? clueEntry : followUpEntry));
}
