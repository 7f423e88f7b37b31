import { Component, input, output } from '@angular/core';
import { FeedbackWallEntry } from '../../../api/salesApi';
import { currentIssueNumber } from '../../../services/sessionStore';

/** The invitation to the monthly feedback day with what became of earlier feedback. */
@Component({ selector: 'tucao-alert', templateUrl: './tucaoAlert.html', styleUrl: './tucaoAlert.scss' })
export class TucaoAlert {
  readonly lists = input.required<FeedbackWallEntry[]>();
  readonly closed = output();
  readonly opened = output();
  protected readonly issueNum = currentIssueNumber();
}
