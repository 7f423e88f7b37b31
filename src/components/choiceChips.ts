import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import type { Code, Option } from '#services/codeDictionaries';
import { FormRow } from './formRow';

/**
 * Options as chips, of which one can be chosen (`value`) or, with `multi`, any number (`values`, in the order of the
 * options). A code counts the same as a number and as a text. An option without a text doesn't show, but stays chosen.
 */
@Component({
  selector: 'choice-chips',
  template: `
    @for (option of options(); track option.id) {
      @if (option.value) {
        <button type="button" [attr.aria-pressed]="isChosen(option)" (click)="choose(option)">{{ option.value }}</button>
      }
    }
  `,
  styles: `
    :host { display: flex; flex-wrap: wrap; gap: var(--gap-small); }
    button {
      min-width: 4.8rem; min-height: 3.04rem; padding: 0.32rem var(--gap); border-radius: 1.52rem;
      background: var(--ground); color: var(--text-soft);
    }
    button[aria-pressed='true'] { background: var(--accent); color: #fff; }
  `,
  host: { role: 'group', '[attr.aria-label]': 'row?.label()' },
})
export class ChoiceChips<Id extends Code = Code> {
  readonly options = input.required<readonly Option<Id>[]>();
  readonly value = input<Code | null>();
  readonly valueChange = output<Id | ''>();
  readonly values = input<readonly Code[]>([]);
  readonly valuesChange = output<Id[]>();
  readonly multi = input(false, { transform: booleanAttribute });
  /** A second tap on the chosen chip clears it. */
  readonly clearable = input(false, { transform: booleanAttribute });

  protected readonly row = inject(FormRow, { optional: true });

  protected isChosen({ id }: Option): boolean {
    return (this.multi() ? this.values() : [this.value()]).some(code => String(code) === String(id));
  }

  protected choose(option: Option<Id>): void {
    if (this.multi()) {
      const chosen = this.options().filter(other => (other === option) !== this.isChosen(other));
      this.valuesChange.emit(chosen.map(({ id }) => id));
    } else {
      this.valueChange.emit(this.clearable() && this.isChosen(option) ? '' : option.id);
    }
  }
}
