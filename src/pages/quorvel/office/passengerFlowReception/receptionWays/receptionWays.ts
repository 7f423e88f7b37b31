import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { PageStack } from '#services/navigation/pageStack';

/** Lists the ways in which stores receive visitors. Each opens the same list, which works in the store's own way. */
@Component({
  selector: 'page-reception-ways',
  template: `
    <ion-header>
      <sales-toolbar title="客流接待" backButton="true" rightIcon="assets/sales-icon/clock.png" rightName="历史客流" (outer)="runParent()" />
    </ion-header>
    <ion-content>
      @for (way of ways; track way) {
        <pick-row hint="" [label]="way" (click)="goFlowReception()" />
      }
    </ion-content>
  `,
  imports: [IonContent, IonHeader, PickRow, SalesToolbar],
})
export class ReceptionWaysPage {
  protected readonly ways = ['有人脸识别，无前台接待', '有人脸识别，有前台接待', '无人脸识别，无前台接待', '无人脸识别，有前台接待'];
  private readonly stack = inject(PageStack);

  protected runParent(): void {
    void this.stack.push('HistoryPassengerPage');
  }

  protected goFlowReception(): void {
    void this.stack.push('PassengerFlowReception');
  }
}
