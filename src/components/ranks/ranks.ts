import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { Code } from '#services/codeDictionaries';

/** A podium with the first three names of a ranking. */
@Component({
  selector: 'rank-podium',
  template: `
    <img [src]="'assets/sales-icon/' + picture() + '.png'" alt="" />
    @for (place of [1, 0, 2]; track place) {
      <span [style.grid-column]="$index + 1" [style.margin-top.%]="32 + place * 16">{{ names()[place] }}</span>
    }
  `,
  styles: `
    :host { display: grid; position: relative; grid-template-columns: repeat(3, minmax(0, 1fr)); max-width: 26rem; margin: 0 auto; padding-top: 0.64rem; text-align: center; }
    img { grid-column: 1 / -1; grid-row: 1; display: block; width: 100%; }
    span { position: relative; grid-row: 1; overflow: hidden; min-height: 1.5em; text-overflow: ellipsis; white-space: nowrap; }
  `,
})
export class RankPodium {
  readonly names = input.required<readonly (string | null | undefined)[]>();
  readonly picture = input<'rostrum' | 'rostrum1'>('rostrum');
}

/** A place in a ranking: a medal for the first three, else a number. The user's own place has the accent colour. */
@Component({
  selector: 'rank-badge',
  template: '{{ rank() }}',
  styles: `
    :host {
      display: grid; flex: none; place-items: center; width: 2.4rem; height: 2.4rem; border-radius: 50%;
      background: #dee1ef center / contain no-repeat; font-size: var(--size-small);
    }
    :host(.own) { background-color: #8593cc; color: #fff; }
  `,
  host: { '[class.own]': 'own()', '[style.background]': 'medal()' },
})
export class RankBadge {
  readonly rank = input.required<Code | undefined>();
  readonly own = input(false, { transform: booleanAttribute });
  protected readonly medal = computed(() =>
    (!this.own() && [1, 2, 3].includes(Number(this.rank())) ? `url("assets/sales-icon/rank${this.rank()}.png") center / contain no-repeat` : null));
}

export interface Ranked {
  name: string;
  mark: Code;
}

/** A ranking in the order of its rows, with the user's own place above it. */
@Component({
  selector: 'rank-list',
  template: `
    <rank-podium [names]="names()" />
    @if (myRank(); as mine) {
      <p class="own"><rank-badge own [rank]="mine.rank" />我的排名<b>{{ mine.mark }}</b></p>
    }
    @for (row of list(); track $index) {
      <p><rank-badge [rank]="$index + 1" />{{ row.name }}<b>{{ row.mark }}</b></p>
    }
  `,
  styles: `
    :host { display: block; background: var(--card); }
    p { display: flex; gap: var(--gap); align-items: center; min-height: var(--touch); margin: 0; padding: 0 var(--gap); border-bottom: 1px solid var(--line); }
    .own { background: #f2f4f6; }
    b { margin-left: auto; font-weight: 400; }
  `,
  imports: [RankBadge, RankPodium],
})
export class RankList {
  readonly list = input.required<Ranked[]>();
  readonly myRank = input<{ rank: Code; mark: Code }>();
  protected readonly names = computed(() => this.list().map(({ name }) => name));
}
