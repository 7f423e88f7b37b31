import { booleanAttribute, Component, input, numberAttribute, output } from '@angular/core';

/** A row of a message list: a name, the latest message and its time. */
@Component({
  selector: 'chat-row',
  template: `
    <button type="button" (click)="open.emit()">
      <span class="picture" [class.new]="new()">
        <img [src]="picture()" alt="" />
        @if (count()) {
          <b>{{ count() }}</b>
        }
      </span>
      <span class="text">
        <span class="name">{{ name() }}</span>
        <small>{{ note() }}</small>
        <span class="line">{{ text() }}</span>
      </span>
    </button>
  `,
  styles: `
    :host { display: block; background: var(--card); }
    button { display: flex; gap: var(--gap); align-items: center; width: 100%; padding-left: var(--gap); text-align: start; }
    .picture { position: relative; flex: none; }
    img { display: block; width: 3.84rem; height: 3.84rem; border-radius: 50%; object-fit: cover; }
    b, .new::after { position: absolute; top: 0; right: 0; border-radius: 0.8rem; background: var(--bad); }
    b {
      top: -0.32rem; right: -0.32rem; min-width: 1.6rem; padding: 0 0.4rem; color: #fff; font-size: var(--size-small);
      font-weight: 400; line-height: 1.6rem; text-align: center;
    }
    .new::after { width: 0.8rem; height: 0.8rem; content: ''; }
    .text {
      display: grid; flex: 1; grid-template-columns: 1fr auto; gap: 0 var(--gap-small); align-items: center; min-width: 0;
      min-height: 5.6rem; padding: var(--gap) var(--gap) var(--gap) 0; border-bottom: 1px solid var(--line);
    }
    .name { font-size: var(--size-large); }
    .name, .line { overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
    .line { grid-column: span 2; color: var(--text-soft); }
    .line:empty { display: none; }
    small { color: var(--text-faint); font-size: var(--size-small); }
  `,
})
export class ChatRow {
  readonly picture = input.required<string>();
  readonly name = input.required<string>();
  readonly text = input<string | null | undefined>('');
  readonly note = input<string | null | undefined>('');
  readonly count = input(0, { transform: numberAttribute });
  /** Shows a dot. */
  readonly new = input(false, { transform: booleanAttribute });

  readonly open = output();
}
