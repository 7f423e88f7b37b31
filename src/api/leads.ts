import type { Code } from '#services/codeDictionaries';
import type { Province } from '#services/dialogs/pickers';
import { storedStoreList } from '#services/session/sessionStore';
import { decided, get, path, post } from './client';
import type { FollowUpRecord } from './potential';
import type { Rows } from './records';

export interface ClueRecord {
  id: Code;
  customerName?: string;
  gender?: Code;
  tel?: string;
  /** "0" issued by the maker, "1" built by a consultant. */
  clueType?: Code;
  /** Joined by ",". */
  ORDER_SOURCE?: string;
  seriesName?: string;
  modelName?: string;
  clueSource?: string;
  DEALER_CODE?: string;
  /** The wash deadline. */
  contactByDateStr?: string;
  to_shop_times?: Code;
  clueStatus?: Code;
  clueStatusStr?: string;
  /** The consultant to whom the customer was assigned, and the name. */
  saleMan?: Code;
  empMan?: string;
  custDistributionDateStr?: string;
  custIntent?: string;
  /** When the lead was issued. */
  time?: string;
}

export interface ClaimableCluesQuery {
  offset: number;
  limit: number;
  contentQry: string;
  mark: number;
  likeValue: string;
  clueLable: string;
  brandId: string;
  beginTime: string;
  endTime: string;
}

const manageStores = () => storedStoreList()?.map(store => store.code).join();

const cluesOf = (mark: string) => (offset: number, limit: number, contentQry: string, unionId: Code) =>
  get<Rows<ClueRecord>>('api/v1/getToFollowClue', { mark, offset, limit, contentQry, unionId, manageStores: manageStores() });

export const getClaimableClues = (query: ClaimableCluesQuery) =>
  get<Rows<ClueRecord>>('api/v1/getToFollowClue', { ...query, manageStores: manageStores() });

export const getCluesToWash = cluesOf('0');
export const getPendingClues = cluesOf('1');
export const getOverdueClues = cluesOf('2');
export const getCompletedClues = cluesOf('98');

/** `seriesId` is the brand, `modelId` the series and `configId` the model. */
export interface ClueDetail {
  id: Code;
  customerName?: string;
  gender?: Code;
  tel?: string;
  openId?: string;
  issuedDate?: string;
  /** The lead's source. */
  customerIncome?: string;
  custIntent?: string;
  /** "有效", "待定" or "无效". */
  cleanResult?: string;
  intentLevel?: Code;
  seriesId?: Code;
  modelId?: Code;
  configId?: Code;
  configName?: string;
  retainCapitalAddress?: string;
  intentionDealerCode?: string;
  listRecord?: FollowUpRecord[];
  age?: number;
  CONSULTANT_NAME?: string;
  CUSTOMER_FROM?: string;
  PLAN_ACTION_DATE?: string;
  INTENT_LEVEL_NAME?: string;
  MODEL_NAME?: string;
}

export const getClueDetail = (id: Code) => get<ClueDetail>('api/v1/getClueDetail', { id });

const json = { 'Content-Type': 'application/json' };

/** `clueIds` joins the ids with ",". */
export const claimClues = (body: { clueIds: string }) => decided(post('api/v1/clueAssign', body, json));

/** The result of washing a lead. Unlike in `ClueDetail` the ids of brand, series and model have the right names here. */
export interface ClueWashRecord {
  inviteResult: string;
  clueId: Code;
  taskType: string;
  remark: string;
  level?: Code;
  customerName?: string;
  gender?: Code;
  brandId?: Code;
  seriesId?: Code;
  modelId?: Code;
  /** Code of the invalid reason. */
  reason: Code;
  /** The next follow-up of a pending lead, otherwise the expected arrival. */
  inviteInDate?: string;
  consultantId: Code;
  intentionProvince?: string;
  intentionCity?: string;
  county?: string;
  intentionDealerCode?: string;
  retainCapitalAddress?: string;
}

export const saveClueFollow = (body: ClueWashRecord) => decided(post('api/v1/clueFollow', body, json));

/** Makes an invalid lead valid again. */
export const activateClue = (body: ClueWashRecord) => decided(post('api/v1/clueActive', body, json));

/** The stores of a city and county, by region id. */
export const getStoreInformation = (city: Code, county: Code) =>
  get<{ dealerCode: string; dealerShortname: string }[]>('api/v1/getStoreInformation', { city, county });

