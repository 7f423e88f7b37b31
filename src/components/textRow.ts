import { afterRenderEffect, booleanAttribute, Component, ElementRef, input, output, signal, viewChild } from '@angular/core';
import { FormRow } from './formRow';

/** A row with a line of text, which the record may lack: it stays missing until something is typed. */
@Component({
  selector: 'text-row',
  template: `
    <form-row [label]="label()" [required]="required()" [text]="whole()">
      <input
        #field
        [placeholder]="placeholder()"
        [type]="type()"
        [attr.maxlength]="maxlength()"
        [disabled]="disabled()"
        (input)="valueChange.emit(field.value)"
      />
    </form-row>
  `,
  styles: `
    :host { display: block; }
    :host:not(:first-child) { border-top: 1px solid var(--line); }
    input:disabled { position: absolute; width: 1px; opacity: 0; }
    :host:has(input:enabled) ::ng-deep output { display: none; }
    :host:has(input[disabled]) ::ng-deep output { color: var(--text-faint); }
  `,
  imports: [FormRow],
})
export class TextRow {
  readonly value = input<string | number | null>();
  readonly valueChange = output<string>();
  readonly label = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly type = input<'text' | 'tel' | 'number'>('text');
  readonly placeholder = input('添加');
  readonly maxlength = input<number>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /** A field that can't be scrolled would cut its text off. */
  protected readonly whole = signal<string | undefined>(undefined);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // A number's field leaves out a point at its end: what it answers must not be written back while somebody types.
    afterRenderEffect(() => {
      const field = this.field().nativeElement;
      const text = String(this.value() ?? '');
      const isSame = this.type() === 'number' && field.value && text ? Number(field.value) === Number(text) : field.value === text;
      if (!isSame) {
        field.value = text;
      }
      this.whole.set(field.matches(':disabled') ? text : undefined);
    });
  }
}
