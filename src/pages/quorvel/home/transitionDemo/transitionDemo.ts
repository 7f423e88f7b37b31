import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PageStack } from '#services/navigation/pageStack';

/** A sample page for the transition from the bottom edge. */
@Component({
  selector: 'page-transition-demo',
  template: `
    <ion-header />
    <ion-content><button type="button" (click)="cancle()">取消</button>transitionDemo</ion-content>
  `,
  styles: 'button { min-width: 6.4rem; min-height: var(--touch); color: var(--accent); }',
  imports: [IonContent, IonHeader],
})
export class TransitionDemoPage {
  private readonly stack = inject(PageStack);

  protected cancle(): void {
    void this.stack.dismiss({ foo: 'bar' });
  }
}
