import { inject, Signal } from '@angular/core';
import { askToDiscard, PageStack } from './pageStack';

/**
 * Asks before the page is left with changes in its form. The function that it answers takes the form as it is now for
 * unchanged: call it once the form is loaded and once it is saved.
 */
export function guardEdits(form: Signal<object>): () => void {
  let kept = JSON.stringify(form());
  inject(PageStack).guard(() => JSON.stringify(form()) === kept || askToDiscard());
  return () => (kept = JSON.stringify(form()));
}
