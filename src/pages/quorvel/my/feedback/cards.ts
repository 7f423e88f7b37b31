import { Component, input } from '@angular/core';
import { ownLayerCloser } from '#components/dialogBox';
import { PictureRow } from './pictureRow';

/** The answer to a frequent question. */
@Component({
  selector: 'answer-card',
  template: `
    <h2>回复</h2>
    <div>
      <p><span>#回复#</span>{{ question() }}</p>
      <p>{{ answer() }}</p>
      <picture-row [pictures]="imageaurls()" />
    </div>
    <button type="button" class="main-button" (click)="close()">确定</button>
  `,
  styleUrl: './cards.scss',
  imports: [PictureRow],
})
export class AnswerCard {
  readonly question = input('');
  readonly answer = input<string | null>('');
  readonly imageaurls = input<string[] | null>();
  protected readonly close = ownLayerCloser();
}

/** Thanks for feedback that has been sent. */
@Component({
  selector: 'thanks-card',
  template: `
    <button type="button" class="close" aria-label="关闭" (click)="close()"><img src="assets/sales-icon/close-modal-icon.png" alt="" /></button>
    <img class="thumb" src="assets/sales-icon/thumbs-up.png" alt="" />
    <p><img src="assets/sales-icon/love.png" alt="" />您是今天第{{ feedBackNumber() }}位吐槽的呢～</p>
  `,
  styleUrl: './cards.scss',
  host: { class: 'thanks' },
})
export class ThanksCard {
  readonly feedBackNumber = input<number>();
  protected readonly close = ownLayerCloser();
}
