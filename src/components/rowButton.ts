import { Component, inject, input } from '@angular/core';
import { ListBody } from './listBody';

/**
 * A button in a list's row: blue, or red with "back" for rejecting or cancelling. It is disabled while the list shows other rows than
 * the user has asked for, such as those before a search.
 */
@Component({
  selector: 'button[rowButton]',
  template: '<ng-content />',
  styles: `
    :host {
      position: relative; /* above the button that opens the row */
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
