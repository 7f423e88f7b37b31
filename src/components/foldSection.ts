import { Component, input, output } from '@angular/core';

/** A part of a page under a heading that opens and closes it; the page knows which one is open. */
@Component({
  selector: 'fold-section',
  template: `
    <button type="button" [attr.aria-expanded]="open()" (click)="toggled.emit()">
      {{ label() }}
      @if (total() !== undefined) {
        <small>{{ total() }}</small>
      }
      <i></i>
    </button>
    @if (open()) {
      <ng-content />
    }
  `,
  styles: `
    :host { display: block; }
    button {
      display: flex; gap: var(--gap-small); align-items: center; width: 100%; min-height: var(--touch); padding: 0 var(--gap);
      border-bottom: 1px solid var(--line); background: var(--card); font-size: var(--size-large); text-align: start;
    }
    small { color: var(--text-soft); font-size: var(--size-body); }
    i { margin-left: auto; border: solid var(--text-soft); border-width: 0 0.16rem 0.16rem 0; padding: 0.32rem; rotate: 45deg; }
    [aria-expanded='true'] i { rotate: 225deg; }
  `,
})
export class FoldSection {
  readonly label = input.required<string>();
  readonly total = input<number>();
  readonly open = input.required<boolean>();
  readonly toggled = output();
}
