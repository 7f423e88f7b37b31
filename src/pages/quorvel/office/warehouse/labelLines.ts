import { Component, input } from '@angular/core';

export interface Toned {
  text: string;
  tone?: 'orange' | 'green' | 'red' | 'blue';
}

export interface LabelLine {
  label: string;
  values: Toned[];
}

/** What the back end has left out stays empty. A label without a colon of its own gets one. */
export const line = (label: string, ...values: (Toned | string | number | null | undefined)[]): LabelLine => ({
  label: label.endsWith('：') ? label : `${label}:`,
  values: values.map(value => (typeof value === 'object' && value ? value : { text: String(value ?? '') })),
});

/** The fields of a row, a line each; the last value of a line is cut where it is too long. */
@Component({
  selector: 'label-lines',
  template: `
    @for (line of lines(); track line.label) {
      <span class="line">
        {{ line.label }}
        @for (value of line.values; track $index) {
          <span [class]="value.tone">{{ value.text }}</span>
        }
      </span>
    }
  `,
  styles: `
    :host { display: block; }
    .line { display: flex; gap: var(--gap-small); color: var(--text-soft); white-space: nowrap; }
    .line > span { color: var(--text); }
    .line > :last-child { overflow: hidden; text-overflow: ellipsis; }
    .line > .orange { color: #ffa649; }
    .line > .green { color: #54b83b; }
    .line > .red { color: #ff5b5b; }
    .line > .blue { color: #485cc7; }
  `,
})
export class LabelLines {
  readonly lines = input.required<readonly LabelLine[]>();
}
