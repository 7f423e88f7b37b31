import { Component, computed, input, Signal, signal } from '@angular/core';

export interface FirstLoad {
  readonly loaded: Signal<boolean>;
  readonly failed: Signal<boolean>;
  again(): Promise<void>;
}

/**
 * Loads at once what a form can't do without. The page shows the form only when it is `loaded`, else a `load-state`:
 * so nothing is typed that the record would overwrite, and nothing saved over a record that is not there. `load`
 * answers whether it has succeeded, and shows a refusal itself.
 */
export function firstLoad(load: () => Promise<boolean>): FirstLoad {
  const state = signal<'loading' | 'loaded' | 'failed'>('loading');

  let newest = 0;

  async function again(): Promise<void> {
    const mine = ++newest;
    state.set('loading');
    let succeeded = false;
    try {
      succeeded = await load();
    } finally {
      if (mine === newest) {
        state.set(succeeded ? 'loaded' : 'failed');
      }
    }
  }
  void again();
  return { loaded: computed(() => state() === 'loaded'), failed: computed(() => state() === 'failed'), again };
}

/** Stands in for a form that is not loaded, and offers to load again after a failure. */
@Component({
  selector: 'load-state',
  template: `
    @if (of().failed()) {
      <p>加载失败</p>
      <button type="button" (click)="of().again()">重新加载</button>
    } @else {
      <p class="waiting">加载中...</p>
    }
  `,
  styles: `
    :host { display: block; }
    button { min-height: var(--touch); padding: 0 var(--gap-large); color: var(--accent); }
  `,
  host: { class: 'empty' },
})
export class LoadState {
  readonly of = input.required<FirstLoad>();
}
