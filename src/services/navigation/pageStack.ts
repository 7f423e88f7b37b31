import { Directive, ElementRef, EnvironmentInjector, inject, Injector, signal, Type } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { AngularDelegate } from '@ionic/angular/common';
import { ask } from '../dialogs/ask';
import { oneAtATime } from '../dialogs/oneAtATime';
import { AppEvents } from '../events';

/** The types of all pages by name. They come from `src/app/pageTypes.d.ts`, since this module must not import pages. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Pages {}

export type PageName = keyof Pages;

/** The parameters with which a page is opened: the type of its public field `params`. A page without that field takes none. */
export type ParamsOf<Name extends PageName> = Pages[Name] extends { params: Received<infer Params extends object> } ? Params : Record<string, never>;

/** The pages that can be opened without parameters. */
export type PlainPage = { [Name in PageName]: Record<never, never> extends ParamsOf<Name> ? Name : never }[PageName];

/** The arguments that follow a page's name in `push`. */
type Given<Name extends PageName> = [Name] extends [PlainPage] ? [params?: ParamsOf<Name>] : [params: ParamsOf<Name>];

/** The parameters as the page reads them. Any may be missing, since addresses and notifications open pages without them. */
type Received<Params> = Partial<Params> & { [declared]?: Params };
declare const declared: unique symbol; // only the compiler reads it, in ParamsOf

/**
 * The page's parameters, for a field like `readonly params = pageParams<OrderParams>()`. The type holds what the page is opened with,
 * and the results that pages above it write back. Since those may overwrite a parameter, such as `id`, the page should read what it
 * needs later when it is created.
 */
export const pageParams = <Params extends object>() => inject(PageStack).params as Received<Params>;

/** Finds pages by their registered names. */
export abstract class PageTable {
  /** `undefined` for a name that isn't registered. */
  abstract load(name: string): Promise<Type<unknown>> | undefined;
  /** The name under which a page was loaded. */
  abstract nameOf(page: Type<unknown>): PageName | undefined;
}

/** Opens and closes pages. Each page gets its own one injected. Once the page is covered or closed, its calls do nothing. */
export class PageStack {
  /** The page reads them with `pageParams`. A page above may write its result into them. */
  readonly params: object;
  readonly name?: PageName;
  /** Whether a notification has opened the page. Then it has nothing to do with the page below, which must not change because of it. */
  readonly startsFlow: boolean;
  /** The stack that this page shows inside itself (the selected tab's). */
  readonly inner = signal<StackHost | undefined>(undefined);
  mayLeave?: () => boolean | Promise<boolean>;
  /** The position to which the way back leads, from `positionOf` or `positionUnder`. By default it is the page below. */
  backPosition?: number;
  /** Whether the page is being left. The user may still cancel a swipe back. */
  leaving = false;
  /** Whether the page is fully shown: no other one covers it, and it isn't moving. */
  readonly atRest = signal(false);
  /** The fields in which the user has typed, except for search fields and checkboxes. */
  readonly typed = new Set<HTMLInputElement>();
  private readonly host: StackHost;
  private readonly waiting: (() => void)[] = [];

  constructor(host: StackHost, params: object, name?: PageName, startsFlow = false) {
    this.host = host;
    this.params = params;
    this.name = name;
    this.startsFlow = startsFlow;
  }

  /** 0 for the first page of the stack. */
  get position(): number {
    return this.host.pages.indexOf(this);
  }

  get onTop(): boolean {
    return this.host.top === this && !this.leaving;
  }

  /** Waits until the page is fully shown, be it after the user has come back to it. Returns false if it is closed instead. */
  async shown(): Promise<boolean> {
    if (this.isAwaited) {
      await new Promise<void>(resolve => this.waiting.push(resolve));
    }
    return this.position >= 0;
  }

  /** The stack calls this when the page is fully shown. */
  rest(): void {
    this.leaving = false;
    this.atRest.set(true);
    this.goOn();
  }

  /** The stack calls this when it has lost a page. */
  goOn(): void {
    if (!this.isAwaited) {
      this.waiting.splice(0).forEach(settle => settle());
    }
  }

  private get isAwaited(): boolean {
    return this.position >= 0 && !(this.onTop && this.atRest());
  }

  /** Returns whether the page was opened. */
  push<Name extends PageName>(name: Name, ...[params]: Given<Name>): Promise<boolean> {
    return this.host.open(name, params, this);
  }

  /** Goes back one page, if the page's guard allows it. */
  async back(): Promise<void> {
    if (this.onTop) {
      await this.host.back();
    }
  }

  /** The position of the nearest page with that name below this one. Pages that a notification has covered don't count. */
  positionOf(name: PageName): number | undefined {
    const way = this.host.pages.slice(0, this.position + 1);
    const start = way.map(page => page.startsFlow).lastIndexOf(true);
    const found = way.map((page, position) => page.name === name && position < this.position).lastIndexOf(true);
    return found < Math.max(start, 0) ? undefined : found;
  }

  /** The position under the nearest page with that name, for a way back that closes this page, too. */
  positionUnder(name: PageName): number | undefined {
    const position = this.positionOf(name);
    return position === undefined ? undefined : position - 1;
  }

  /** Writes a result into the parameters of the page below. Does nothing if a notification has opened this page. */
  handBack(result: object): void {
    if (!this.startsFlow) {
      Object.assign(this.host.pages[this.position - 1]?.params ?? {}, result);
    }
  }

  /** Sets a function that is asked before the user leaves the page. It isn't asked before another page opens on top. */
  guard(mayLeave: () => boolean | Promise<boolean>): void {
    this.mayLeave = mayLeave;
  }

  /** Whether the page may be closed for something else, such as a notification. Without a guard this asks the user if a field has text. */
  mayGo(): boolean | Promise<boolean> {
    if (this.mayLeave) {
      return this.mayLeave();
    }
    return ![...this.typed].some(field => field.isConnected && field.value) || askToDiscard();
  }

  /**
   * Goes back after a save, by default one page. This waits for the time to pass, and until no other page, such as one that a
   * notification has opened, covers this one. The save should await it, so that it can't run twice. The guard still asks about
   * later input.
   */
  async closeAfter(milliseconds: number, position = this.position - 1): Promise<void> {
    this.typed.clear(); // their texts are saved
    await new Promise(resolve => setTimeout(resolve, milliseconds));
    await this.shown();
    if (!(await this.host.leaveTo(position, this)) && this.position >= 0) {
      await this.closeAfter(0, position); // another page was just opening
    }
  }

  /** Closes the modal layer that holds this page. */
  async dismiss(result?: unknown): Promise<void> {
    await this.host.dismiss?.(result);
  }
}

export const askToDiscard = () => ask('是否放弃此次编辑？', { no: '否', yes: '是' });

/** Takes a result out of the page's parameters, so that it is used only once. */
export function takeOnce<Params extends object, Key extends keyof Params>(params: Params, key: Key): Params[Key] {
  const result = params[key];
  delete params[key];
  return result;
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
      this.nav.swipeGesture = !this.top?.mayLeave && this.top?.backPosition === undefined;
      if (this.top?.leaving) {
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

  /** Goes back to a position if the top page's guard allows it. Returns false if `from` is covered or closed. */
  leaveTo(position: number, from = this.top): Promise<boolean> {
    return this.inTurn(async () => {
      if (from !== this.top) {
        return false;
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
    if (this.top) {
      this.top.leaving = false;
    }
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
        const element: HTMLElement = await delegate.attachViewToDom(container, component, {}, classes);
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
          this.pages.splice(this.pages.indexOf(page), 1);
          this.depth.set(this.pages.length);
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
