import { booleanAttribute, Component, input, model } from '@angular/core';
import type { Code } from '../api/records';

export interface ChipOption {
  id: Code;
  value: string;
}

/**
 * Options as chips, of which one can be chosen (`value`) or, with `multi`, any number (`values`, in the order of the
 * options). A code counts the same as a number and as a text.
 */
@Component({
  selector: 'choice-chips',
  template: `
    @for (option of options(); track option.id) {
      <button type="button" [attr.aria-pressed]="isChosen(option)" (click)="choose(option)">{{ option.value }}</button>
    }
  `,
  styles: `
    :host { display: flex; flex-wrap: wrap; gap: var(--gap-small); }
    button {
      min-width: 5.6rem; min-height: 2.72rem; padding: 0.32rem var(--gap); border-radius: 1.36rem;
      background: var(--ground); color: var(--text-soft);
    }
    button[aria-pressed='true'] { background: var(--accent); color: #fff; }
  `,
})
export class ChoiceChips {
  readonly options = input.required<readonly ChipOption[]>();
  readonly value = model<Code | null | undefined>('');
  readonly values = model<readonly Code[]>([]);
  readonly multi = input(false, { transform: booleanAttribute });
  /** A second tap on the chosen chip clears it. */
  readonly clearable = input(false, { transform: booleanAttribute });

  protected isChosen({ id }: ChipOption): boolean {
    return (this.multi() ? this.values() : [this.value()]).some(code => String(code) === String(id));
  }

  protected choose(option: ChipOption): void {
    if (this.multi()) {
      const chosen = this.options().filter(other => (other === option) !== this.isChosen(other));
      this.values.set(chosen.map(({ id }) => id));
    } else {
      this.value.set(this.clearable() && this.isChosen(option) ? '' : option.id);
    }
  }
}
