import { Directive, ElementRef, EnvironmentInjector, inject, Injector, signal, Type } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { AngularDelegate } from '@ionic/angular/common';
import { ask } from '../dialogs/ask';
import { oneAtATime } from '../dialogs/oneAtATime';
import { AppEvents } from '../events';

/** Every page by its name; the table of pages, which stands above this, fills it in. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Pages {}

export type PageName = keyof Pages;

/** What a page is opened with: the type that its public field `params` names. A page without that field takes nothing. */
export type ParamsOf<Name extends PageName> = Pages[Name] extends { params: Received<infer Params extends object> } ? Params : Record<string, never>;

/** The pages that can be opened without parameters. */
export type PlainPage = { [Name in PageName]: Record<never, never> extends ParamsOf<Name> ? Name : never }[PageName];

/** What follows a page's name where it is opened. */
type Given<Name extends PageName> = [Name] extends [PlainPage] ? [params?: ParamsOf<Name>] : [params: ParamsOf<Name>];

/** Parameters as the page finds them: any may be missing, since an address or a notification opens the page without. */
type Received<Params> = Partial<Params> & { [declared]?: Params };
declare const declared: unique symbol; // only the compiler reads it, in ParamsOf

/**
 * The parameters of the page, as `readonly params = pageParams<OrderParams>()`: the type says what others must and may open
 * it with, and what pages above it hand back.
 */
export const pageParams = <Params extends object>() => inject(PageStack).params as Received<Params>;

/** Finds pages by their registered names. */
export abstract class PageTable {
  /** `undefined` for a name that isn't registered. */
  abstract load(name: string): Promise<Type<unknown>> | undefined;
  /** The name under which a page was loaded. */
  abstract nameOf(page: Type<unknown>): PageName | undefined;
}

/**
 * A page's own handle on the stack that holds it, injected into the page. Everything it does concerns this
 * page: what is asked for after the page has been covered or closed does nothing.
 */
export class PageStack {
  /** The page reads them by `pageParams`; the page above may write its result into them. */
  readonly params: object;
  readonly name?: PageName;
  /** Opened by a notification and not by the page below, which therefore stays as it is, whatever follows here. */
  readonly startsFlow: boolean;
  /** The stack that this page shows inside itself (the selected tab's). */
  readonly inner = signal<StackHost | undefined>(undefined);
  mayLeave?: () => boolean | Promise<boolean>;
  /** Where the way back leads, past the pages in between, as `positionOf` and `positionUnder` say; without it one page back. */
  backPosition?: number;
  /** The user is swiping back and may still give up. */
  leaving = false;
  /** The page has come to rest and is neither covered nor on its way out. */
  readonly atRest = signal(false);
  /** The fields in which the user has typed, save those that search or tick. */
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

  /** Settles once the page is on top and at rest: now, or when the user comes back to it. False where it is closed instead. */
  async shown(): Promise<boolean> {
    if (this.isAwaited) {
      await new Promise<void>(resolve => this.waiting.push(resolve));
    }
    return this.position >= 0;
  }

  /** The stack tells that the page has come to rest. */
  rest(): void {
    this.leaving = false;
    this.atRest.set(true);
    this.goOn();
  }

  /** The stack tells that it has lost a page. */
  goOn(): void {
    if (!this.isAwaited) {
      this.waiting.splice(0).forEach(settle => settle());
    }
  }

  private get isAwaited(): boolean {
    return this.position >= 0 && !(this.onTop && this.atRest());
  }

  /** Answers whether the page was opened. */
  push<Name extends PageName>(name: Name, ...[params]: Given<Name>): Promise<boolean> {
    return this.host.open(name, params, this);
  }

  /** Goes back one page, if the page's guard allows it. */
  async back(): Promise<void> {
    if (this.onTop) {
      await this.host.back();
    }
  }

  /** The position of the nearest page below with that name, `undefined` if none has led here. */
  positionOf(name: PageName): number | undefined {
    const way = this.host.pages.slice(0, this.position + 1);
    const start = way.findLastIndex(page => page.startsFlow);
    const found = way.findLastIndex((page, position) => page.name === name && position < this.position);
    return found < Math.max(start, 0) ? undefined : found;
  }

  /** The position to which closing that page, too, leads back. */
  positionUnder(name: PageName): number | undefined {
    const position = this.positionOf(name);
    return position === undefined ? undefined : position - 1;
  }

