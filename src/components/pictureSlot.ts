import { Component, inject, input, model } from '@angular/core';
import { Pictures, PictureSource } from '#api/shared/pictures';
import { oneAtATime } from '#services/questions/oneAtATime';

/** A place for one picture of a record: a tap takes or chooses one, which is stored before it shows. */
@Component({
  selector: 'picture-slot',
  template: `
    <button type="button" aria-label="上传图片" (click)="choose()">
      @if (address()) {
        <img [src]="address()" alt="" />
      } @else {
        ＋
      }
    </button>
  `,
  styles: `
    :host { display: block; width: 6.4rem; height: 6.4rem; }
    button { width: 100%; height: 100%; border-radius: var(--radius-small); background: var(--ground); color: var(--text-faint); font-size: 2.4rem; }
    img { display: block; width: 100%; height: 100%; border-radius: inherit; object-fit: cover; }
  `,
})
export class PictureSlot {
  readonly address = model<string | undefined>('');
  readonly from = input<PictureSource>('ask');

  private readonly pictures = inject(Pictures);

  protected readonly choose = oneAtATime(async () => {
    const picture = await this.pictures.take(this.from());
    const address = picture && (await this.pictures.upload(picture));
    if (address) {
      this.address.set(address);
    }
  });
}
