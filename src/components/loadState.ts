import { Component, computed, input, Signal, signal } from '@angular/core';
import { pageMessages, type PageMessages } from '#data/pageMessages';

export type Refuse = PageMessages['refuse'];

export interface FirstLoad {
  readonly loaded: Signal<boolean>;
  readonly failed: Signal<boolean>;
  again(): Promise<unknown>;
}

/**
 * Loads the record that a form needs before it can be used. The page shows the form once it is `loaded`, and a `load-state` until then.
 * So the record can't overwrite what the user has typed, nor can a save overwrite a record that wasn't loaded. `load` returns whether it
 * has succeeded. It gets a `refuse` of its own, which shows nothing once the user has left the page. Create it in a field.
 */
export function firstLoad(load: (refuse: Refuse) => Promise<boolean>): FirstLoad {
  const { refuse } = pageMessages();
  const state = signal<'loading' | 'loaded' | 'failed'>('loading');
  let newest = 0;

  async function again(): Promise<void> {
    const mine = ++newest;
    state.set('loading');
    let succeeded = false;
    try {
      succeeded = await load(refuse);
    } finally {
      if (mine === newest) {
        state.set(succeeded ? 'loaded' : 'failed');
      }
    }
  }
  void again();
  return { loaded: computed(() => state() === 'loaded'), failed: computed(() => state() === 'failed'), again };
}

/** Stands in for a form, or the value of a `figure`, that is not loaded, and offers to load again after a failure. */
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
  readonly of = input.required<Pick<FirstLoad, 'failed' | 'again'>>();
}
