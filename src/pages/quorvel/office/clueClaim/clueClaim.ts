import { Component, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { claimClues, type ClueRecord, getClaimableClues } from '#api/leads';
import { CustomerRow } from '#components/customer/customerRow';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox, ticks } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { clueTypeLabel } from '#services/codeDictionaries';
import { tell } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { FilterDrawer, type ScreenData } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';

/** The leads without a consultant. The user can claim them. */
@Component({
  selector: 'page-clueClaim',
  templateUrl: './clueClaim.html',
  styleUrls: ['./clueClaim.scss', '../../../../components/tickBar.scss'],
  imports: [CustomerRow, IonContent, IonFooter, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar, TickBox],
})
export class ClueClaim {
  protected readonly clueList = pagedList<ClueRecord, ScreenData | undefined>(
    (offset, contentQry, filter) => getClaimableClues({ offset, limit: 20, contentQry, mark: 99, ...queryOf(filter) }),
    { step: 20, ends: 'short', filter: () => this.formData },
  );
  protected readonly search = wireSearch(this.clueList, { choosing: true });
  protected readonly ticks = ticks(this.clueList);
  protected readonly clueTypeLabel = clueTypeLabel;

  private readonly stack = inject(PageStack);
  private readonly drawer = inject(FilterDrawer);
  private readonly loading = inject(LoadingService);
  private formData?: ScreenData;

  ionViewWillEnter(): void {
    this.search.enter();
    this.ticks.setAll(false);
    this.clueList.reload();
  }

  protected async openMenu(): Promise<void> {
    const filter = await this.drawer.openFilter({ dateName: '下发日期', platformList: true, brandList: true, serchContent: true });
    if (filter) {
      this.formData = filter.screenData;
      this.clueList.reload();
    }
  }

  protected readonly submit = oneAtATime(async () => {
    const clueIds = this.ticks.rows().map(({ id }) => id).join();
    if (!clueIds) {
      toast.warn('请选择线索', undefined, true);
      return;
    }
    const answer = await this.loading.during(claimClues({ clueIds })).catch(() => undefined);
    this.clueList.reload(); // the server may have acted although its answer was lost
    if (!answer) {
      toast.error('网络异常');
    } else if (await tell(answer.code === 200 ? '线索认领成功' : '线索认领失败！')) {
      await this.stack.push('CluesIntoPage');
    } else {
      await this.stack.back();
    }
  });
}

const queryOf = (filter?: ScreenData) => ({
  likeValue: filter?.serchContent ?? '',
  clueLable: filter?.platformArr.join() ?? '',
  brandId: filter?.brandArr.join() ?? '',
  beginTime: filter?.startTime ?? '',
  endTime: filter?.endTime ?? '',
});
