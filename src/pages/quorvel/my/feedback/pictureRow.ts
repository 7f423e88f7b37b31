import { Component, input } from '@angular/core';
import { picturesIn } from '#api/records';
import { phone } from '#platform/phone';

/** Small pictures side by side. A tap opens the viewer, from which they can be shared. */
@Component({
  selector: 'picture-row',
  template: `
    @for (address of pictures(); track $index) {
      <button type="button" aria-label="查看图片" (click)="show(address)"><img [src]="address" alt="" /></button>
    }
  `,
  styles: `
    :host { display: flex; flex-wrap: wrap; gap: var(--gap-small); }
    img { display: block; width: 5.6rem; height: 5.6rem; border-radius: var(--radius-small); object-fit: cover; }
  `,
})
export class PictureRow {
  readonly pictures = input([], { transform: picturesIn });

  protected show(address: string): void {
    phone.camera.view([address], 0, true);
  }
}
