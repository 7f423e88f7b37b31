import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, input, signal, viewChild } from '@angular/core';

/** Pictures in a ring, which turns by itself while it is in sight. */
@Component({
  selector: 'picture-carousel',
  template: `
    <div #track class="track" (scroll)="follow()">
      @for (picture of ring(); track $index) {
        <img [src]="picture" alt="" />
      }
    </div>
    <div class="pager">
      @for (picture of pictures(); track picture) {
        <span [class.on]="$index === current()"></span>
      }
    </div>
  `,
  styleUrl: './carousel.scss',
})
export class Carousel {
  readonly pictures = input.required<string[]>();

  protected readonly current = signal(0);
  /** The neighbours of the first and the last picture stand beside them once more, so that the ring has no end. */
  protected readonly ring = computed(() => [...this.pictures().slice(-1), ...this.pictures(), this.pictures()[0]]);

  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    const sight = new IntersectionObserver(changes => {
      clearTimeout(this.timer);
      if (changes.at(-1)?.isIntersecting) {
        this.show(this.current());
        this.waitForTurn();
      }
    });
    afterNextRender(() => sight.observe(this.track().nativeElement));
    inject(DestroyRef).onDestroy(() => {
      sight.disconnect();
      clearTimeout(this.timer);
    });
  }

  protected follow(): void {
    const { scrollLeft, clientWidth } = this.track().nativeElement;
    const count = this.pictures().length;
    const place = scrollLeft / clientWidth - 1;
    const current = (Math.round(place) + count) % count;
    this.current.set(current);
    if (place < -0.99 || place > count - 0.01) {
      this.show(current);
    }
    this.waitForTurn();
  }

  private waitForTurn(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.show(this.current() + 1, 'smooth'), 2000);
  }

  private show(index: number, behavior: ScrollBehavior = 'instant'): void {
    const { nativeElement: track } = this.track();
    track.scrollTo({ left: (index + 1) * track.clientWidth, behavior });
  }
}
