import { Component, inject, input } from '@angular/core';
import { ListBody } from './listBody';

/**
 * A button in a list's row: blue, or red with "back" for rejecting or cancelling. One can tap more of it than one sees. It is disabled
 * while the list shows other rows than the user has asked for, such as those before a search.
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
      margin-block: calc(var(--gap-small) / -2); /* stays off those above and below, which a gap parts */
      padding: 0 0.88rem;
      color: var(--accent);
      white-space: nowrap;
    }
    :host::before {
      position: absolute;
      inset: calc(50% - 1.2rem) 0;
      border: 1px solid;
      border-radius: 1.2rem;
      opacity: 0.6;
      content: '';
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
