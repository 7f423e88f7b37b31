import type { Code } from '#services/codeDictionaries';
import { decided, get, post } from './client';
import type { Labelled } from './contracts';
import type { ActualSalesBody } from './delivery';
import type { SalesDict } from './lookups';
import type { DefeatedCustomer, Page, Rows } from './records';

export interface PlLostFollowQuery {
  isAudit: 0 | 1;
  offset: number;
  limit: number;
  contentQry: string;
  isFailed: 'YES';
}

/** A consultant's request to give up a potential customer. */
export interface LostFollowItem extends DefeatedCustomer {
  /** The follow-up action that holds the request, by which it is decided. */
  ACTION_ID: Code;
  LOSE_STATUS_STR?: string;
}

export const getPlLostFollowList = (query: PlLostFollowQuery) => get<Rows<LostFollowItem>>('api/v1/plLostFollowList', query);

export interface AuditLostFollowBody {
  /** "0" rejects, "2" approves. */
  operationMark: '0' | '2';
  /** `ACTION_ID`s, joined by ",". */
  ids: string;
  /** Why it is rejected. */
  reviewResult: string;
}

export const auditPlLostFollow = (body: AuditLostFollowBody) => decided(post('api/v1/plLostFollowAudit', body));

export interface ActualSalesQuery {
  roleType?: string;
  /** "0" waiting, "1" audited. */
  actualStatus?: string;
  dealerCode?: string;
  unionId?: Code;
  page?: number;
  pageSize?: number;
  keyword?: string;
}

/** An actual sale in a list. */
export interface ActualSalesRow {
  actualNo: string;
  orderNo: string;
  customerId?: Code;
  /** The sale's own record calls it `cusName`. */
  custName: string;
  gender?: Code;
  phone: string;
  /** Label of the customer's source. */
  resource?: string;
  vin?: string;
  vehicleConfig?: string;
  modelName?: string;
  modelNum?: string;
  color?: string;
  seating?: Code;
  displacement?: Code;
  vehiclePrice?: number;
  totalCost?: number;
  salesName: string;
  createTime: string;
  /** When it was audited. */
  checkDate?: string;
  time?: string;

  actStatus?: Code;
  isComplete?: boolean;
  /** Request to change an audited sale: 0 waiting, 1 rejected. */
  applyUpdate?: Code;
  /** Whether the customer has reviewed the purchase, "0" or "1". */
  isComment?: Code;
  /** Whether the sale is invoiced, 0 or 1. */
  invoiceCode?: Code;
  /** State of the delivery sheet: 0 none, 2 saved, 3 signed by the customer, 1 completed. */
  isDeliveryFinish?: Code;
  /** Tag of the month's deals: 1 N, 2 H, 3 A. */
  status?: Code;
}

export const getActualSales = (query: ActualSalesQuery) => get<Page<ActualSalesRow>>('api/v1/actualSales/getActualSales', query);

export interface AuditActualBody {
  actualNo: string;
  /** "0" rejects, "1" approves. */
  checkResult: '0' | '1';
  dealerCode: string;
  salesName: string;
  unionId: Code;
}

/** The answer's `data` is a text for the user. */
export const auditActual = (body: AuditActualBody) => decided(post<string>('api/v1/actualSales/auditActual', body));

/** Asks to change an audited sale. Nothing in the app calls it. */
export const applyUpdateActual = (body: object) => decided(post('api/v1/actualSales/applyUpdateActual', body));

export const getRejectReason = (actualNo: string) => get<string>('api/v1/actualSales/getRejectReason', { actualNo });

export type ActualSalesRecord = Labelled<ActualSalesBody, keyof SalesDict>;

export const getActualSalesInfo = (actualNo: string) =>
  get<ActualSalesRecord>('api/v1/actualSales/getActualSalesInfo', { actualNo });

export interface MarketPicturesQuery {
  /** "0" unbound, "1" bound. */
  bindStatus?: string;
  keywords?: string;
  page?: number;
  pageSize?: number;
  unionId?: Code;
}

/** A photo of a vehicle's delivery, sooner or later bound to the actual sale. */
export interface DeliveryPictureRecord {
  id: Code;
  /** The picture's address. */
  picture?: string;
  uploader: string;
  createTime: string;
  /** Where it was uploaded. */
  address: string;
  cusName?: string;
  phone?: string;
  vin?: string;
  binder?: string;
  bindTime?: string;
}

export const getMarketPictures = (query: MarketPicturesQuery) =>
  get<Page<DeliveryPictureRecord>>('api/v1/normsMarket/getMarketPictures', query);

export interface BindPictureBody {
  actualNo: string;
  binder: string;
  /** The photo's id. */
  id: Code;
  unionId: Code;
}

export const bindPictureToActual = (body: BindPictureBody) => decided(post('api/v1/normsMarket/bindPictureToActual', body));

export const deleteMarketPicture = (id: Code) => decided(get('api/v1/normsMarket/deleteMarketPicture', { id }));

export const unbindPictureToActual = (id: Code) => decided(get('api/v1/normsMarket/unbindPictureToActual', { id }));

export interface NeedBindActualQuery {
  dealerCode?: string;
  keywords?: string;
  page?: number;
  pageSize?: number;
}

/** Actual sales to which a delivery photo can be bound. */
export const getNeedBindActual = (query: NeedBindActualQuery) =>
  get<Page<ActualSalesRow>>('api/v1/normsMarket/getNeedBindActual', query);

export interface UploadPictureBody {
  address?: string;
  latitude?: number;
  longitude?: number;
  picture?: string;
  remark?: string;
  uploader?: string;
  uploaderId?: Code;
}

export const saveUploadPicture = (body: UploadPictureBody) => decided(post('api/v1/normsMarket/saveUploadPicture', body));
