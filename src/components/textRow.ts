import { afterRenderEffect, booleanAttribute, Component, ElementRef, input, output, viewChild } from '@angular/core';
import { FormRow } from './formRow';

/**
 * A form row with a text field. If the record lacks the value, it stays missing until something is typed. While the field is disabled its
 * text shows outside it, since the field would cut off a long one and can't be scrolled.
 */
@Component({
  selector: 'text-row',
  template: `
    <form-row [label]="label()" [required]="required()" text="{{ value() }}">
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
    :host ::ng-deep input:enabled ~ output { display: none; }
    :host ::ng-deep input[disabled] ~ output { color: var(--text-faint); }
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

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The value of a number field lacks a point at its end: writing it back would delete the point that the user has just typed.
    afterRenderEffect(() => {
      const field = this.field().nativeElement;
      const text = String(this.value() ?? '');
      const isSame = this.type() === 'number' && field.value && text ? Number(field.value) === Number(text) : field.value === text;
      if (!isSame) {
        field.value = text;
      }
    });
  }
}
