import { ApplicationRef, inject, Injectable } from '@angular/core';
import { loadingController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-loading.js';
import type { Spinner } from 'spin.js';
import { Navigation } from '../navigation/navigation';
import type { PageStack } from '../navigation/pageStack';

/**
 * Busy indicators: a modal one over the whole screen, and partial ones over an element or a page's content. Nothing in the app
 * calls the methods of the partial ones.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  /** The open modal indicators, as promises: one may be closed before it has been created. */
  private readonly open = new Set<Promise<HTMLIonLoadingElement>>();
  /** The work that `during` waits for, each with the page that started it. */
  private readonly works = new Map<Promise<unknown>, PageStack | undefined>();
  private endWorks = () => {};
  private spinner?: Promise<Spinner>;
  private readonly app = inject(ApplicationRef);
  private readonly navigation = inject(Navigation);
  private covers: { tab: number; loadingDiv: HTMLElement }[] = [];

  /** Shows a modal indicator, and returns the function that ends it. */
  loadingStart(content = '加载中...'): () => void {
    defineCustomElement();
    const indicator = loadingController.create({ spinner: 'dots', message: content }).then(async element => {
      await element.present();
      return element;
    });
    this.open.add(indicator);
    return () => {
      if (this.open.delete(indicator)) {
        void indicator.then(element => element.dismiss());
      }
    };
  }

  /** Ends every modal indicator, as at the end of a session. */
  loadingEnd(): void {
    for (const indicator of this.open) {
      void indicator.then(element => element.dismiss());
    }
    this.open.clear();
    this.works.clear();
  }

  /**
   * Shows a modal indicator until the work has ended. Works that run at the same time share one.
   * If a notification has opened another page meanwhile, the promise stays pending until the user is back on the first one.
   */
  async during<T>(work: Promise<T>, content?: string): Promise<T> {
    const page = this.navigation.stack?.top;
    if (!this.works.size) {
      this.endWorks = this.loadingStart(content);
    }
    this.works.set(work, page);
    try {
      return await work;
    } finally {
      // if `loadingEnd` has removed it, the user has signed out: an open indicator is the next user's
      if (this.works.delete(work)) {
        if (!this.works.size) {
          this.endWorks();
        }
        const isPartOfMore = [...this.works.values()].includes(page);
        if (!isPartOfMore) {
          await page?.shown();
        }
      }
    }
  }

  /** Whether a modal indicator covers the screen. */
  get isOpen(): boolean {
    return this.open.size > 0;
  }

  /** Waits until no modal indicator covers the screen, and the page below shows the result. */
  async ended(): Promise<void> {
    for (const indicator of this.open) {
      await (await indicator).onDidDismiss();
    }
    await this.app.whenStable();
  }

  /** Moves the shared line spinner into an element. */
  loadingStartPart(elementId: string): void {
    this.loadingEndPart();
    this.spinner = import('spin.js').then(
      ({ Spinner }) =>
        new Spinner({
          lines: 11, length: 47, width: 8, radius: 42, scale: 0.2, corners: 1, speed: 2, rotate: 29,
          animation: 'spinner-line-fade-quick', color: '#7d7d7d', className: 'spinner',
        }),
    );
    const target = document.getElementById(elementId);
    const mine = this.spinner;
    void mine.then(spinner => target && this.spinner === mine && spinner.spin(target));
  }

  loadingEndPart(): void {
    void this.spinner?.then(spinner => spinner.stop());
    this.spinner = undefined;
  }

  /** Covers the part of a page that bears the class `data_loading`. */
  dataLoadingStart(tagName: string, tab = 0): void {
    const target = document.querySelector(`${tagName} .data_loading`);
    if (target) {
      const cover = document.createElement('div');
      this.setStyle(cover, tab);
      target.append(cover);
    }
  }

  dataLoadingEnd(_tagName: string, tab = 0): void {
    this.covers.filter(cover => cover.tab === tab).forEach(cover => cover.loadingDiv.remove());
    this.covers = this.covers.filter(cover => cover.tab !== tab);
  }

  setStyle(element: HTMLElement, tab: number): void {
    element.classList.add('loading-div', String(tab));
    this.covers.push({ tab, loadingDiv: element });
  }
}
