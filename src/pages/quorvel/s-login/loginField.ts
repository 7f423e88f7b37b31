import { Component, input, model, signal } from '@angular/core';

/** A field of the sign-in forms, with a button that clears the text or shows the password. */
@Component({ selector: 'login-field', templateUrl: './loginField.html', styleUrl: './loginField.scss' })
export class LoginField {
  readonly value = model.required<string>();
  readonly label = input.required<string>();
  readonly type = input<'text' | 'tel' | 'password'>('text');
  readonly maxlength = input<number>();
  /** Tells the phone what it can fill in. */
  readonly autocomplete = input.required<HTMLInputElement['autocomplete']>();

  protected readonly shown = signal(false);
}
