import { booleanAttribute, Component, input, output } from '@angular/core';
import { regionChoice } from '#data/regions';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PickRow } from './formRow';

/** The names of a region, as records store them. */
export interface RegionNames {
  province: string;
  city: string;
  county: string;
}

/** The region as one text, empty if one of the names is missing. */
export function regionText({ province, city, county }: { [part in keyof RegionNames]?: string | null }): string {
  return province && city && county ? `${province} ${city} ${county}` : '';
}

/** A row for province, city and county. */
@Component({
  selector: 'region-row',
  template: `
    <pick-row [label]="label()" [required]="required()" [value]="value()" [hint]="hint()" [disabled]="disabled()" (click)="choose()" />
  `,
  styles: `
    :host { display: block; }
    :host:not(:first-child) { border-top: 1px solid var(--line); }
  `,
  imports: [PickRow],
})
export class RegionRow {
  readonly label = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly value = input('');
  readonly hint = input('选择');
  readonly disabled = input(false);
  readonly chosen = output<RegionNames>();

  private readonly regions = regionChoice();

  protected readonly choose = oneAtATime(async () => {
    const region = this.disabled() ? undefined : await this.regions.choose({});
    if (region) {
      this.chosen.emit({ province: region.province.value, city: region.city.value, county: region.area.value });
    }
  });
}
