import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, output, TemplateRef, viewChild } from '@angular/core';
import { IonContent, IonFooter, ModalController } from '@ionic/angular';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { modalTransitions } from '#services/navigation/modalTransitions';
import { MenuButtons } from './menuButtons';

/** A page's own filter, in a drawer from the right. Its content keeps its state while the drawer is closed. */
@Component({ selector: 'side-menu', template: '<ng-template #content><ng-content /></ng-template>' })
export class SideMenu {
  readonly cleared = output();
  /** Doesn't close the menu: that is up to the page. */
  readonly confirmed = output();
  readonly content = viewChild.required<TemplateRef<unknown>>('content');

  private readonly modals = inject(ModalController);
  private modal?: HTMLIonModalElement;

  readonly open = oneAtATime(async () => {
    this.modal = await this.modals.create({
      component: MenuLayer,
      componentProps: { menu: this },
      enterAnimation: modalTransitions['modal-from-right-enter'],
      leaveAnimation: modalTransitions['modal-from-right-leave'],
    });
    await this.modal.present();
    await this.modal.onDidDismiss();
  });

  close(): void {
    void this.modal?.dismiss();
  }
}

@Component({
  selector: 'menu-layer',
  template: `
    <ion-content><ng-container [ngTemplateOutlet]="menu().content()" /></ion-content>
    <ion-footer><menu-buttons (cleared)="menu().cleared.emit()" (confirmed)="menu().confirmed.emit()" /></ion-footer>
  `,
  styles: `
    ion-content {
      --background: var(--card);
      --padding-top: calc(var(--gap) + var(--ion-safe-area-top, 0px)); --padding-bottom: var(--gap);
      --padding-start: var(--gap); --padding-end: var(--gap);
    }
    ion-footer { background: var(--accent); }
  `,
  imports: [IonContent, IonFooter, MenuButtons, NgTemplateOutlet],
})
class MenuLayer {
  readonly menu = input.required<SideMenu>();
}
