import { Component, inject, input, Signal } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { FeedbackWallEntry } from '#api/workbench';
import { WallEntry } from '#components/wallEntry';
import { currentIssueNumber } from '#services/dates';

/** The invitation to the monthly feedback day with what became of earlier feedback; dismissed as "open" it leads on. */
@Component({ selector: 'tucao-alert', templateUrl: './tucaoAlert.html', styleUrl: './tucaoAlert.scss', imports: [WallEntry] })
export class TucaoAlert {
  /** They may arrive later. */
  readonly lists = input.required<Signal<FeedbackWallEntry[]>>();
  protected readonly issueNum = currentIssueNumber();
  protected readonly modals = inject(ModalController);
}
