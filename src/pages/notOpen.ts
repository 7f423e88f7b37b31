import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { Navigation } from '#services/ways/navigation';
import { PageStack } from '#services/ways/pageStack';

@Component({
  selector: 'page-not-open',
  template: `
    <ion-header><sales-toolbar [backButton]="canGoBack" /></ion-header>
    <ion-content><p class="empty">该页面尚未开放</p></ion-content>
  `,
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class NotOpenPage {
  protected readonly canGoBack = inject(PageStack).position > 0 || inject(Navigation).rootPage() !== 'STabsPage';
}
