import { Component, computed, input } from '@angular/core';
import type { Code } from '#services/codeDictionaries';

/** A rating of up to five stars. */
@Component({
  selector: 'star-rating',
  template: `
    @for (colour of colours(); track $index) {
      <img [src]="'assets/sales-icon/starLevel-' + colour + '.png'" alt="" />
    }
  `,
  styles: `
    :host { display: inline-flex; }
    img { width: 1.44rem; }
  `,
  host: { role: 'img', '[attr.aria-label]': `count() + '星'` },
})
export class StarRating {
  readonly stars = input<Code | null>();

  protected readonly count = computed(() => Math.min(5, Math.max(0, Math.round(Number(this.stars()) || 0))));
  protected readonly colours = computed(() => Array.from({ length: 5 }, (_, place) => (place < this.count() ? 'yellow' : 'gray')));
}
