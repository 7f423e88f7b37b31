import { inject, Signal } from '@angular/core';
import { askToDiscard, PageStack } from './pageStack';

/**
 * Asks before the page is left with changes in its form. Returns a function that marks the form's
 * present state as saved: call it once the form is loaded, and after each save.
 */
export function guardEdits(form: Signal<object>): () => void {
  let kept = JSON.stringify(form());
  inject(PageStack).guard(() => JSON.stringify(form()) === kept || askToDiscard());
  return () => (kept = JSON.stringify(form()));
}
