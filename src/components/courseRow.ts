import { Component, input } from '@angular/core';

/** One of the academy's courses. The page adds what stands below its title, and listens to `click`. */
@Component({
  selector: 'course-row',
  template: `
    <button type="button">
      @if (picture(); as address) {
        <img [src]="address" alt="" />
      }
      <span>{{ title() }}</span>
      <small><ng-content /></small>
    </button>
  `,
  styles: `
    :host { display: block; }
    button {
      display: grid; grid-template: 'picture title' auto 'picture text' 1fr / 8.8rem 1fr; gap: 0 var(--gap); width: 100%; text-align: start;
    }
    button::before, img { grid-area: picture; width: 100%; aspect-ratio: 1.6; border-radius: var(--radius-small); object-fit: cover; }
    button::before { background: var(--ground); content: ''; }
    span, small { display: -webkit-box; overflow: hidden; -webkit-box-orient: vertical; -webkit-line-clamp: 2; }
    small { color: var(--text-soft); font-size: var(--size-small); }
  `,
})
export class CourseRow {
  readonly title = input<string | null | undefined>('');
  readonly picture = input<string | null | undefined>('');
}
