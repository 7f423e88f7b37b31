import { Component, computed, input, Pipe, PipeTransform } from '@angular/core';
import { type Code, intentLevelOptions, labelOf, sameCode } from '#services/codeDictionaries';

const LEVELS: Record<string, [letter: string, colour: string]> = {
  15191008: ['订', '#54b83b'],
  15191005: ['N', '#485cc7'],
  15191010: ['H', '#ff5b5b'],
  15191001: ['A', '#4d9fff'],
  15191002: ['B', '#ffa649'],
  15191003: ['C', '#c0b280'],
  15191006: ['败', '#333f48'],
  15191011: ['交', '#7fd422'],
};

/** A customer's intention level as a letter in a circle; other levels show nothing, or an empty circle of the colour `other`. */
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

/** Leaves out the levels of those who have ordered or are lost, which some lists don't show; others do show the `lost`. */
@Pipe({ name: 'openLevel' })
export class OpenLevelPipe implements PipeTransform {
  transform(code: Code | null | undefined, lost = false): Code | null | undefined {
    return labelOf(intentLevelOptions, code) || (lost && sameCode(code, 15191006)) ? code : undefined;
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
    () => ({ 10021001: 'assets/sales-icon/sex-y.png', 10021002: 'assets/sales-icon/sex-x.png' })[String(this.code())],
  );
}
