import { Component, input } from '@angular/core';

export interface Toned {
  text: string;
  tone?: 'orange' | 'green' | 'red' | 'blue' | 'warn' | 'bad';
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

/** The fields of a record, a line each. The last value of a line wraps where it is long. */
@Component({
  selector: 'label-lines',
  template: `
    @for (line of lines(); track line.label) {
      <span class="line">
        <span class="label">{{ line.label }} </span>
        @for (value of line.values; track $index) {
          <span [class]="value.tone">{{ value.text }}</span>
        }
      </span>
    }
  `,
  styles: `
    :host { display: block; }
    .line { display: flex; gap: var(--gap-small); }
    .line > * { flex: none; }
    .line > :last-child { flex: 1; min-width: 0; overflow-wrap: anywhere; white-space: pre-line; }
    .label { color: var(--text-soft); }
    .orange { color: #ffa649; }
    .green { color: #54b83b; }
    .red { color: #ff5b5b; }
    .blue { color: #485cc7; }
    .warn { color: var(--warn); }
    .bad { color: var(--bad); }
  `,
})
export class LabelLines {
  readonly lines = input.required<readonly LabelLine[]>();
}
