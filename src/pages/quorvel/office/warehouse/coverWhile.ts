import { effect, inject } from '@angular/core';
import { LoadingService } from '#services/dialogs/loading';
import { TIME_LIMIT } from '#services/http';

/** The indicator shows only after these milliseconds, so that it doesn't flicker at quick answers. */
const PATIENCE = 300;

/** Shows the modal indicator while something loads. Stock requests may wait for ever; the user can go on after a while. */
export function coverWhile(busy: () => boolean): void {
  const loading = inject(LoadingService);
  effect(onCleanup => {
    if (!busy()) {
      return;
    }
    let end = () => {};
    const timers = [setTimeout(() => (end = loading.loadingStart()), PATIENCE), setTimeout(() => end(), TIME_LIMIT)];
    onCleanup(() => {
      timers.forEach(timer => clearTimeout(timer));
      end();
    });
  });
}
