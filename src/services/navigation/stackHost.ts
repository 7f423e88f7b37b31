import { Directive, ElementRef, EnvironmentInjector, inject, Injector, signal, Type } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { AngularDelegate } from '@ionic/angular/common';
import { phone } from '#platform/phone';
import { oneAtATime } from '../dialogs/oneAtATime';
import { closeOverlays } from '../dialogs/overlays';
import { AppEvents } from '../events';
import { type PageName, PageStack } from './pageStack';

/** Finds pages by their registered names. */
export abstract class PageTable {
  /** `undefined` for a name that isn't registered. */
  abstract load(name: string): Promise<Type<unknown>> | undefined;
  /** The name under which a page was loaded. */
  abstract nameOf(page: Type<unknown>): PageName | undefined;
}

type PageHook = 'ionViewWillEnter' | 'ionViewDidEnter' | 'ionViewWillLeave' | 'ionViewDidLeave';

/** The pages of one `ion-nav`. */
@Directive({ selector: 'ion-nav[pageStack]' })
export class StackHost {
  readonly pages: PageStack[] = [];
  /** How many pages there are, for templates. */
  readonly depth = signal(0);
  /** Set if the stack is in a modal layer. */
  dismiss?: (result?: unknown) => Promise<void>;

  private readonly nav = inject<ElementRef<HTMLIonNavElement>>(ElementRef).nativeElement;
  private readonly table = inject(PageTable);
  private readonly events = inject(AppEvents);
  /** Pending while pages are opening or closing. */
  private change?: Promise<void>;

  constructor() {
    inject(IonNav); // creates its own delegate, which ours replaces
    this.nav.delegate = this.delegate();
    this.nav.addEventListener('ionNavWillChange', () => {
      if (!this.change) {
        void this.inTurn(() => this.swipe());
      }
    });
    this.nav.addEventListener('ionNavDidChange', () => {
      // Android and browsers have a gesture of their own for the way back: with both the user would go back twice.
      this.nav.swipeGesture = phone.kind === 'ios' && !this.top?.mayLeave && this.top?.backPosition === undefined;
      if (this.top?.leaving && !this.nav.hidden) { // the user has cancelled a swipe back
        this.pages.slice(0, -1).forEach(page => (page.leaving = true));
        this.tell('ionViewWillEnter');
        this.tell('ionViewDidEnter');
      }
    });
  }

  get top(): PageStack | undefined {
    return this.pages.at(-1);
  }

  /** Whether the user sees a page here on which another one can be opened. */
  get settled(): boolean {
    return !!this.top && !this.change && this.top.name !== 'STabsPage';
  }

  /**
   * Opens a page by a name that may come from outside, such as from a notification. Pages use `PageStack.push` instead.
   * Nothing happens if the opener is covered by now, for example after a double tap.
   */
  async open(name: string, params: object = {}, opener?: PageStack): Promise<boolean> {
    const page = this.table.load(name);
    const from = opener ?? this.top;
    return !!page && this.inTurn(async () => {
      const component = await page;
      return from === this.top && !this.nav.hidden && this.nav.push(component, { params, startsFlow: !opener });
    });
  }

  /** Shows the first page, unless the stack has one already, or the page is no longer wanted once it has loaded. */
  async start(name: PageName, wanted: () => boolean): Promise<void> {
    await this.inTurn(async () => {
      const component = await this.table.load(name);
      if (component && !this.top && wanted()) {
        await this.nav.setRoot(component);
      }
    });
  }

  /** Ignores taps while an earlier one still asks the user or closes the page. */
  readonly back = oneAtATime(async () => {
    await this.leaveTo(this.top?.backPosition ?? this.pages.length - 2);
  });

