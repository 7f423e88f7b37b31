import {
  arrivalOptions, brandOptions, clueStatusOptions, type Code, customerSourceOptions, followUpCountOptions, intentLevelOptions,
  keyCustomerOptions, leadPlatformOptions, onlineOrderOptions, type Option, orderStatusOptions, potentialStatusOptions,
  recentFollowUpOptions, textOptions, visitCountOptions, visitPurposeOptions, yesNoOptions,
} from '#services/codeDictionaries';
import type { ScreenData, ScreenParamData } from '#services/navigation/filter';

export type Choice = Option<Code | boolean>;

export interface Section {
  /** The field of `paramData` that shows the section. */
  name: keyof ScreenParamData;
  title?: string;
  /** The field of `paramData` that may hold another title. */
  titleIn?: 'dateName' | 'consultantLabel';
  /** The field of the result with the ids of the chosen options. */
  result?: keyof ScreenData;
  /** Absent if they come from the server. */
  options?: Choice[];
  single?: boolean;
}

/** The sections in the order of the screen. */
export const sections: Section[] = [
  { name: 'dateName', titleIn: 'dateName' },
  { name: 'isOnlineOrder', title: '线上订单', result: 'isOnlineOrderCheckArr', options: onlineOrderOptions },
  { name: 'orderStatusList', title: '订单状态', result: 'orderStatusArr', options: orderStatusOptions, single: true },
  { name: 'purpose', title: '进店目的', result: 'purposeCheckArr', options: visitPurposeOptions },
  { name: 'isInvited', title: '邀约客户', result: 'isInvitedCheckArr', options: yesNoOptions },
  { name: 'passengerArrivalTimes', title: '到店次数', result: 'passengerArrivalTimesCheckArr', options: visitCountOptions },
  {
    name: 'platformList', title: '平台', result: 'platformArr',
    options: textOptions(...leadPlatformOptions.map(({ platform }) => platform)),
  },
  { name: 'onlineOrderPlatform', title: '平台', result: 'onlineOrderPlatformCheckArr' },
  { name: 'brandList', title: '品牌', result: 'brandArr', options: brandOptions.map(({ id, brand }) => ({ id, value: brand })) },
  { name: 'carModel', title: '车型' },
  { name: 'potentialCustomerLevel', title: '潜客等级', result: 'potentialCustomerLevelArr', options: intentLevelOptions },
  { name: 'keyCustomers', title: '星标客户', result: 'keyCustomersCheckArr', options: keyCustomerOptions },
  { name: 'potentialCustomerStatus', title: '潜客状态', result: 'potentialCustomerStatusCheckArr', options: potentialStatusOptions },
  { name: 'followUpTimes', title: '跟进次数', result: 'followUpTimesCheckArr', options: followUpCountOptions },
  { name: 'arrival', title: '到店情况', result: 'arrivalCheckArr', options: arrivalOptions },
  { name: 'customerSource', title: '客户来源', result: 'customerSourceCheckArr', options: customerSourceOptions },
  { name: 'recentFollowUp', title: '最近跟进', result: 'recentFollowUpCheckArr', options: recentFollowUpOptions },
  { name: 'clueStatus', title: '线索状态', result: 'clueStatusCheckArr', options: clueStatusOptions },
  { name: 'followQry', title: '跟进记录关键字' },
  { name: 'consultant', title: '销售顾问', titleIn: 'consultantLabel', result: 'consultantArr' },
];
