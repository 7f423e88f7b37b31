import type { WritableSignal } from '@angular/core';

/** Puts what the user enters into the record of a form. */
export const changeIn = <T extends object>(record: WritableSignal<T>) => (values: Partial<T>): void =>
  record.update(held => ({ ...held, ...values }));
