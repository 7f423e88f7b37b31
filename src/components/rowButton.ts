import { Component, inject, input } from '@angular/core';
import { ListBody } from './listBody';

/**
 * A button of a list's row: blue for what goes on, red for what takes back. It rests while the rows aren't those that the user
 * has asked for: nothing may be decided about them.
 */
@Component({
  selector: 'button[rowButton]',
  template: '<ng-content />',
  styles: `
    :host {
      position: relative; /* above what opens the row */
      z-index: 1;
      min-width: 4.8rem;
      min-height: var(--touch);
      padding: 0 var(--gap);
      border: 1px solid;
      border-radius: var(--radius);
      color: var(--accent);
      white-space: nowrap;
    }
    :host(.back) { color: var(--bad); }
    :host(:disabled) { opacity: 0.5; }
  `,
  host: { type: 'button', '[class.back]': "rowButton() === 'back'", '[disabled]': 'list?.list()?.stale()' },
})
export class RowButton {
  readonly rowButton = input<'' | 'back'>('');
  protected readonly list = inject(ListBody, { optional: true });
}
