import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { ask } from '#services/dialogs/ask';

const consultants = [
  { avatar: './assets/sales-icon/avatar.png', name: '陈野', place: '本店' },
  { avatar: './assets/sales-icon/avatar-girl.png', name: '苏晴', place: '二级网点' },
];

/** A sample of how a potential customer is given to a consultant. */
@Component({
  selector: 'page-sneak-distribute',
  templateUrl: './sneakDistribute.html',
  styleUrl: './sneakDistribute.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class SneakDistributePage {
  protected readonly list = [...consultants, ...consultants, ...consultants];

  /** A sample, too: it names the same person whoever was tapped, and nothing follows. */
  protected distribute(): void {
    void ask(consultants[0].name, { title: '分配给', person: true });
  }
}
