import { Component, input } from '@angular/core';

export interface CardLine {
  label: string;
  value?: string | null;
  colour?: 'warn' | 'bad';
}

/** Labels with what they stand for, one below the other. */
@Component({
  selector: 'card-lines',
  template: `
    <dl>
      @for (line of lines(); track line.label) {
        <div><dt>{{ line.label }}</dt><dd [class]="line.colour">{{ line.value }}</dd></div>
      }
    </dl>
  `,
  styles: `
    dl { margin: 0; }
    div { display: flex; margin: var(--gap-small) 0; }
    dt { flex: none; color: var(--text-soft); }
    dd { flex: 1; min-width: 0; margin: 0; overflow-wrap: anywhere; white-space: pre-line; }
    .warn { color: var(--warn); }
    .bad { color: var(--bad); }
  `,
})
export class CardLines {
  readonly lines = input.required<CardLine[]>();
}
