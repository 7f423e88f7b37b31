import { Component, computed, input, Pipe, PipeTransform } from '@angular/core';
import { type Code, intentLevelOptions, labelOf, sameCode } from '#services/codeDictionaries';
import { Gender, IntentLevel } from '#services/codes';

const LEVELS: Record<string, [letter: string, colour: string]> = {
  [IntentLevel.ordered]: ['订', '#54b83b'],
  [IntentLevel.n]: ['N', '#485cc7'],
  [IntentLevel.h]: ['H', '#ff5b5b'],
  [IntentLevel.a]: ['A', '#4d9fff'],
  [IntentLevel.b]: ['B', '#ffa649'],
  [IntentLevel.c]: ['C', '#c0b280'],
  [IntentLevel.defeated]: ['败', '#333f48'],
  [IntentLevel.delivered]: ['交', '#7fd422'],
};

/** A customer's intention level as a letter in a circle. Without a letter there is nothing, or an empty circle in the colour `other`. */
@Component({
  selector: 'level-badge',
  template: '{{ level()[0] }}',
  styles: `
    :host {
      display: inline-grid; flex: none; place-content: center; width: 1.76rem; height: 1.76rem; border-radius: 50%;
      color: #fff; font-size: var(--size-small); line-height: 1;
    }
  `,
  host: { '[style.background]': 'level()[1]' },
})
export class LevelBadge {
  readonly code = input<Code | null | undefined>();
  readonly other = input('');
  protected readonly level = computed(() => LEVELS[String(this.code())] ?? ['', this.other()]);
}

/** Hides the levels "ordered" and "lost", which some lists don't show. With `lost` only "ordered" is hidden. */
@Pipe({ name: 'openLevel' })
export class OpenLevelPipe implements PipeTransform {
  transform(code: Code | null | undefined, lost = false): Code | null | undefined {
    return labelOf(intentLevelOptions, code) || (lost && sameCode(code, IntentLevel.defeated)) ? code : undefined;
  }
}

/** Boy, girl or, for companies, nothing. */
@Component({
  selector: 'gender-icon',
  template: `
    @if (picture(); as picture) {
      <img [src]="picture" alt="" />
    }
  `,
  styles: 'img { display: block; width: 1.28rem; height: 1.28rem; }',
})
export class GenderIcon {
  readonly code = input<Code | null | undefined>();
  protected readonly picture = computed(
    () => ({ [Gender.male]: 'assets/sales-icon/sex-y.png', [Gender.female]: 'assets/sales-icon/sex-x.png' })[String(this.code())],
  );
}
