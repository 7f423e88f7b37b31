import { Component, input, signal } from '@angular/core';
import { IonRefresher, IonSpinner } from '@ionic/angular';
import type { Refreshable } from '#data/pagedList';

/** Pull to refresh, to be put directly into the `ion-content`. Several lists refresh together: if one fails, so does the refresh. */
@Component({
  selector: 'pull-refresh',
  template: `
    <ion-refresher slot="fixed" (ionPullStart)="begin()" (ionRefresh)="refresh($event.detail.complete)">
      @if (busy()) {
        <ion-spinner name="circles" />
      }
      {{ text() }}
    </ion-refresher>
  `,
  styles: `
    :host { display: contents; }
    ion-refresher.refresher-active { display: flex; gap: var(--gap-small); align-items: center; justify-content: center; color: var(--text-soft); }
    ion-spinner { width: 1.6rem; height: 1.6rem; color: inherit; }
  `,
  host: { slot: 'fixed' },
  imports: [IonRefresher, IonSpinner],
})
export class PullRefresh {
  readonly refreshes = input.required<Refreshable | readonly Refreshable[]>();
  readonly waiting = input('正在努力获取数据中...');
  readonly done = input('刷新完成');
  readonly failed = input('网络异常');
  /** For how many milliseconds the result shows. */
  readonly stay = input(1000);
  readonly stayFailed = input<number>();

  protected readonly text = signal('');
  protected readonly busy = signal(false);

  protected begin(): void {
    this.text.set('下拉刷新');
    getSelection()?.removeAllRanges(); // a mouse that pulls the page would mark its text
  }

  protected async refresh(close: () => void): Promise<void> {
    this.text.set(this.waiting());
    this.busy.set(true);
    const ends = [this.refreshes()].flat().map(list => new Promise<boolean>(complete => list.refresh({ complete })));
    const succeeded = !(await Promise.all(ends)).includes(false);
    this.busy.set(false);
    this.text.set(succeeded ? this.done() : this.failed());
    setTimeout(close, succeeded ? this.stay() : (this.stayFailed() ?? this.stay()));
  }
}
