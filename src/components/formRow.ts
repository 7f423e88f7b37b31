import { booleanAttribute, Component, input } from '@angular/core';

/** A row of a form: its label, and the controls that the page puts in, beside it or, with `below`, under it. */
@Component({
  selector: 'form-row',
  template: `
    <label>
      <span>{{ label() }}@if (required()) {<em>*</em>}@if (note()) {<small>{{ note() }}</small>}</span>
      <ng-content select="input, textarea" />
      @if (text() !== undefined || hint()) {<output [class.hint]="!text()">{{ hint() }} {{ text() }}</output>}
    </label>
    <ng-content />
  `,
  styleUrl: './formRow.scss',
  host: { '[class.below]': 'below()' },
})
export class FormRow {
  readonly label = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  /** Follows the label in small letters, such as "(多选)". */
  readonly note = input('');
  readonly below = input(false, { transform: booleanAttribute });
  /** A value that can't be edited. */
  readonly text = input<string | number | null>();
  /** Shown before the value, or alone while there is none. */
  readonly hint = input('');
}

/** A row whose value is chosen elsewhere: in a picker or on another page. The page listens to `click`. */
@Component({
  selector: 'pick-row',
  template: `
    <button type="button" [disabled]="disabled()">
      <span>{{ label() }}@if (required()) {<em>*</em>}</span>
      <output [class.hint]="!value()">{{ value() || hint() }}</output>
      <i></i>
    </button>
  `,
  styleUrl: './formRow.scss',
  styles: ':host(.off), :host-context(fieldset:disabled) { pointer-events: none; }',
  host: { '[class.off]': 'disabled()' },
})
export class PickRow {
  readonly label = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly value = input<string | number | null | undefined>('');
  readonly hint = input('选择');
  readonly disabled = input(false);
}
