import { Component, input, output } from '@angular/core';

/** A switch between two words, whose knob lies on the selected one. The page decides what a tap does. */
@Component({
  selector: 'two-way',
  template: `
    <button type="button" role="switch" [attr.aria-label]="label() || words()[0]" [attr.aria-checked]="!second()" (click)="toggled.emit()">
      <span>{{ words()[0] }}</span><span>{{ words()[1] }}</span>
    </button>
  `,
  styles: `
    :host { display: block; flex: none; }
    button {
      display: flex; position: relative; align-items: center; height: var(--touch); padding: 0 0.32rem;
      border-radius: calc(var(--touch) / 2); background: var(--ground); color: var(--text-soft); font-size: var(--size-body);
    }
    span { position: relative; width: 3.84rem; text-align: center; transition: color 300ms; }
    button::before {
      position: absolute; inset: 0.32rem auto 0.32rem 0.32rem; width: 3.84rem; border-radius: inherit; background: var(--card);
      box-shadow: 0 1px 3px rgb(16 24 36 / 20%); content: ''; transition: transform 300ms;
    }
    [aria-checked='false']::before { transform: translate(3.84rem); }
    [aria-checked='true'] :first-child, [aria-checked='false'] :last-child { color: var(--accent); }
  `,
})
export class TwoWay {
  readonly words = input.required<readonly [string, string]>();
  readonly second = input.required<boolean>();
  /** What it means that the first word is selected, for screen readers. */
  readonly label = input('');
  readonly toggled = output();
}
