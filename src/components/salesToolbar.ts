import { Component, computed, inject, input, output, signal } from '@angular/core';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';

/**
 * The header of a page, to be put into its `ion-header`. A flag is on while it holds any text. The first action
 * shows as a text only when `rightIcon` is set as well.
 */
@Component({ selector: 'sales-toolbar', templateUrl: './salesToolbar.html', styleUrl: './salesToolbar.scss', host: { '[class]': 'color()' } })
export class SalesToolbar {
  readonly title = input('');
  readonly backButton = input<unknown>('');
  /** Stands in place of the back arrow. */
  readonly text = input('');
  readonly color = input<'dark' | 'white'>('dark');
  /** The page handles the back control itself, through `back`. */
  readonly customize = input<unknown>('');
  readonly rightIcon = input('');
  readonly rightText = input('');
  /** What a tap on the picture does, for those who don't see it. */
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
