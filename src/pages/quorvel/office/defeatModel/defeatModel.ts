import { Component, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { getCompatibleProducts } from '#api/potential';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { pageParams, PageStack } from '#services/navigation/pageStack';

interface Competitor {
  compatibleBrand: string;
  /** Names. */
  compatibleSeries: string[] | null;
}

interface DefeatModelParams {
  /** Returned to the opener unchanged. */
  pageParams?: string;
  carInfo: Parameters<typeof getCompatibleProducts>[0];
}

/** Lets the user choose the other maker's brand and series that a lost customer has bought. */
@Component({
  selector: 'page-defeatModel',
  templateUrl: './defeatModel.html',
  styleUrl: '../../../../components/vehicleColumns.scss',
  imports: [IonContent, IonFooter, IonHeader, LoadState, SalesToolbar],
})
export class DefeatModelPage {
  readonly params = pageParams<DefeatModelParams>();
  protected readonly navSegmentList = signal<Competitor[]>([]);
  protected readonly brand = signal<Competitor | undefined>(undefined);
  protected readonly seriesName = signal('');

  private readonly stack = inject(PageStack);
  private defeatModel = '';

  protected readonly competitors = firstLoad(async refuse => {
    const answer = await getCompatibleProducts(this.params.carInfo ?? {});
    if (refuse(answer, 'error')) {
      return false;
    }
    this.navSegmentList.set((answer.data ?? []).filter(({ compatibleBrand }) => compatibleBrand));
    this.seriesSelect(this.navSegmentList()[0]);
    return true;
  });

  ionViewWillLeave(): void {
    this.stack.handBack({ pageParams: this.params.pageParams ?? '', from: 'modelSelect', defeatModel: this.defeatModel });
  }

  protected seriesSelect(brand?: Competitor): void {
    this.brand.set(brand);
    this.seriesName.set(brand?.compatibleSeries?.[0] ?? '');
  }

  protected confirm(): void {
    if (!this.competitors.loaded()) {
      return;
    }
    this.defeatModel = `${this.brand()?.compatibleBrand ?? ''}-${this.seriesName()}`;
    void this.stack.back();
  }
}
