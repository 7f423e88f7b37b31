import { Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';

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

/** Badges of the tab bar, and changes of tab that pages ask for. */
@Injectable({ providedIn: 'root' })
export class TabService {
  /** Shown on the tab "我的". */
  readonly mineBadge = signal(0);
  /** The dot on the personal page's entry of the operation guide. */
  readonly operationBadge = signal(false);
  /** Whether the first tab that the bar offers is selected: from there the back button leaves the app. */
  onFirst = () => false;
  /** The tab frame selects the tab whose index arrives. */
  readonly tabChange = new Subject<number>();

  changeTabInContainerPage(index: number): void {
    this.tabChange.next(index);
  }
}

/** Whether the feedback float button may be shown. */
@Injectable({ providedIn: 'root' })
export class FloatButtonState {
  readonly show = signal(true);
  /** The user has closed the button in this run of the app. */
  readonly close = signal(false);
  /** The feedback pages on show: the button, which leads to them, would only cover them. */
  private readonly pages = new Set<object>();

  pageEnters(page: object): void {
    this.pages.add(page);
    this.follow();
  }

  pageLeaves(page: object): void {
    if (this.pages.delete(page)) {
      this.follow();
    }
  }

  private follow(): void {
    if (!this.close()) {
      this.show.set(!this.pages.size);
    }
  }
}
