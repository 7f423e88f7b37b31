import { Component, linkedSignal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import { confirmBranchesRecord, getBranchesRecord, type OutletFiling } from '#api/filings';
import { LabelLines, line } from '#components/labelLines';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { type Figure, figure } from '#data/figure';
import type { ListControl, Refreshable } from '#data/pagedList';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { storedStore } from '#services/session/sessionStore';
import { Filing } from '../filingBox';

/** Lets the user file the store's outlet with the position of the phone. */
@Component({
  selector: 'page-branches-record',
  templateUrl: './branchesRecord.html',
  styleUrl: '../warehouseRecords/warehouseRecords.scss',
  imports: [IonContent, IonHeader, LabelLines, PullRefresh, RowButton, SalesToolbar],
})
export class BranchesRecordPage implements Refreshable {
  protected readonly store = storedStore();
  private readonly dealerCode = this.store?.code ?? '';
  private readonly filing = new Filing();
  /** An answer without a filing changes nothing. */
  private readonly record: Figure<OutletFiling | null | undefined, [string]> = figure(async dealerCode => {
    const answer = await getBranchesRecord(dealerCode);
    return { ...answer, data: answer.data ?? this.record() };
  }, { refusal: 'warn' });
  /** From a tap on "申请" until the record has loaded again the old explanation is hidden. */
  private readonly isApplying = linkedSignal({ source: this.record, computation: () => false });

  ionViewWillEnter(): void {
    this.filing.here.refresh();
    void this.record.load(this.dealerCode);
  }

  async refresh({ complete }: ListControl): Promise<void> {
    await this.record.load(this.dealerCode);
    complete(!this.record.failed());
  }

  protected lines() {
    const { auditState, operateAddress, applyExplain, date } = this.record() ?? {};
    return [
      line('备案状态：', auditState), line('当前地址', operateAddress), line('申请说明：', this.isApplying() ? '' : applyExplain), line('申请时间：', date),
    ];
  }

  protected readonly onShowItem = oneAtATime(async () => {
    this.isApplying.set(true);
    await this.filing.open(
      async (...filed) => this.explained(await confirmBranchesRecord(this.dealerCode, ...filed)), () => void this.record.load(this.dealerCode),
    );
  });

  private explained(answer: ApiResponse): ApiResponse {
    const reasons: Record<string, string> = {
      901: '操作失败！还有数据未审核！', 300: `操作失败！中台未有:${this.dealerCode} 数据！`,
    };
    return { ...answer, msg: reasons[answer.code] ?? answer.msg };
  }
}
