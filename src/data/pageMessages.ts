import { inject } from '@angular/core';
import { refuse } from '#api/answers';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

/**
 * Messages about an answer for which the page doesn't show the indicator, so that the user may have left before it comes: they show only
 * while the page is in sight. Create it in a field.
 */
export function pageMessages() {
  const page = inject(PageStack, { optional: true });
  const isInSight = () => !page?.leaving; // also while the page above it closes
  const here = (show: (message: unknown) => void) => (message: unknown) => {
    if (isInSight()) {
      show(message);
    }
  };
  const refuseHere: typeof refuse = (answer, ...how) => (isInSight() ? refuse(answer, ...how) : answer.code !== 200);
  return { refuse: refuseHere, warn: here(toast.warn), error: here(toast.error) };
}

export type PageMessages = ReturnType<typeof pageMessages>;
