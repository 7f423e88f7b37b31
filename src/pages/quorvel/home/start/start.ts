import { Component, DestroyRef, ElementRef, inject, signal, viewChild } from '@angular/core';
import { AppEvents } from '../../../../services/events';

/** Introduces the app after signing on, with pictures that move on by themselves up to the last one. */
@Component({ selector: 'page-start', templateUrl: './start.html', styleUrl: './start.scss' })
export class StartPage {
  protected readonly imgHList = signal<string[]>([]);
  protected readonly current = signal(0);
  protected readonly isWait = signal(false);
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');
  private readonly events = inject(AppEvents);
  private timer = setTimeout(() => this.begin(), 800);
  private ended = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  protected follow(): void {
    const { scrollLeft, clientWidth } = this.slides().nativeElement;
    this.current.set(Math.round(scrollLeft / clientWidth));
    this.ended ||= this.current() === this.imgHList().length - 1;
    this.waitForTurn();
  }

  protected toHome(): void {
    this.isWait.set(true);
    this.events.publish('tabsRoot');
  }

  private begin(): void {
    this.imgHList.set([4, 5, 6].map(number => `assets/banner/start/start${number}.jpg`));
    this.waitForTurn();
  }

  private waitForTurn(): void {
    clearTimeout(this.timer);
    if (!this.ended) {
      this.timer = setTimeout(() => {
        const { nativeElement: slides } = this.slides();
        slides.scrollTo({ left: (this.current() + 1) * slides.clientWidth, behavior: 'smooth' });
      }, 2000);
    }
  }
}
