import type { Code } from '#services/codeDictionaries';
import type { ActualSalesRow } from './audits';
import { decided, get, path, post } from './client';
import type { ClueRecord } from './leads';
import type { OrderListItem, OrdersQuery } from './orders';
import type { ReceptionRecord } from './reception';
import type { DefeatedCustomer, Page, Rows } from './records';

// The lists of the current month. Where a request takes `searchType`, a search cancels the one before it.

/** Choices are joined by ",". */
export interface MonthCustomersQuery {
  contentQry: string;
  offset: number;
  beginTime: string;
  endTime: string;
  consultant: Code;
  brandId?: Code;
  seriesId?: Code;
  modelId?: Code;
  level: string;
  keyCustomers: string;
  potentialCustomerStatus: string;
  followUpTimes: string;
  arrival: string;
  customerSource: string;
  recentFollowUp: string;
  isOnlineOrder: string;
  followQry: string;
}

export interface MonthPotentialCustomerRow {
  POTENTIAL_CUSTOMERS_ID: Code;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  STAR_LEVEL?: Code;
  ORIGINAL_LEVEL?: Code;
  CONFIG_NAME?: string;
  /** "今日到店" or "明日到店" when a visit is due. */
  DAO_DIAN_TAG?: string;
  /** Number of late follow-ups. */
  YU_QI_NUMS?: number;
  ZB_STR?: string;
  CONSULTANT_NAME?: string;
  /** Epoch milliseconds. */
  PLAN_ACTION_DATE?: number;
  CREATED_AT?: string;
  ORDER_TYPE?: string;
}

export const getManageQueryCustInfo = (query: MonthCustomersQuery, searchType: boolean) =>
  get<Rows<MonthPotentialCustomerRow>>('api/v1/getManageQueryCustInfo', query, { searchType });

export interface MonthDefeatsQuery {
  contentQry: string;
  offset: number;
  beginTime: string;
  endTime: string;
  consultant: Code;
  brandId: string;
  level: string;
}

export const getManageFailListInfo = (query: MonthDefeatsQuery) => get<Rows<DefeatedCustomer>>('api/v1/getManageFailListInfo', query);

export interface MonthCluesQuery {
  contentQry: string;
  offset: number;
  beginTime: string;
  endTime: string;
  platForm: string;
  consultant: Code;
  brandId?: Code;
  seriesId?: Code;
  modelId?: Code;
  /** Codes, though the rows hold the state's text under this name. */
  clueStatusStr: string;
}

export interface MonthClue extends ClueRecord {
  issuedDateStr?: string;
}

export const getManageQueryClueInfo = (query: MonthCluesQuery, searchType: boolean) =>
  get<Rows<MonthClue>>('api/v1/getManageQueryClueInfo', query, { searchType });

export interface MonthReceptionsQuery {
  keyword: string;
  /** Absent when the total is asked for. */
  pageNo?: number;
  arrivalTimeStart: string;
  arrivalTimeEnd: string;
  consultantIds: Code;
  purpose: string;
  /** Empty for both. */
  isInvited: boolean | '';
  passengerArrivalTimes: string;
}

export interface MonthReception extends ReceptionRecord {
  faceImageUrl?: string;
  assignTime?: string;
}

export const getReceptionOfCurrentMonth = (query: MonthReceptionsQuery, searchType: boolean) =>
  get<{ list: MonthReception[] }>('api/v1/receptionOfCurrentMonth', query, { searchType });

export const getReceptionOfCurrentMonthCount = (query: MonthReceptionsQuery, searchType: boolean) =>
  get<{ total: number }>('api/v1/receptionOfCurrentMonthCount', query, { searchType });

export interface MonthOrdersQuery extends OrdersQuery {
  /** `RoleType.manager` if the user is a manager in the store, also while they work in the personal view. */
  roleType: string;
}

export const getMonthOrders = (query: MonthOrdersQuery) => get<Page<OrderListItem>>('api/v1/getMothOrders', query);

export interface MonthDealsQuery extends Omit<MonthOrdersQuery, 'startCreateTime' | 'endCreateTime' | 'orderStatus'> {
  startCheckTime?: string;
  endCheckTime?: string;
  /** "0" passed, "1" being returned, "2" returned. */
  type: string;
}

export const getDealActual = (query: MonthDealsQuery) => get<Page<ActualSalesRow>>('api/v1/actualSales/getDealActual', query);

export interface BackVehicleBody {
  actualNo: string;
  reason: string;
  /** Name of the user. */
  salesName: string;
  unionId: Code;
}

/** Applies for the return of a sold vehicle. Nothing in the app calls it. */
export const applyBackVehicle = (body: BackVehicleBody) => decided(post('api/v1/back/vehicleApply', body));

/** Appeals against a refused return. Nothing in the app calls it. */
export const appealBackVehicle = (body: BackVehicleBody) => decided(post('api/v1/back/vehicleAppeal', body));

/** Takes up a defeated customer again. */
export const activatePotential = (customerId: Code) => decided(post(path`/api/v1/potential/${customerId}/activatePotential`));
