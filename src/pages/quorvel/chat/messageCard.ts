import { Component, input, output } from '@angular/core';
import { type LabelLine, LabelLines } from '#components/labelLines';

export interface Card {
  title?: string | null;
  text?: string | null;
  lines: LabelLine[];
}

/** One message of a list, with its time above it if given. Messages that the app doesn't know have no card, only an empty frame. */
@Component({
  selector: 'message-card',
  template: `
    @if (time()) {
      <time>{{ time() }}</time>
    }
    <article class="card">
      @if (card(); as card) {
        <h2>{{ card.title }}</h2>
        @if (card.text) {
          <p>{{ card.text }}</p>
        }
        <label-lines [lines]="card.lines" />
        <button type="button" (click)="open.emit()">查看详情</button>
      }
    </article>
  `,
  styles: `
    :host { display: block; }
    time {
      display: block; width: fit-content; margin: var(--gap) auto 0; padding: 0.16rem var(--gap); border-radius: var(--radius-small);
      background: var(--line); color: var(--text-soft); font-size: var(--size-small);
    }
    article { padding-bottom: 0; min-height: 4rem; }
    h2 { margin: 0; font-size: var(--size-large); font-weight: 600; }
    p { margin: var(--gap-small) 0 0; color: var(--text-soft); overflow-wrap: anywhere; }
    button {
      display: flex; align-items: center; justify-content: space-between; width: 100%; min-height: var(--touch);
      margin-top: var(--gap-small); border-top: 1px solid var(--line);
    }
    button::after {
      width: 0.56rem; height: 0.56rem; margin-right: 0.16rem; border: solid var(--text-faint); border-width: 1.5px 1.5px 0 0; content: '';
      transform: rotate(45deg);
    }
  `,
  imports: [LabelLines],
})
export class MessageCard {
  readonly card = input.required<Card | undefined>();
  readonly time = input<string | null>();

  readonly open = output();
}
