import { Component, input, output } from '@angular/core';

/** The content of a page that asks for a picture: an example, and buttons for the camera and the album. */
@Component({
  selector: 'picture-ways',
  template: `
    <h2>{{ title() }}</h2>
    <p>{{ hint() }}</p>
    <img [src]="drawing()" alt="" />
    <div class="buttons">
      <button type="button" class="main-button" (click)="shoot.emit()">开始拍摄</button>
      <button type="button" class="main-button second" (click)="album.emit()">从相册上传</button>
    </div>
  `,
  styleUrl: './pictureWays.scss',
})
export class PictureWays {
  readonly title = input.required<string>();
  readonly hint = input.required<string>();
  readonly drawing = input.required<string>();
  readonly shoot = output();
  readonly album = output();
}