  /** Writes a result into the parameters of the page below, which a notification's page would only confuse. */
  handBack(result: object): void {
    if (!this.startsFlow) {
      Object.assign(this.host.pages[this.position - 1]?.params ?? {}, result);
    }
  }

  /** Asks before the user leaves the page; opening a page on top never asks. */
  guard(mayLeave: () => boolean | Promise<boolean>): void {
    this.mayLeave = mayLeave;
  }

  /** Whether the page may go while the user thinks of something else: then it also asks for what was typed. */
  mayGo(): boolean | Promise<boolean> {
    if (this.mayLeave) {
      return this.mayLeave();
    }
    return ![...this.typed].some(field => field.isConnected && field.value) || askToDiscard();
  }

  /**
   * Goes back to a position, by default one page, once the time is over and the user sees this page: something else, such
   * as a notification's page, may cover it by then. A save that awaits it stays locked. What has been entered since is
   * guarded as ever.
   */
  async closeAfter(milliseconds: number, position = this.position - 1): Promise<void> {
    this.typed.clear(); // it is saved
    await new Promise(resolve => setTimeout(resolve, milliseconds));
    await this.shown();
    if (!(await this.host.leaveTo(position, this)) && this.position >= 0) {
      await this.closeAfter(0, position); // another page was just coming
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
  /** Set where the stack lies in a modal layer. */
  dismiss?: (result?: unknown) => Promise<void>;

  private readonly nav = inject<ElementRef<HTMLIonNavElement>>(ElementRef).nativeElement;
  private readonly table = inject(PageTable);
  private readonly events = inject(AppEvents);
  /** The change of pages that is under way. */
  private change?: Promise<void>;

  constructor() {
    inject(IonNav); // sets a delegate of its own, which ours replaces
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
   * Opens a page by a name that may come from outside, as a notification's does; pages open each other by `PageStack.push`.
   * A second tap while it opens, or one on a page that is covered by now, does nothing.
   */
  async open(name: string, params: object = {}, opener?: PageStack): Promise<boolean> {
    const page = this.table.load(name);
    const from = opener ?? this.top;
    return !!page && this.inTurn(async () => {
      const component = await page;
      return from === this.top && !this.nav.hidden && this.nav.push(component, { params, startsFlow: !opener });
    });
  }

  /** Shows the first page, where the stack has none of its own yet and it is still wanted once it is loaded. */
  async start(name: PageName, wanted: () => boolean): Promise<void> {
    await this.inTurn(async () => {
      const component = await this.table.load(name);
      await (component && !this.top && wanted() && this.nav.setRoot(component));
    });
  }

  /** A second tap, while the first one still asks or closes the page, does nothing. */
  readonly back = oneAtATime(async () => {
    await this.leaveTo(this.top?.backPosition ?? this.pages.length - 2);
  });

  /** Goes back to a position if the top page's guard allows it. Answers false where the page that wanted it is covered or gone. */
  leaveTo(position: number, from = this.top): Promise<boolean> {
    return this.inTurn(async () => {
      if (from !== this.top) {
        return false;
      }
      const allowed = !from?.mayLeave || (await from.mayLeave());
      await (allowed && from === this.top && this.popTo(position));
      return true;
    });
  }

  /** Goes back to the first page if all above it may go. */
  clear(): Promise<void> {
    return this.inTurn(async () => {
      const { top } = this;
      for (const page of this.pages.slice(1).reverse()) {
        if (!(await page.mayGo())) {
          return;
        }
      }
      await (top === this.top && this.popTo(0));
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

  /** Tells the top page that it is shown or hidden, where that happens to the stack as a whole (a tab). */
  tell(hook: PageHook): void {
    this.nav.lastElementChild?.dispatchEvent(new CustomEvent(hook));
    if (this.top) {
      this.top.leaving = false;
    }
  }

  /** Changes the pages once an earlier change has ended, be it the one that is just bringing a page in. */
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

  /** A change that the stack didn't ask for itself: the user swipes back, or the root page is set. */
  private swipe(): Promise<unknown> {
    return Promise.race([
      new Promise(ended => this.nav.addEventListener('ionNavDidChange', ended, { once: true })),
      new Promise(givenUp => setTimeout(givenUp, 5000)),
    ]);
  }

  /** Gives each page an injector of its own with its `PageStack`. */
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
