import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { FeedbackContributor } from '#api/workbench';
import { SalesToolbar } from '#components/salesToolbar';
import { pageParams, PageStack } from '#services/navigation/pageStack';

/** Everybody who gave one piece of feedback. */
@Component({
  selector: 'page-fb-store-list',
  template: `
    <ion-header>
      <sales-toolbar title="全部经销商" color="white" rightIcon="assets/sales-icon/close-modal-icon.png" rightName="关闭" (outer)="cancle()" />
    </ion-header>
    <ion-content>
      @for (person of list; track $index) {
        <p><span>{{ person.name }}</span><span>{{ person.dealerName }}</span></p>
      }
    </ion-content>
  `,
  styles: `
    p { display: flex; gap: var(--gap-small); margin: 0; padding: var(--gap-small) var(--gap); border-bottom: 1px solid var(--line); background: var(--card); }
    span:first-child { overflow: hidden; max-width: 50%; text-overflow: ellipsis; white-space: nowrap; }
    span + span { flex: 1; color: var(--text-soft); }
    span:not(:empty) + span:not(:empty) { padding-left: var(--gap-small); border-left: 1px solid var(--line); }
  `,
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class FbStoreListPage {
  readonly params = pageParams<{ dealerList?: FeedbackContributor[] }>();
  private readonly stack = inject(PageStack);
  protected readonly list = this.params.dealerList ?? [];

  protected cancle(): void {
    void this.stack.dismiss();
  }
}
