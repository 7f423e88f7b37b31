import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getActualSalesInfo } from '#api/audits';
import { updateActualSales } from '#api/delivery';
import { ListTabs } from '#components/listTabs';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { sharedRecord } from '#data/sharedRecord';
import { Whereabouts } from '#data/whereabouts';
import { type Code, sameCode } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { problemOf, regionFields } from '../order/actualSalesInfo/sale';
import { SaleFields, saleTabs } from '../order/actualSalesInfo/saleFields';
import { senderOf } from '../order/actualSalesInfo/saleForm';
import { readRecord, sentRecord } from './record';
import { RecordForm } from './recordForm';

interface AuditingDetailParams {
  actualNo: string;
  /** "0" while the sale waits for its audit; otherwise it can only be viewed. */
  navSegment?: Code;
  /** The buyer's identity has been checked. */
  IDlogic?: boolean;
}

/** The record of a sale, which the consultant completes for the audit. */
@Component({
  selector: 'page-auditing-detail',
  templateUrl: './auditingDetail.html',
  imports: [IonContent, IonHeader, ListTabs, LoadState, SaleFields, SalesToolbar],
})
export class AuditingDetailPage {
  readonly params = pageParams<AuditingDetailParams>();
  private readonly stack = inject(PageStack);
  private readonly here = new Whereabouts();
  private saved = false;

  protected readonly canWrite = sameCode(this.params.navSegment, '0');
  protected readonly tabs = saleTabs;
  protected readonly tab = signal(this.tabs[0]);
  /** Disables the form. Not on the tab with the car's data, which can't be edited anyway. */
  protected readonly fixed = computed(() => !this.canWrite && this.tab() !== this.tabs[1]);
  protected readonly form = new RecordForm(!!this.params.IDlogic);

  private readonly record = sharedRecord({
    request: () => getActualSalesInfo(this.params.actualNo ?? ''),
    read: readRecord,
    record: this.form.record,
    show: sale => this.form.open(sale),
    keep: () => this.form.keep(),
    together: regionFields,
  });
  protected readonly loading = firstLoad(refuse => this.record.load(refuse));

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'Refresh' : '' });
  }

  protected readonly save = oneAtATime(async () => {
    const sale = this.form.sale();
    if (!this.here.latitude) {
      this.here.refresh(); // for the next save, since this one doesn't wait for the position
    }
    if (!sale.vin) {
      return;
    }
    const problem = problemOf(sale);
    if (problem) {
      toast.warn(problem);
      return;
    }
    const sender = { ...senderOf(this.here), actualNo: this.params.actualNo };
    if (await this.record.save(({ sale }) => updateActualSales(sentRecord(sale, sender)))) {
      this.saved = true;
      toast.success('保存实销信息成功');
      await this.stack.closeAfter(1500);
    }
  });
}
