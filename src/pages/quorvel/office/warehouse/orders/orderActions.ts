import { Component, inject, input } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { Submit } from '#data/submit';
import { formatDateByPattern } from '#services/dates';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

export interface OrderAction {
  label: string;
  question: string;
  /** Returns a warning if it can't be sent. */
  missing?(): string | undefined;
  send(): Promise<ApiResponse>;
  /** It refuses or ends the order. */
  bad?: boolean;
}

/** The present time in the form of orders and receipts: 14 digits. */
export const timeStamp = () => formatDateByPattern(new Date(), 'YYYYmmddHHMMSS');

/** The buttons of an order. After a success the page closes. Whatever the answer, the list below reloads. */
@Component({
  selector: 'order-actions',
  template: `
    @for (action of actions(); track action.label) {
      <button type="button" class="main-button" [class.bad]="action.bad" [class.save]="!action.bad" [class.ready]="!action.missing?.()" (click)="take(action)">
        {{ action.label }}
      </button>
    }
  `,
  styles: `
    :host { display: flex; gap: var(--gap); padding: var(--gap-small) var(--gap); background: var(--card); }
    :host:empty { display: none; }
    .main-button { flex: 1; margin: 0; }
    .bad { background: var(--bad); }
  `,
})
export class OrderActions {
  readonly actions = input.required<readonly OrderAction[]>();

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected readonly take = oneAtATime(async ({ question, missing, send }: OrderAction) => {
    if (!(await ask(question))) {
      return;
    }
    const warning = missing?.();
    if (warning) {
      toast.warn(warning);
      return;
    }
    this.stack.handBack({ changed: true }); // even if the answer is lost, the server may have accepted the step
    if (await this.submit.send(send(), { refusal: 'warn', always: true })) {
      toast.success('操作成功');
      await this.stack.closeAfter(0);
    }
  });
}
