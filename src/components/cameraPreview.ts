import { afterNextRender, Component, DestroyRef, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { phone, type PreviewOptions } from '#platform/phone';
import { atEnd } from '#services/restart';

/** The phone has one preview: each start and stop waits for the one before. */
let previous = Promise.resolve();
/** The preview that the phone has refused to start. */
let refused: PreviewOptions | undefined;

function inTurn(step: () => Promise<void>): Promise<void> {
  previous = previous.then(step).catch(() => {}); // if the camera didn't start, taking a picture fails, and the page shows that
  return previous;
}

function start(options: PreviewOptions): Promise<void> {
  return inTurn(async () => {
    refused = options;
    await phone.camera.startPreview(options);
    refused = undefined;
  });
}

/**
 * A picture of what the camera sees now, once it runs. A camera that the phone has refused is started instead, since the user may
 * have allowed it by now: then there is no picture yet.
 */
export async function takePreview(options: { width: number; height: number; quality: number }): Promise<string | undefined> {
  await previous;
  try {
    return await phone.camera.takePreview(options);
  } catch (failure) {
    if (!refused) {
      throw failure;
    }
  }
  await start(refused);
  if (refused) {
    throw new Error('请先允许桐桐助手使用相机');
  }
  return undefined;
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
    :root.see-through { --ion-background-color: transparent; }
    :root ion-content.see-through { --background: transparent; }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class CameraPreview {
  readonly camera = input.required<'front' | 'rear'>();

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let grounds: (Element | null)[] = [];
    inject(DestroyRef).onDestroy(() => grounds.forEach(ground => ground?.classList.remove('see-through')));
    afterNextRender(() => {
      grounds = [document.documentElement, place.closest('ion-content')];
      grounds.forEach(ground => ground?.classList.add('see-through'));
      const { x, y, width, height } = place.getBoundingClientRect();
      const [left, top] = [Math.floor(x), Math.floor(y)]; // the plugin takes whole numbers only
      const size = { width: Math.ceil(x + width) - left, height: Math.ceil(y + height) - top };
      void start({ camera: this.camera(), x: left, y: top, ...size });
    });
    atEnd(() => inTurn(() => {
      refused = undefined;
      return phone.camera.stopPreview();
    }));
  }
}
