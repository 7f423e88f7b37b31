import { AfterViewInit, Component, inject, Injectable, input, OnDestroy, signal, Type, viewChild } from '@angular/core';
import { IonNav, ModalController } from '@ionic/angular';
import type { PageName } from '../app/pages';
import { ModalTransition, modalTransitions } from './modalTransitions';
import { PageParams, StackHost } from './pageStack';
import { TabService } from './screen';

export type RootPage = Extract<PageName, 'SLoginPage' | 'StartPage' | 'STabsPage'>;

/** Where the user is: the root page, the stacks and the modal layers above them. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  readonly rootPage = signal<PageName>('SLoginPage');
  /** The app's own stack and above it those of the open modal layers. */
  readonly layers: StackHost[] = [];

  private readonly modals = inject(ModalController);
  private readonly tabs = inject(TabService);

  get signedIn(): boolean {
    return this.rootPage() !== 'SLoginPage';
  }

  get inModal(): boolean {
    return this.layers.length > 1;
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
    if ((this.stack?.pages.length ?? 0) > 1) {
      await this.stack?.popTo(0);
    } else if (this.stack?.top?.selector !== 'page-home') {
      this.tabs.changeTabInContainerPage(0);
    }
  }

  /** Opens a page in a modal layer with a stack of its own; answers what it is dismissed with. */
  async openModal<Result>(page: Type<unknown>, params: PageParams, transition: ModalTransition): Promise<Result | undefined> {
    const modal = await this.modals.create({
      component: ModalLayer,
      componentProps: { page, params },
      cssClass: ['page-modal', transition],
      enterAnimation: modalTransitions[`${transition}-enter`],
      leaveAnimation: modalTransitions[`${transition}-leave`],
    });
    await modal.present();
    return (await modal.onDidDismiss<Result>()).data;
  }

  /** Closes what lies above the pages: nothing of one user's may stay over the next one's sign-in page. */
  closeOverlays(): void {
    document.querySelectorAll<HTMLIonModalElement>('ion-modal, ion-alert, ion-action-sheet, ion-popover').forEach(overlay => {
      void overlay.dismiss();
    });
  }
}

@Component({
  selector: 'modal-layer',
  template: '<ion-nav pageStack [root]="page()" [rootParams]="{ params: params() }"></ion-nav>',
  imports: [IonNav, StackHost],
})
class ModalLayer implements AfterViewInit, OnDestroy {
  readonly page = input.required<Type<unknown>>();
  readonly params = input.required<PageParams>();
  private readonly stack = viewChild.required(StackHost);
  private readonly navigation = inject(Navigation);
  private readonly modals = inject(ModalController);

  ngAfterViewInit(): void {
    this.stack().dismiss = async result => void (await this.modals.dismiss(result));
    this.navigation.layers.push(this.stack());
  }

  ngOnDestroy(): void {
    this.navigation.layers.splice(this.navigation.layers.indexOf(this.stack()), 1);
  }
}
