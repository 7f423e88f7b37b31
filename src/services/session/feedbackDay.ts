import { inject, Injectable } from '@angular/core';
import { secondTuesdayOfMonth, todayString } from '../dates';
import { AppEvents } from '../events';

/** The monthly feedback day. The first check on that day shows the invitation and the float button. */
@Injectable({ providedIn: 'root' })
export class FeedbackDay {
  /** The check at the start of the app is still to be made: the tab frame must be there to react to it. */
  pending = false;

  private readonly events = inject(AppEvents);

  runPending(): void {
    if (this.pending) {
      this.pending = false;
      this.alertTucao();
    }
  }

  alertTucao(): void {
    if (todayString() === secondTuesdayOfMonth()) {
      const checks = Number(localStorage.getItem('tucaoDay') ?? 0) + 1;
      localStorage.setItem('tucaoDay', String(checks));
      if (checks === 1) {
        this.events.publish('showTucaoAlert');
        this.events.publish('showTabFloatButton');
        localStorage.setItem('floatBtnFlag', 'open');
      }
    } else {
      localStorage.removeItem('tucaoDay');
      localStorage.removeItem('floatBtnFlag');
      this.events.publish('hideTabFloatButton');
      this.events.publish('hideSettingFloatButton');
    }
  }
}
