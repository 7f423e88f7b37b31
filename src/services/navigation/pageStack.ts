import { inject, signal } from '@angular/core';
import { ask } from '../dialogs/ask';
import type { StackHost } from './stackHost';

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
  /** Whether the page is being left, be it by another tab. The user may still cancel a swipe back. */
  leaving = false;
  /** Whether the page is fully shown: no other one covers it, and it isn't moving. */
  readonly atRest = signal(false);
  /** Whether the page was ever fully shown. */
  opened = false;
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

  /** Whether the user sees the page: no other page of its stack covers it, and its tab is the selected one. */
  get onTop(): boolean {
    return this.host.top === this && !this.leaving;
  }

  /**
   * Waits until the page is fully shown, be it after the user has come back to it, but at least these milliseconds, in which a message can
   * be read. Returns false if the page is closed instead.
   */
  async shown(milliseconds = 0): Promise<boolean> {
    if (milliseconds) {
      await new Promise(resolve => setTimeout(resolve, milliseconds));
    }
    if (this.isAwaited) {
      await new Promise<void>(resolve => this.waiting.push(resolve));
    }
    return this.position >= 0;
  }

  /** The stack calls this when the page is fully shown. */
  rest(): void {
    this.leaving = false;
    this.opened = true;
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
   * Goes back after a save, by default one page, once the page is `shown`. What was opened above it meanwhile closes, too. The save should
   * await this, so that it can't run twice. The guard still asks about later input.
   */
  async closeAfter(milliseconds: number, position = this.position - 1): Promise<void> {
    this.typed.clear(); // their texts are saved
    while ((await this.shown(milliseconds)) && !(await this.host.leaveTo(position, this, true))) {
      milliseconds = 0; // another page was just opening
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
