import { Injectable } from '@angular/core';
import { scaled } from '#platform/web';

/**
 * Shrinks a picture below a size. It searches for one number by bisection, used both as the scale and as the JPEG quality. Each
 * call starts with the result of the last one, which mostly fits the next photo of the same camera.
 */
@Injectable({ providedIn: 'root' })
export class PhotoCompressService {
  nextQ = 0.5;
  maxQ = 1;
  minQ = 0;
  maxSize = 1.9 * 1024 * 1024;
  minSize = 0;

  compress(file: File | undefined, callback: (picture: Blob) => void, maxSize = this.maxSize, minSize = this.minSize): void {
    if (!file?.type.startsWith('image')) {
      return;
    }
    this.imgBase64(file, (_picture, drawing) => {
      const picture = this.dataUrlToFile(drawing.toDataURL(file.type, this.nextQ));
      if (picture.size > maxSize) {
        this.maxQ = this.nextQ;
        this.nextQ = (this.nextQ + this.minQ) / 2;
      } else if (picture.size < minSize) {
        this.minQ = this.nextQ;
        this.nextQ = (this.nextQ + this.maxQ) / 2;
      } else {
        callback(picture);
        return;
      }
      this.compress(file, callback, maxSize, minSize);
    });
  }

  dataUrlToFile(dataUrl: string): Blob {
    const [head, data] = dataUrl.split(',');
    const bytes = Uint8Array.from(atob(data), character => character.charCodeAt(0));
    return new Blob([bytes], { type: head.slice(head.indexOf(':') + 1, head.indexOf(';')) });
  }

  /** Draws a picture file, scaled by `nextQ`. */
  imgBase64(file: Blob, callback: (picture: HTMLImageElement, drawing: HTMLCanvasElement) => void): void {
    show(file, picture => callback(picture, scaled(picture, this.nextQ)));
  }
}

/**
 * Loads a picture and calls back with it as a PNG data address. If it can't be loaded, the callback is never called. A copy in the
 * browser's cache won't do: if a page has shown the picture, it came without the permission to draw it.
 */
export async function imageUrlToDataUrl(address: string, callback: (dataUrl: string) => void): Promise<void> {
  const file = await fetch(address, { cache: 'reload' }).then(answer => answer.blob()).catch(() => undefined);
  if (file) {
    show(file, picture => callback(scaled(picture, 1).toDataURL('image/png')));
  }
}

function show(file: Blob, loaded: (picture: HTMLImageElement) => void): void {
  const picture = new Image();
  picture.onload = () => {
    URL.revokeObjectURL(picture.src);
    loaded(picture);
  };
  picture.src = URL.createObjectURL(file);
}
