import { effect, inject } from '@angular/core';
import { LoadingService } from '#services/dialogs/loading';

/** The indicator shows only after these milliseconds, so that it doesn't flicker at quick answers. */
const PATIENCE = 300;

/** Shows the modal indicator while something loads. */
export function coverWhile(busy: () => boolean): void {
  const loading = inject(LoadingService);
  effect(onCleanup => {
    if (!busy()) {
      return;
    }
    let shown = false;
    const timer = setTimeout(() => {
      shown = true;
      loading.loadingStart();
    }, PATIENCE);
    onCleanup(() => {
      clearTimeout(timer);
      if (shown) {
        loading.loadingEnd();
      }
    });
  });
}
