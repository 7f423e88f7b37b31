import { DestroyRef, inject } from '@angular/core';
import { closeLayers } from '#platform/layers';

const endings = new Set<() => Promise<unknown>>();
let closeApp = () => {};

/** Tells how the running app is closed, so that its pages clean up. */
export function onRestart(close: () => void): void {
  closeApp = close;
}

/** Ends something on the phone together with the component whose constructor calls this. The app isn't loaded anew before it is over. */
export function atEnd(work: () => Promise<unknown>): void {
  let over: Promise<unknown> | undefined;
  const end = () => (over ??= work());
  endings.add(end);
  inject(DestroyRef).onDestroy(() => void end().finally(() => endings.delete(end)));
}

/** Ends all that the app has running on the phone, and loads it again from its start address. */
export async function restart(): Promise<void> {
  const steps = [...endings, closeLayers, closeApp].map(async step => step()); // one that fails keeps none from the others
  await Promise.race([Promise.allSettled(steps), new Promise(resolve => setTimeout(resolve, 2000))]);
  location.replace(location.pathname + location.search);
}
