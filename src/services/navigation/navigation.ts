import { AfterViewInit, Component, ElementRef, inject, Injectable, input, OnDestroy, signal, Type, viewChild } from '@angular/core';
import { IonNav, ModalController } from '@ionic/angular';
import { ModalTransition, modalTransitions } from './modalTransitions';
import type { PageName, ParamsOf } from './pageStack';
import { PageTable, StackHost } from './stackHost';
import { TabService } from './tabService';

/** Knows where the user is: the root page, the page stacks, and the modal layers above them. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  readonly rootPage = signal<PageName>('SLoginPage');
  /** The app's own page stack, followed by those of the open modal layers. */
  readonly layers: StackHost[] = [];

  private readonly modals = inject(ModalController);
  private readonly tabs = inject(TabService);
  private readonly table = inject(PageTable);
  private opening = false;

  get signedIn(): boolean {
    return this.rootPage() !== 'SLoginPage';
  }

  /** Whether the root is a page that was opened by its address: back leads from it to the tabs. */
  get byAddress(): boolean {
    return !['SLoginPage', 'StartPage', 'STabsPage'].includes(this.rootPage());
  }

  /** The innermost stack, whose top page the user sees. */
  get stack(): StackHost | undefined {
    let stack = this.layers.at(-1);
    for (let inner = stack?.top?.inner(); inner; inner = stack?.top?.inner()) {
      stack = inner;
    }
    return stack;
  }

  /** Back to the first page of the stack or, from there, to the first tab. */
  async home(): Promise<void> {
    const { stack } = this;
    if (stack && stack.pages.length > 1) {
      await stack.clear();
    } else if (this.stack?.top?.name !== 'HomePage') {
      this.tabs.changeTabInContainerPage(0);
    }
  }

  /**
   * Opens a page in a modal layer with a stack of its own; returns what it is dismissed with. A second tap while
   * it opens does nothing.
   */
  async openModal<Result, Name extends PageName>(name: Name, params: ParamsOf<Name>, transition: ModalTransition): Promise<Result | undefined> {
    if (this.opening) {
      return undefined;
    }
    this.opening = true;
    const modal = await this.present(name, params, transition).finally(() => (this.opening = false));
    return (await modal.onDidDismiss<Result>()).data;
  }

  /** Waits until no page is opening or closing, also while the app starts. Returns the visible stack. */
  async settled(): Promise<StackHost | undefined> {
    for (let tries = 0; tries < 200 && !this.stack?.settled; tries++) {
      await new Promise(resolve => setTimeout(resolve, 50));
    }
    return this.stack;
  }

  /** Waits until the user sees a page. For work that would delay the first one. */
  async drawn(): Promise<void> {
    await this.settled();
    await new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)));
  }

  private async present(name: PageName, params: object, transition: ModalTransition): Promise<HTMLIonModalElement> {
    const modal = await this.modals.create({
      component: ModalLayer,
      componentProps: { page: await this.table.load(name), params },
      cssClass: ['page-modal', transition],
      enterAnimation: modalTransitions[`${transition}-enter`],
      leaveAnimation: modalTransitions[`${transition}-leave`],
    });
    await modal.present();
    return modal;
  }
}

@Component({
  selector: 'modal-layer',
  template: '<ion-nav pageStack [root]="page()" [rootParams]="{ params: params() }"></ion-nav>',
  imports: [IonNav, StackHost],
})
class ModalLayer implements AfterViewInit, OnDestroy {
  readonly page = input.required<Type<unknown>>();
  readonly params = input.required<object>();
  private readonly stack = viewChild.required(StackHost);
  private readonly navigation = inject(Navigation);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewInit(): void {
    this.stack().dismiss = async result => void (await this.host.closest('ion-modal')?.dismiss(result));
    this.navigation.layers.push(this.stack());
  }

  ngOnDestroy(): void {
    this.navigation.layers.splice(this.navigation.layers.indexOf(this.stack()), 1);
  }
}
