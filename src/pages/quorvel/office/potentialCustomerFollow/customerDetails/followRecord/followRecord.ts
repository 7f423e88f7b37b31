import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { SampleHistory } from '#components/sampleHistory';

/** A sample of a customer's history. */
@Component({
  selector: 'page-followRecord',
  template: `
    <ion-header><sales-toolbar title="跟进记录" backButton="true" /></ion-header>
    <ion-content><sample-history /></ion-content>
  `,
  imports: [IonContent, IonHeader, SalesToolbar, SampleHistory],
})
export class FollowRecord {}
