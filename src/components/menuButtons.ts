import { Component, input, output } from '@angular/core';

/** The buttons below a filter: clear and confirm. */
@Component({
  selector: 'menu-buttons',
  template: `
    <button type="button" class="reset" (click)="cleared.emit()">重置</button>
    <button type="button" (click)="confirmed.emit()">{{ yes() }}</button>
  `,
  styles: `
    :host { display: flex; }
    button { flex: 1; height: 3.84rem; background: var(--accent); color: #fff; font-size: var(--size-large); }
    .reset { background: var(--orange); color: var(--text); }
  `,
})
export class MenuButtons {
  readonly yes = input('确认');
  readonly cleared = output();
  readonly confirmed = output();
}
