import { Component, inject, input, Signal } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { FeedbackWallEntry } from '#api/workbench';
import { WallEntry } from '#components/wallEntry';
import { currentIssueNumber } from '#services/dates';

/** Invites to the monthly feedback day, and shows what became of earlier feedback. If dismissed as "open", the feedback page follows. */
@Component({ selector: 'tucao-alert', templateUrl: './tucaoAlert.html', styleUrl: './tucaoAlert.scss', imports: [WallEntry] })
export class TucaoAlert {
  /** A signal, since the entries may come later. */
  readonly lists = input.required<Signal<FeedbackWallEntry[]>>();
  protected readonly issueNum = currentIssueNumber();
  protected readonly modals = inject(ModalController);
}
