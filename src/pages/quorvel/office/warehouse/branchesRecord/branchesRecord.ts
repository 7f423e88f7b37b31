import { Component, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { latest, refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { confirmBranchesRecord, getBranchesRecord, type OutletFiling } from '#api/filings';
import { LabelLines, line } from '#components/labelLines';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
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
  protected readonly record = signal<Partial<OutletFiling>>({});
  private readonly dealerCode = this.store?.code ?? '';
  private readonly filing = new Filing();
  private readonly ask = latest(getBranchesRecord);

  ionViewWillEnter(): void {
    this.filing.refresh();
    void this.load();
  }

  async refresh({ complete }: ListControl): Promise<void> {
    complete(await this.load());
  }

  protected lines() {
    const { auditState, operateAddress, applyExplain, date } = this.record();
    return [line('备案状态：', auditState), line('当前地址', operateAddress), line('申请说明：', applyExplain), line('申请时间：', date)];
  }

  /** Hides the old explanation until the record has loaded again. */
  protected readonly onShowItem = oneAtATime(async () => {
    this.record.update(record => ({ ...record, applyExplain: '' }));
    if (await this.filing.open(async (...filed) => this.explained(await confirmBranchesRecord(this.dealerCode, ...filed)))) {
      await this.load();
    }
  });

  private explained(answer: ApiResponse): ApiResponse {
    const reasons: Record<string, string> = {
      901: '操作失败！还有数据未审核！', 300: `操作失败！中台未有:${this.dealerCode} 数据！`,
    };
    return { ...answer, msg: reasons[answer.code] ?? answer.msg };
  }

  private async load(): Promise<boolean> {
    const answer = await this.ask(this.dealerCode).catch(() => null);
    if (answer?.data) {
      this.record.set(answer.data);
    }
    return answer === undefined || (!!answer && !refuse(answer));
  }
}