/** The regions outside the dealer's own area. */
export const getOutsideRegions = (dealerCode: string) => get<Province[]>(path`api/v1/region/outside/${dealerCode}`);

export const getCurDateTime = () => post<Code>('api/v1/getCurDateTime');

/** A customer whom two consultants claim. */
export interface CollisionRecord {
  ID: Code;
  POTENTIAL_CUSTOMERS_ID?: Code;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  CONFIG_NAME?: string;
  INITAIL_LEVEL?: Code;
  OLD_CONSULTANT: Code;
  OLD_CONSULTANT_NAME: string;
  CURR_CONSULTANT: Code;
  CURR_CONSULTANT_NAME: string;
  CREATED_AT_STR?: string;
  PROCESSED_DATE_STR?: string;
  /** Whether the new consultant gets the customer, by `YesNo`. */
  PROCESSED_STATUS?: Code;
}

/** `mark` 0 asks for the pending ones, 1 for the decided ones. */
export const getPotentialCollisionList = (query: { mark: number; offset: number; limit: number; contentQry: string }) =>
  get<Rows<CollisionRecord>>('api/v1/qryPotentailCollisionList', query);

/** Gives the customer to one of the two consultants. */
export const checkPotentialCollision = (body: { consultant: string; id: string }) => decided(post('api/v1/checkPotentailCollision', body));

export interface CustomerAssignmentBody {
  /** One id, or several joined by ",". */
  potentialCustomersId: Code;
  consultantName: string;
  consultantId: Code;
  /** A `TransferType`. */
  transferInvitation?: Code;
  invitationTime?: string;
}

export const assignPotentialCustomer = (body: CustomerAssignmentBody) => decided(post('api/v1/potentialCustomerAssign', body));

interface SelfBuiltClueBody {
  mobilePhone: string;
  remark?: string;
  clueType: number;
  customerName: string;
  gender?: Code;
  oneLevelLable: string;
  twoLevelLable: string;
  threeLevelLable: string;
  intentBrandId: Code;
  intentSeriesId: Code;
  intentModelId: Code;
  assignedConsultantId: Code | null;
  retainCapitalAddress?: string;
}

export interface StoreClueBody extends SelfBuiltClueBody {
  intentLevel: Code;
  openId?: string;
}

export interface OutsideClueBody extends SelfBuiltClueBody {
  dealerCode: string;
  intentionProvince: string;
  intentionCity: string;
  county: string;
  outsideCreater: string;
}

/** Creates a lead of the selected store. */
export const addPotentialCustomerClue = (body: StoreClueBody) => decided(post('api/v1/potential/follow/addPotentialCustomerClue', body));

/** Shares a lead with the dealers of another city. */
export const addOutsideClue = (body: OutsideClueBody) => decided(post('/api/v1/addOutsideClue', body));

export interface OnlineOrderQuery {
  sourceOrConsultantName?: string;
  offset: number;
  beginTime?: string;
  endTime?: string;
  platForm?: string;
  consultant?: string;
  brandId?: Code;
  seriesId?: Code;
  modelId?: Code;
  clueStatus?: string;
  potentialCustomerStatus?: string;
}

export interface OnlineOrderLead {
  customerName: string;
  /** "男" or "女". */
  gender?: string;
  mobilePhone: string;
  /** "潜客" for a potential customer, otherwise a lead. */
  clueOrPcus?: string;
  clueOrPcusStatusName?: string;
  lableName?: string;
  activitySource?: string;
  carTypeName?: string;
  consultantName?: string;
  pcusTime?: string;
  clueTime?: string;
  clueStatusStr?: string;
  potentialCustomersId?: Code;
  /** The consultant who owns the row. */
  unionId?: Code;
}

/** A search cancels the one before it. */
export const getOnlineOrderList = (query: OnlineOrderQuery, searchType: boolean) =>
  get<Rows<OnlineOrderLead>>('api/v1/onlineOrder/list', query, { searchType });

export interface TestDriveAllocationBody {
  customerName?: string;
  mobilePhone?: string;
  /** The test-drive specialist. */
  driveAttachId: Code;
  driveAttachName: string;
  taskDate: string;
  potentialCustomersId: Code;
}

export const allocateTestDriveTask = (body: TestDriveAllocationBody) => decided(post('api/v1/testDriving/task/allocation', body));
