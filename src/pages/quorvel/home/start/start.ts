import { Component, DestroyRef, inject, signal } from '@angular/core';
import { SlideShow } from '#components/slideShow';
import { AppEvents } from '#services/events';

/** Introduces the app after signing on. */
@Component({ selector: 'page-start', templateUrl: './start.html', styleUrl: './start.scss', imports: [SlideShow] })
export class StartPage {
  protected readonly imgHList = signal<string[]>([]);
  protected readonly isWait = signal(false);
  private readonly events = inject(AppEvents);

  constructor() {
    const begin = setTimeout(() => this.imgHList.set([4, 5, 6].map(number => `assets/banner/start/start${number}.jpg`)), 800);
    inject(DestroyRef).onDestroy(() => clearTimeout(begin));
  }

  protected toHome(): void {
    this.isWait.set(true);
    this.events.publish('tabsRoot');
  }
}