  /**
   * Goes back to a position if the top page's guard allows it. Returns false if `from` is covered or closed. With `uncovers` the dialogs
   * above the stack close first, except for a question that an earlier way back still asks.
   */
  leaveTo(position: number, from = this.top, uncovers = false): Promise<boolean> {
    return this.inTurn(async () => {
      if (from !== this.top) {
        return false;
      }
      if (uncovers) {
        void closeOverlays(this.nav);
      }
      const allowed = !from?.mayLeave || (await from.mayLeave());
      if (allowed && from === this.top) {
        await this.popTo(position);
      }
      return true;
    });
  }

  /** Goes back to the first page if all pages above it may be closed. */
  clear(): Promise<void> {
    return this.inTurn(async () => {
      const { top } = this;
      for (const page of this.pages.slice(1).reverse()) {
        if (!(await page.mayGo())) {
          return;
        }
      }
      if (top === this.top) {
        await this.popTo(0);
      }
    });
  }

  private async popTo(position: number): Promise<void> {
    if (position >= 0) {
      await this.nav.popTo(position);
    } else if (this.dismiss) {
      await this.dismiss();
    } else {
      this.events.publish('tabsRoot'); // a page that was opened by its address has none below
    }
  }

  /** Tells the top page that the whole stack, such as a tab, is shown or hidden. */
  tell(hook: PageHook): void {
    this.nav.lastElementChild?.dispatchEvent(new CustomEvent(hook));
  }

  /** Runs a change of pages after the earlier ones, including those that only animate a page now. */
  private async inTurn<T>(step: () => Promise<T>): Promise<T> {
    while (this.change) {
      await this.change;
    }
    let end = () => {};
    this.change = new Promise(resolve => (end = resolve));
    try {
      return await step();
    } finally {
      this.change = undefined;
      end();
    }
  }

  /** Waits for a change that the stack hasn't started: a swipe back, or a new root page. */
  private swipe(): Promise<unknown> {
    return Promise.race([
      new Promise(ended => this.nav.addEventListener('ionNavDidChange', ended, { once: true })),
      new Promise(givenUp => setTimeout(givenUp, 5000)),
    ]);
  }

  /** Gives each page its own injector, with its `PageStack`. */
  private delegate(): HTMLIonNavElement['delegate'] {
    const delegates = inject(AngularDelegate);
    const environment = inject(EnvironmentInjector);
    const parent = inject(Injector);
    const close = new WeakMap<HTMLElement, () => Promise<void>>();
    return {
      attachViewToDom: async (container: HTMLElement, component: Type<unknown>, props?: { params?: object; startsFlow?: boolean }, classes?: string[]) => {
        const page = new PageStack(this, props?.params ?? {}, this.table.nameOf(component), props?.startsFlow);
        const injector = Injector.create({ providers: [{ provide: PageStack, useValue: page }], parent });
        const delegate = delegates.create(environment, injector);
        this.pages.push(page);
        this.depth.set(this.pages.length);
        const forget = () => {
          page.leaving = true;
          this.pages.splice(this.pages.indexOf(page), 1);
          this.depth.set(this.pages.length);
        };
        const element: HTMLElement = await delegate.attachViewToDom(container, component, {}, classes).catch((failure: unknown) => {
          forget(); // else nothing could be opened on the page below
          container.querySelector(':scope > .ion-page-invisible')?.remove();
          throw failure;
        });
        element.addEventListener('ionViewWillEnter', () => (page.leaving = false));
        element.addEventListener('ionViewWillLeave', () => {
          page.leaving = true;
          page.atRest.set(false);
        });
        element.addEventListener('ionViewDidEnter', () => page.rest());
        element.addEventListener('input', ({ target }) => {
          const field = target as HTMLInputElement;
          if (field.type !== 'checkbox' && field.enterKeyHint !== 'search') {
            page.typed.add(field);
          }
        });
        close.set(element, async () => {
          forget();
          page.goOn();
          this.top?.goOn();
          await delegate.removeViewFromDom(container, element);
        });
        return element;
      },
      removeViewFromDom: async (_container: unknown, element: HTMLElement) => close.get(element)?.(),
    };
  }
}
