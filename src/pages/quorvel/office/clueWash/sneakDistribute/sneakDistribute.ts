import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { ask } from '#services/dialogs/ask';

const consultants = [
  { avatar: './assets/sales-icon/avatar.png', name: '陈野', place: '本店' },
  { avatar: './assets/sales-icon/avatar-girl.png', name: '苏晴', place: '二级网点' },
];

/** A sample of a page for giving a potential customer to a consultant. */
@Component({
  selector: 'page-sneak-distribute',
  templateUrl: './sneakDistribute.html',
  styleUrl: './sneakDistribute.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class SneakDistributePage {
  protected readonly list = [...consultants, ...consultants, ...consultants];

  /** Always names the same person, and does nothing after that. */
  protected distribute(): void {
    void ask(consultants[0].name, { title: '分配给', person: true });
  }
}
