import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Pictures } from '#data/pictures';
import { PictureSlot } from './pictureSlot';

@Component({
  template: `
    @for (picture of pictures(); track $index) {
      <picture-slot removable [address]="picture" (addressChange)="remove($index)" />
    }
  `,
  imports: [PictureSlot],
})
class Album {
  readonly pictures = signal(['/a.jpg', '/a.jpg', '/b.jpg']);

  protected remove(slot: number): void {
    this.pictures.update(pictures => pictures.filter((_, place) => place !== slot));
  }
}

it('slots show the pictures that the page holds, of which a double tap removes one', async () => {
  TestBed.configureTestingModule({ providers: [{ provide: Pictures, useValue: {} }] });
  const fixture = TestBed.createComponent(Album);
  await fixture.whenStable();
  const album: HTMLElement = fixture.nativeElement;
  for (let tap = 1; tap <= 2; tap++) {
    album.querySelector<HTMLElement>('.remove')!.click();
    await fixture.whenStable();
  }
  expect([...album.querySelectorAll('img')].map(picture => picture.getAttribute('src'))).toEqual(['/a.jpg', '/b.jpg']);
});
