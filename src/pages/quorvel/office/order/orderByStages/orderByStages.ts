import { Component, computed, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getInstallmentList, type InstalmentApplication } from '#api/contracts';
import { ListBody } from '#components/listBody';
import { OrderRow } from '#components/orderRow';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { pagedList } from '#data/pagedList';
import { InstalmentStatusPipe } from '#pipes/labels';
import { toast } from '#services/dialogs/toast';
import { openPage } from '#services/navigation/openPage';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { type ApplicationRow, rowOf } from './stages';

/** The store's loan applications. Each has a button for the dealer's next step. */
@Component({
  selector: 'page-order-by-stages',
  templateUrl: './orderByStages.html',
  styles: `
    p:last-of-type { flex: 1 0 auto; } /* the state stands beside it */
    span { color: var(--accent); }
    .good { color: var(--good); }
    .warn { color: var(--warn); }
    .bad { color: var(--bad); }
  `,
  imports: [InstalmentStatusPipe, IonContent, IonHeader, ListBody, OrderRow, PullRefresh, RowButton, SalesSearch, SalesToolbar],
})
export class OrderByStagesPage {
  private readonly stack = inject(PageStack);
  private readonly dealerCode = storedStore()?.code ?? '';
  protected readonly list = pagedList<InstalmentApplication>(page => getInstallmentList(page, 20, this.dealerCode));
  protected readonly rows = computed(() => this.list.rows().map(rowOf));

  /** A page that was opened from here may have changed the state of any application. */
  ionViewWillEnter(): void {
    this.list.reload();
  }

  protected toDetails(stageDetails: InstalmentApplication): void {
    void this.stack.push('StageProressPage', { stageDetails });
  }

  protected toPerfect({ due, application: { orignSeqNo, goUrl } }: ApplicationRow): void {
    if (due === 'contract') {
      void this.stack.push('PurchaseContractPage', { orignSeqNo });
    } else if (!goUrl) {
      toast.warn('该申请没有网页地址，无法打开');
    } else {
      openPage(goUrl, { white: true })?.onExit(() => this.list.reload());
    }
  }

  protected uploadFapiao({ orignSeqNo }: InstalmentApplication): void {
    void this.stack.push('UploadFapiaoPage', { orignSeqNo });
  }
}
