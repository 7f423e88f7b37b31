import { afterNextRender, booleanAttribute, Component, computed, DestroyRef, effect, ElementRef, inject, input, signal, viewChild } from '@angular/core';

const STAY = 2000;

/**
 * Shows pictures one after the other while it is in sight, up to the last one or, with `ring`, without an end. The user can swipe at any
 * time.
 */
@Component({ selector: 'slide-show', templateUrl: './slideShow.html', styleUrl: './slideShow.scss' })
export class SlideShow {
  readonly pictures = input.required<string[]>();
  readonly ring = input(false, { transform: booleanAttribute });
  /** The position of the picture that is shown. */
  readonly current = signal(0);

  /** A ring has copies of the last picture at its start and of the first one at its end, so that it can scroll on in both directions. */
  protected readonly row = computed(() => {
    const pictures = this.pictures();
    return this.ring() ? [...pictures.slice(-1), ...pictures, ...pictures.slice(0, 1)] : pictures;
  });

  /** Whether all pictures may load. At first only the first one does, so that the others don't delay the page. */
  protected readonly complete = signal(false);
  protected readonly blank = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private timer?: ReturnType<typeof setTimeout>;
  private inSight = false;
  private ended = false;

  constructor() {
    const sight = new IntersectionObserver(changes => {
      this.inSight = !!changes.at(-1)?.isIntersecting;
      if (this.inSight) {
        this.show(this.current());
      }
      this.wait();
    });
    const fetching = setTimeout(() => this.complete.set(true), STAY / 2);
    afterNextRender(() => sight.observe(this.strip().nativeElement));
    effect(() => {
      this.ended ||= !this.ring() && this.current() === this.pictures().length - 1;
      this.wait();
    });
    inject(DestroyRef).onDestroy(() => {
      sight.disconnect();
      clearTimeout(this.timer);
      clearTimeout(fetching);
    });
  }

  protected scrolled(): void {
    const { scrollLeft, clientWidth } = this.strip().nativeElement;
    if (!clientWidth) {
      return; // the page was left while the pictures slid
    }
    const place = scrollLeft / clientWidth - Number(this.ring());
    const count = this.pictures().length;
    const current = (Math.round(place) + count) % count;
    this.current.set(current);
    if (place < -0.99 || place > count - 0.01) {
      this.show(current);
    }
    this.wait();
  }

  private wait(): void {
    clearTimeout(this.timer);
    if (this.inSight && !this.ended) {
      this.timer = setTimeout(() => this.show(this.current() + 1, 'smooth'), STAY);
    }
  }

  private show(position: number, behavior: ScrollBehavior = 'instant'): void {
    const strip = this.strip().nativeElement;
    strip.scrollTo({ left: (position + Number(this.ring())) * strip.clientWidth, behavior });
  }
}
