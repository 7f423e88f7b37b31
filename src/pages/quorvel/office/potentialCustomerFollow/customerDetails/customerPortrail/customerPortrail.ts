import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { openPage } from '#services/navigation/openPage';
import { pageParams } from '#services/navigation/pageStack';

/** Opens a customer's portrait, which is an outside page. This page itself stays empty. */
@Component({
  selector: 'page-customerPortrail',
  template: `
    <ion-header><sales-toolbar title="客户画像" backButton="true" /></ion-header>
    <ion-content [scrollY]="false" />
  `,
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class CustomerPortrail {
  readonly params = pageParams<{ customerPortrailUrl: string }>();
  constructor() {
    openPage(this.params.customerPortrailUrl ?? '');
  }
}
