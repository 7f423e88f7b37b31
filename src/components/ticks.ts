import { booleanAttribute, Component, computed, inject, input, output, Signal, signal } from '@angular/core';
import { ListBody } from './listBody';

interface Tickable<Row> {
  readonly rows: Signal<readonly Row[]>;
  readonly stale?: Signal<boolean>;
}

/**
 * The ticks of a list's rows. They go with their rows: those of a new answer come unticked, and none counts while the rows
 * aren't those that the user has asked for. `tickable` leaves rows out of "全选".
 */
export function ticks<Row extends object>({ rows, stale }: Tickable<Row>, tickable: (row: Row) => boolean = () => true) {
  const ticked = signal<ReadonlySet<Row>>(new Set());
  const has = (row: Row): boolean => !stale?.() && ticked().has(row);
  return {
    /** In the order of the list. */
    rows: computed(() => rows().filter(has)),
    /** Whether "全选" is ticked. */
    all: computed(() => rows().some(tickable) && rows().filter(tickable).every(has)),
    has,
    set(row: Row, on: boolean) {
      ticked.update(held => new Set(on ? [...held, row] : [...held].filter(other => other !== row)));
    },
    /** Only the rows held now: "全选" says nothing of those that come later. */
    setAll(on: boolean) {
      ticked.set(new Set(on ? rows().filter(tickable) : []));
    },
  };
}

/** A box to tick, with its label beside it. Inside a row that opens something it keeps its taps to itself, unless it is disabled. */
@Component({
  selector: 'tick-box',
  template: `
    <label>
      <input #box type="checkbox" [checked]="checked()" [disabled]="off()" [attr.aria-label]="name() || null" (change)="toggle(box)" />
      <ng-content />
    </label>
  `,
  styles: `
    :host { position: relative; z-index: 1; display: inline-flex; }
    :host(.off) { pointer-events: none; }
    label { display: flex; flex: 1; gap: var(--gap-small); align-items: center; min-width: var(--touch); min-height: var(--touch); overflow-wrap: anywhere; }
    input {
      flex: none; width: 1.6rem; height: 1.6rem; margin: 0; appearance: none;
      background: url('/assets/sales-icon/chebox-false.png') center / contain no-repeat;
    }
    input:checked { background-image: url('/assets/sales-icon/chebox-true.png'); }
    :host(.one) input { background-image: url('/assets/sales-icon/choose2.png'); }
    :host(.one) input:checked { background-image: url('/assets/sales-icon/choose1.png'); }
    input:disabled { opacity: 0.6; }
  `,
  host: { '[class.one]': 'one()', '[class.off]': 'off()' },
})
export class TickBox {
  readonly checked = input(false);
  readonly checkedChange = output<boolean>();
  readonly disabled = input(false);
  /** What the box is for, where no label says so. */
  readonly name = input('');
  /** Only one of the boxes can be ticked: they are round. */
  readonly one = input(false, { transform: booleanAttribute });
  private readonly list = inject(ListBody, { optional: true });
  protected readonly off = computed(() => this.disabled() || !!this.list?.list()?.stale());

  /** The box ends up as the page has it: "全选" changes nothing if no row can be ticked. */
  protected toggle(box: HTMLInputElement): void {
    this.checkedChange.emit(box.checked);
    setTimeout(() => (box.checked = this.checked()));
  }
}
