import { Injectable } from '@angular/core';

/** The root font size, which scales the whole layout with the screen's width. */
@Injectable({ providedIn: 'root' })
export class FontSizeService {
  fontSize = 12.5;

  /** At a width of 375 pixels the root size is `size` pixels. */
  setFontSize(size: number): void {
    document.documentElement.style.fontSize = `${(size * 100) / 375}vw`;
  }

  resize(size: number): void {
    this.fontSize = size;
    this.setFontSize(size);
    localStorage.setItem('fontSize', String(size));
  }

  getFontSizeFormLocal(): void {
    this.fontSize = parseFloat(localStorage.getItem('fontSize') ?? '') || this.fontSize;
    this.setFontSize(this.fontSize);
  }
}
