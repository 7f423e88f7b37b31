import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { changeVehicleLock, getInventoryCollectDetail, type StockDetailFilter, type StockDetailRow } from '#api/stock';
import { ListBody } from '#components/listBody';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { VehicleLockPipe } from '#pipes/labels';
import { sameCode, settableLockStates } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';
import { coverWhile } from '../../coverWhile';
import { noLevels } from '../../pickers/vehicleLevels';

/** The vehicles of a series, whose lock can be changed. */
@Component({
  selector: 'page-stock-view-detail',
  templateUrl: './stockViewDetail.html',
  styleUrl: './stockViewDetail.scss',
  imports: [IonContent, IonHeader, ListBody, RowButton, SalesSearch, SalesToolbar, VehicleLockPipe],
})
export class StockViewDetailPage {
  readonly params = pageParams<{ item: StockDetailFilter }>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly filter: StockDetailFilter = {
    dealerCodes: '', carSystem: '', marketNaming: '', ...noLevels, ...this.params.item,
  };

  protected readonly title = this.filter.marketNaming ? `${this.filter.marketNaming}_库存明细` : '库存明细';
  /** Sent if there is no search text: an empty text, and nothing after a cancelled search. */
  private noVin: '' | undefined = '';
  private readonly served = pagedList<StockDetailRow>(
    (pageNum, vin) => getInventoryCollectDetail({ ...this.filter, pageNum, limit: 20, vin: vin || this.noVin }),
    { refusal: 'warn', always: true },
  );
  /** Blank until the rows are there that were asked for. */
  protected readonly list = { ...this.served, rows: computed(() => (this.served.stale() ? [] : this.served.rows())) };
  protected readonly search = wireSearch(this.list, { onCancel: () => (this.noVin = undefined) });
  /** The expanded rows. Rows of a new answer aren't. */
  protected readonly open = signal<readonly StockDetailRow[]>([]);

  constructor() {
    coverWhile(() => this.list.busy() && !this.search.isOpen());
  }

  ionViewWillEnter(): void {
    this.list.reload();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ needRefresh: true });
  }

  protected showItem(car: StockDetailRow): void {
    this.open.update(open => (open.includes(car) ? open.filter(other => other !== car) : [...open, car]));
  }

  protected readonly pickLoackStatus = oneAtATime(async (car: StockDetailRow) => {
    const state = await pickOne(settableLockStates, ({ value }) => value);
    if (state && !sameCode(car.lockStatus, state.id)) {
      await this.updateStatus(car, state.id);
    }
  });

  private async updateStatus({ vin, lockStatus: oldLockStatus }: StockDetailRow, newLockStatus: number): Promise<void> {
    const change = {
      vin, oldLockStatus, newLockStatus, operator: storedUserInfo()?.name ?? '', remark: '' as const, dealerCode: storedStore()?.code ?? '',
    };
    if (await this.submit.send(changeVehicleLock(change), { busy: '', always: true, stay: 3000, reload: () => this.list.reload() })) {
      toast.success('操作成功');
    }
  }
}
