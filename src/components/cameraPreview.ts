import { afterNextRender, Component, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { phone } from '#platform/phone';
import { atEnd } from '#services/restart';

/** The phone has one preview: each start and stop waits for the one before. */
let previous = Promise.resolve();

function inTurn(step: () => Promise<void>): Promise<void> {
  previous = previous.then(step).catch(() => {}); // a camera that doesn't start refuses the picture, which the page then tells
  return previous;
}

/** A picture of what the camera sees now, once it runs. */
export async function takePreview(options: { width: number; height: number; quality: number }): Promise<string> {
  await previous;
  return phone.camera.takePreview(options);
}

/**
 * The live picture of a camera, for as long as this element is there. The phone shows it behind the web view, in this
 * element's place, so the grounds of the pages are transparent meanwhile. Add it only when the page has come to rest.
 */
@Component({
  selector: 'camera-preview',
  template: '',
  styles: `
    camera-preview { display: block; }
    :root:has(camera-preview) { --ion-background-color: transparent; }
    :root ion-content:has(camera-preview) { --background: transparent; }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class CameraPreview {
  readonly camera = input.required<'front' | 'rear'>();

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const { x, y, width, height } = place.getBoundingClientRect();
      const [left, top] = [Math.floor(x), Math.floor(y)]; // the plugin takes whole numbers only
      const size = { width: Math.ceil(x + width) - left, height: Math.ceil(y + height) - top };
      void inTurn(() => phone.camera.startPreview({ camera: this.camera(), x: left, y: top, ...size }));
    });
    atEnd(() => inTurn(() => phone.camera.stopPreview()));
  }
}
