import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { confirmWarehouseRecord, searchWarehouseRecord, type WarehouseFiling } from '#api/filings';
import { LabelLines, line, type Toned } from '#components/labelLines';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { type PagedList, pagedList, readPage } from '#data/pagedList';
import { type Code, sameCode } from '#services/codeDictionaries';
import { FilingStatus } from '#services/codes';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { storedStore } from '#services/session/sessionStore';
import { Filing } from '../filingBox';

const states: [Code, Toned][] = [
  [FilingStatus.toAudit, { text: '未审核', tone: 'green' }],
  [FilingStatus.rejected, { text: '驳回', tone: 'orange' }],
  [FilingStatus.done, { text: '成功', tone: 'blue' }],
];

/** Lets the user file the store's warehouses with the position of the phone. */
@Component({
  selector: 'page-warehouse_records',
  templateUrl: './warehouseRecords.html',
  styleUrl: './warehouseRecords.scss',
  imports: [IonContent, IonHeader, LabelLines, ListBody, PullRefresh, RowButton, SalesToolbar],
})
export class WarehouseRecordsPage {
  private readonly dealerCode = storedStore()?.code ?? '';
  private readonly filing = new Filing();
  protected readonly list: PagedList<WarehouseFiling> = pagedList(() => searchWarehouseRecord(this.dealerCode), {
    ends: 'first',
    refusal: 'warn',
    read: data => readPage(data) ?? { rows: this.list.rows() }, // an answer without warehouses keeps the old rows
  });

  ionViewWillEnter(): void {
    this.filing.here.refresh();
    this.list.reload();
  }

  protected linesOf(row: WarehouseFiling) {
    const [, state] = states.find(([code]) => sameCode(row.audit_state, code)) ?? [, '未申请'];
    return [
      line('仓库代码', row.warehouse_code),
      line('仓库地址', row.address),
      line('申请时间', row.created_at),
      line('申请说明', row.apply_explain),
      line('申请状态', state),
      line('审核说明', row.audit_remark),
    ];
  }

  protected readonly distribution = oneAtATime(async ({ dealer_code, warehouse_code }: WarehouseFiling) => {
    await this.filing.open((...filed) => confirmWarehouseRecord(dealer_code, warehouse_code, ...filed), () => this.list.reload());
  });
}
