import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getUserStores } from '#api/identity';
import { getChannelItems, listBrandName, listClassFiction, listSeriesName, queryManageSystem } from '#api/insight';
import { dropEmptyFields } from '#api/records';
import { ListTabs } from '#components/listTabs';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { figure } from '#data/figure';
import { PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import type { FunnelFilter } from './result';

const OWN = '管辖门店';
const SYSTEM = '管理体系';

/** The filter of the sales funnel: store, vehicle and channel. It always starts empty. */
@Component({
  selector: 'page-funnel-filter', templateUrl: './funnelFilter.html',
  styleUrls: ['../../../../../components/vehicleColumns.scss', './funnelFilter.scss'],
  imports: [IonContent, IonHeader, ListTabs, SalesSearch, SalesToolbar],
})
export class FunnelFilterPage {
  protected readonly navSegmentList = [{ label: '门店' }, { label: '车型' }, { label: '渠道' }];
  protected readonly navSegment = signal(this.navSegmentList[0]);
  protected readonly storeTabs = [OWN, SYSTEM];
  protected readonly chosen = signal<FunnelFilter>({});
  protected readonly choose = changeIn(this.chosen);

  protected readonly storeList = figure(getUserStores);
  protected readonly brandList = figure(listBrandName);
  protected readonly platformList = figure(listClassFiction);
  protected readonly seriesList = figure(listSeriesName);
  protected readonly oneLevelChannelList = figure(() => getChannelItems({}));
  protected readonly twoLevelChannelList = figure(getChannelItems);
  protected readonly threeLevelChannelList = figure(getChannelItems);
  /** Empty on the other tab, since the answer may come after the user has changed it. */
  protected readonly ownStores = computed(() => (this.chosen().storeTab === OWN ? (this.storeList() ?? []) : []));

  private readonly stack = inject(PageStack);
  private readonly system = figure(queryManageSystem, { refusal: 'error' });
  private filterObj: FunnelFilter = {};

  ionViewWillLeave(): void {
    this.stack.handBack({ filterObj: this.filterObj });
  }

  protected navSegmentChanged(segment: { label: string }): void {
    this.navSegment.set(segment);
    const list = { 门店: this.storeList, 车型: this.brandList, 渠道: this.oneLevelChannelList }[segment.label];
    if (list && !list()?.length) {
      void list.load().then(() => this.preselect());
    }
  }

  protected async storeTabSelect(tab: string): Promise<void> {
    const storeTab = this.chosen().storeTab === tab ? undefined : tab;
    this.choose({ storeTab, dealerCode: undefined, storeName: undefined, manageSystemCode: undefined });
    if (storeTab === OWN) {
      await this.storeList.load();
      this.preselect();
    } else if (storeTab === SYSTEM) {
      await this.system.load(storedStore()?.code ?? '');
      if (this.chosen().storeTab === SYSTEM) {
        this.choose({ manageSystemCode: this.system()?.dealerCode, storeName: this.system()?.dealerShortName });
      }
    }
  }

  protected brandSelect(brand: { brandId: FunnelFilter['brandId']; brandName: string }): void {
    const again = this.chosen().brandId === brand.brandId;
    this.choose({
      brandId: again ? undefined : brand.brandId, brandName: again ? undefined : brand.brandName,
      classFictionId: undefined, classFictionName: undefined, seriesId: undefined, seriesName: undefined,
    });
    this.seriesList.put(undefined);
    this.platformList.put(undefined);
    if (!again) {
      void this.platformList.load(brand.brandId ?? '');
    }
  }

  protected platformSelect({ classFictionId, classFictionName }: FunnelFilter): void {
    const again = this.chosen().classFictionId === classFictionId;
    this.choose({ ...(again ? { classFictionId: undefined, classFictionName: undefined } : { classFictionId, classFictionName }), seriesId: undefined, seriesName: undefined });
    this.seriesList.put(undefined);
    if (!again) {
      void this.seriesList.load(this.chosen().brandId ?? '', classFictionId ?? '');
    }
  }

  protected modelSelect({ seriesId, seriesName }: FunnelFilter): void {
    this.choose(this.chosen().seriesId === seriesId ? { seriesId: undefined, seriesName: undefined } : { seriesId, seriesName });
  }

  protected oneLevelChannelSelect(name: string): void {
    const aggregationPlatform = this.chosen().aggregationPlatform === name ? undefined : name;
    this.choose({ aggregationPlatform, platform: undefined, channel: undefined });
    this.threeLevelChannelList.put(undefined);
    this.twoLevelChannelList.put(undefined);
    if (aggregationPlatform) {
      void this.twoLevelChannelList.load({ aggregationPlatform });
    }
  }

  protected twoLevelChannelSelect(name: string): void {
    const platform = this.chosen().platform === name ? undefined : name;
    this.choose({ platform, channel: undefined });
    this.threeLevelChannelList.put(undefined);
    if (platform) {
      void this.threeLevelChannelList.load({ aggregationPlatform: this.chosen().aggregationPlatform, platform });
    }
  }

  protected save(): void {
    const chosen = this.chosen();
    const hasStore = chosen.dealerCode || chosen.manageSystemCode;
    this.filterObj = dropEmptyFields(hasStore ? chosen : { ...chosen, storeTab: undefined, storeName: undefined });
    void this.stack.back();
  }

  /** Chooses the user's own store unless there is a choice. */
  private preselect(): void {
    if (this.storeList() && this.chosen().storeTab === OWN && !this.chosen().dealerCode) {
      const own = storedStore();
      this.choose({ dealerCode: own?.code, storeName: own?.name });
    }
  }
}
