import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { RankList } from '#components/ranks/ranks';
import { SalesToolbar } from '#components/salesToolbar';
import { PickerService } from '#services/dialogs/pickers';

/** A sample of a ranking. There is no request for the real one yet. */
@Component({
  selector: 'page-composite-score',
  template: `
    <ion-header><sales-toolbar [title]="title()" backButton="true" rightIcon="./assets/sales-icon/choose.png" rightName="选择指标" (outer)="openPicker()" /></ion-header>
    <ion-content><rank-list [list]="list" [myRank]="myRank" /></ion-content>
  `,
  imports: [IonContent, IonHeader, RankList, SalesToolbar],
})
export class CompositeScorePage {
  protected readonly title = signal('综合评分');
  protected readonly list = [
    { name: '沈芷', mark: '0.98' }, { name: '韩澈', mark: '0.92' }, { name: '陆苓', mark: '0.87' },
    { name: '严松', mark: '0.8' }, { name: '唐桉', mark: '0.8' }, { name: '薛桐', mark: '0.7' },
  ];
  protected readonly myRank = { rank: '3', mark: 0.87 };

  private readonly pickers = inject(PickerService);

  protected openPicker(): void {
    this.pickers.openPicker(['综合评分', '首客留档率', '首客好评率', '及时跟进率'], ({ text }) => this.title.set(String(text)));
  }
}
