import { Component, input } from '@angular/core';
import { phone } from '#platform/phone';
import type { Media } from './media';

/** Pictures, recordings and videos, each kind in a row of its own. */
@Component({
  selector: 'media-rows',
  template: `
    @let files = media();
    @if (files?.imgs?.length) {
      <div>
        @for (url of files?.imgs; track $index) {
          <button type="button" aria-label="查看图片" (click)="seePic(files?.imgs ?? [], $index)"><img [src]="url" alt="" /></button>
        }
      </div>
    }
    @for (url of files?.audios; track $index) {
      <audio controls>
        <source [src]="url" type="audio/ogg" />
        <source [src]="url" type="audio/mpeg" />
      </audio>
    }
    @if (files?.videos?.length) {
      <div>
        @for (url of files?.videos; track $index) {
          <video controls autoplay playsinline [muted]="true"><source [src]="url" type="video/mp4" /></video>
        }
      </div>
    }
  `,
  styles: `
    :host { display: grid; flex: 1; gap: var(--gap-small); min-width: 0; }
    :host:empty { display: none; }
    div { display: flex; gap: var(--gap-small); overflow-x: auto; }
    button { flex: none; }
    img { display: block; width: 27.2vw; height: 27.2vw; border-radius: var(--radius-small); object-fit: cover; }
    audio { width: 100%; }
    video { flex: none; width: 53.333vw; height: 53.333vw; border-radius: var(--radius-small); background: #000; }
  `,
})
export class MediaRows {
  readonly media = input<Partial<Media>>();

  protected seePic(pictures: string[], place: number): void {
    phone.camera.view(pictures, place);
  }
}
