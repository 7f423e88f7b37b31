import { Component, computed, inject, input, output, signal } from '@angular/core';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';

/** The header of a page, to be put into its `ion-header`. Flags such as `backButton` are on if they hold any text. */
@Component({ selector: 'sales-toolbar', templateUrl: './salesToolbar.html', styleUrl: './salesToolbar.scss', host: { '[class]': 'color()' } })
export class SalesToolbar {
  readonly title = input('');
  readonly backButton = input<unknown>('');
  /** Shown in place of the back arrow. */
  readonly text = input('');
  readonly color = input<'dark' | 'white'>('dark');
  /** The page handles a tap on the back arrow itself, by the output `back`. */
  readonly customize = input<unknown>('');
  readonly rightIcon = input('');
  /** Shown in place of the icon. */
  readonly rightText = input('');
  /** Says what a tap on the icon does, for screen readers. */
  readonly rightName = input('');
  readonly rightTwoIcon = input('');
  readonly rightNameTwo = input('');
  readonly rightTextTwo = input('');
  readonly newTidings = input<unknown>('');

  readonly back = output();
  readonly outer = output();
  readonly outerTwo = output();

  protected readonly updateFlag = signal(false);
  protected readonly receivedWidth = signal(0);
  protected readonly arrow = computed(() => `assets/sales-icon/back${this.color() === 'white' ? '-black' : ''}.png`);

  private readonly stack = inject(PageStack);

  constructor() {
    const events = inject(AppEvents);
    events.on('showProgress', ({ received, total }) => {
      this.updateFlag.set(true);
      this.receivedWidth.set((100 * received) / total);
    });
    events.on('hideProgress', () => this.updateFlag.set(false));
  }

  protected goBack(): void {
    if (this.customize()) {
      this.back.emit();
    } else {
      void this.stack.back();
    }
  }
}
