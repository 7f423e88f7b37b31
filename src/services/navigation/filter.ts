import { inject, Injectable } from '@angular/core';
import type { Code } from '../codeDictionaries';
import { Navigation } from './navigation';

/** The vehicle that the vehicle picker hands back; the model is missing where only a series was chosen. */
export interface CarInfo {
  varietyId?: Code;
  varietyName?: string;
  seriesId?: Code;
  seriesCode?: string;
  seriesName?: string;
  model?: Code;
  modelName?: string;
  modelCode?: string;
}

/** The sections that the filter drawer shows, and their titles. */
export interface ScreenParamData {
  /** The search box. */
  serchContent?: boolean;
  serchContentName?: string;
  /** Shows the date range under this title. */
  dateName?: string;
  isOnlineOrder?: boolean;
  orderStatusList?: boolean;
  purpose?: boolean;
  isInvited?: boolean;
  passengerArrivalTimes?: boolean;
  platformList?: boolean;
  onlineOrderPlatform?: boolean;
  brandList?: boolean;
  carModel?: boolean;
  potentialCustomerLevel?: boolean;
  keyCustomers?: boolean;
  potentialCustomerStatus?: boolean;
  followUpTimes?: boolean;
  arrival?: boolean;
  customerSource?: boolean;
  recentFollowUp?: boolean;
  clueStatus?: boolean;
  followQry?: boolean;
  consultant?: boolean;
  consultantLabel?: string;
  /** Lets users outside the manager view choose any consultant, not just themselves. */
  consultantCheckboxFlg?: boolean;
}

/** What the user filters by. Dates are "YYYY-MM-DD"; what isn't chosen is empty. */
export interface ScreenData {
  startTime: string;
  endTime: string;
  serchContent: string;
  followQry: string;
  isOnlineOrderCheckArr: string[];
  /** One at most. */
  orderStatusArr: string[];
  purposeCheckArr: number[];
  isInvitedCheckArr: boolean[];
  passengerArrivalTimesCheckArr: number[];
  platformArr: string[];
  onlineOrderPlatformCheckArr: string[];
  brandArr: number[];
  potentialCustomerLevelArr: string[];
  keyCustomersCheckArr: number[];
  potentialCustomerStatusCheckArr: number[];
  followUpTimesCheckArr: number[];
  arrivalCheckArr: number[];
  customerSourceCheckArr: string[];
  recentFollowUpCheckArr: string[];
  clueStatusCheckArr: number[];
  consultantArr: Code[];
}

export interface FilterResult {
  screenData: ScreenData;
  /** An empty text after a reset. */
  carInfo?: CarInfo | '';
}

/** What the drawer starts with. The chosen options aren't part of it: the drawer remembers them itself. */
export interface FilterStart {
  screenData?: Partial<Pick<ScreenData, 'startTime' | 'endTime' | 'followQry'>>;
  carInfo?: CarInfo | '';
}

/** The first and the last moment of the days that were chosen. */
export const wholeDays = ({ startTime, endTime }: ScreenData) =>
  [startTime && `${startTime} 00:00:00`, endTime && `${endTime} 23:59:59`] as const;

/** What orders and sales are filtered by beside the time, as their requests take it. */
export const orderFilterOf = ({ screenData, carInfo }: FilterResult) => ({
  consultant: screenData.consultantArr.join(),
  customerSource: screenData.customerSourceCheckArr.join(),
  brandId: screenData.brandArr.join(),
  model: carInfo && carInfo.model,
});

/** The days and the vehicle that leads and customers are filtered by, as their requests take them. */
export function leadFilterOf({ screenData, carInfo }: Partial<FilterResult>) {
  const { varietyId: brandId, seriesId, model: modelId } = carInfo || {};
  return { beginTime: screenData?.startTime ?? '', endTime: screenData?.endTime ?? '', brandId, seriesId, modelId };
}

/** The filter of the list pages, a drawer from the right. */
@Injectable({ providedIn: 'root' })
export class FilterDrawer {
  private readonly navigation = inject(Navigation);

  /** `undefined` when the user closes the drawer without confirming. */
  openFilter(paramData: ScreenParamData, start: FilterStart = {}): Promise<FilterResult | undefined> {
    return this.navigation.openModal('ScreenViewPage', { ...start, paramData }, 'modal-from-right');
  }
}
