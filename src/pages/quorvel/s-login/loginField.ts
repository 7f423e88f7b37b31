import { Component, input, model, signal } from '@angular/core';

/** A line of the sign-in forms. It can be emptied while it has the focus, or show its password. */
@Component({ selector: 'login-field', templateUrl: './loginField.html', styleUrl: './loginField.scss' })
export class LoginField {
  readonly value = model.required<string>();
  readonly label = input.required<string>();
  readonly type = input<'text' | 'tel' | 'password'>('text');
  readonly maxlength = input<number>();
  /** What the phone may fill in by itself. */
  readonly autocomplete = input.required<HTMLInputElement['autocomplete']>();

  protected readonly shown = signal(false);
}
