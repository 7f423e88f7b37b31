import { DestroyRef, inject } from '@angular/core';
import { closeLayers } from '#platform/layers';

const endings = new Set<() => Promise<unknown>>();
let closeApp = () => {};

/** Sets the function that closes the running app, so that its pages can clean up. */
export function onRestart(close: () => void): void {
  closeApp = close;
}

/**
 * For something that runs on the phone: `work` ends it when the component is destroyed or the app restarts, which waits for that.
 * Call this in the component's constructor.
 */
export function atEnd(work: () => Promise<unknown>): void {
  let over: Promise<unknown> | undefined;
  const end = () => (over ??= work());
  endings.add(end);
  inject(DestroyRef).onDestroy(() => void end().finally(() => endings.delete(end)));
}

/** Ends everything that the app runs on the phone, but waits at most two seconds for that. Then the app loads from its start address. */
export async function restart(): Promise<void> {
  const steps = [...endings, closeLayers, closeApp].map(async step => step()); // async, so that a failure doesn't stop the others
  await Promise.race([Promise.allSettled(steps), new Promise(resolve => setTimeout(resolve, 2000))]);
  location.replace(location.pathname + location.search);
}
