import type { Code } from '#services/codeDictionaries';
import { decided, get, post } from './client';
import type { ChecklistItem, DeliveryChecklists, Employee, SalesDict } from './lookups';
import type { Amount, OrderListItem, SigningCode } from './orders';
import type { Buyer, Page } from './records';

export interface StockVehicle {
  vin: string;
  dealerCode: string;
  warehouseCode?: string;
  warehouseName?: string;
  /** Days in stock. */
  days: number;
  storeAt: Code;
}

/** Stock vehicles of a model, which is given by its name. */
export const getStorageInfo = (body: { dealerCode: string; promotionNaming: string; vin?: string }) =>
  post<StockVehicle[]>('api/v1/vehicle/getStorageInfo', body);

/** Fields that have the same names when they are loaded and when they are saved. */
interface VehicleData {
  vin: string;
  /** Material number. */
  vsn: string;
  seriesName: string;
  modelCode: string;
  modelNumber: string;
  vehicleConfig: string;
  color: string;
  colorSimple: string;
  engineNumber: string;
  /** Number of the certificate of conformity. */
  qualifiedNumber: string;
  madeDate: string;
  baseCode: string;
}

export interface VehicleInfo extends VehicleData {
  modelName: string;
  vehicleTypeName: string;
  /** Saved as `seating`. */
  numberOfSeats: Code;
  /** Saved as `displacement`. */
  engineCapacity: Code;
}

export const getVehicleInfo = (vin: string) => get<VehicleInfo>('api/v1/vehicle/getVehicleInfo', { vin });

export interface ChangeCarBody extends VehicleData {
  orderNo: string;
  seating: Code;
  displacement: Code;
  salesName: string;
  unionId: Code;
  operatorId: Code;
  operatorName: string;
  latitude: number;
  longitude: number;
}

/** Puts another vehicle on an order. */
export const changeCarByOrder = (body: ChangeCarBody) => decided(post('api/v1/combine/changeCarByOrder', body));

/** An actual sale as it is saved: the vehicle put on an order, the buyer and the purchase. */
export interface ActualSalesBody extends Buyer, Partial<ChangeCarBody>, Partial<Record<keyof SalesDict, Code>> {
  actualNo?: string;
  dealerCode?: string;
  salesManId?: Code;

  wechat?: string;
  postCode?: string;
  ttbPhone?: string;
  ttbNickName?: string;
  agent?: string;
  agentIdNumber?: string;

  /** Region and address where the customer lives. */
  nowProvince?: string;
  nowCity?: string;
  nowCounty?: string;
  addressInfo?: string;

  vehicleTypeName?: string;
  vehicleUse?: Code;
  payTypes?: Code;
  firstPayAmount?: Amount;
  loanAmount?: Amount;
  serviceCharge?: Amount;
  /** Date of the invoice. */
  dateOfIssue?: string;
  /** Date of the delivery. */
  confirmedDate?: string;
  vehiclePrice?: Amount;
  totalCost?: Amount;
  /** Accessories, as free text. */
  boutique?: string;
  remark?: string;
}

/** Creates the actual sale of an order. */
export const inputNewActual = (body: ActualSalesBody) => decided(post('api/v1/actualSales/combine/newInputActual', body));

export const updateActualSales = (body: ActualSalesBody) => decided(post('api/v1/actualSales/updateActualSales', body));

export interface BoutiqueItem {
  name?: string;
  number: number;
  price?: number | null;
  type?: string;
  date?: string;
}

interface DeliverySheetFields {
  orderNo?: string;
  customerId?: Code;
  custName?: string;
  phone?: string;
  vin?: string;
  vehicleConfig?: string;
  /** The order's `modelNum`. */
  vehicleCode?: string;
  modelName?: string;
  color?: string;
  displacement?: Code;
  seating?: Code;
  salesName?: string;
  boutique?: BoutiqueItem[];
  /** Addresses joined by ","; the first picture shows the invoice. */
  vehiclePictures?: string;
  remark?: string;
  counselorLatitude?: number;
  counselorLongitude?: number;
}

export interface DeliveryCheckItem extends ChecklistItem {
  select: boolean;
}

export interface DeliverySheet extends DeliverySheetFields, Partial<Record<keyof DeliveryChecklists, DeliveryCheckItem[]>> {
  /** "1" once the customer has signed. */
  isSign?: Code;
  signPicture?: string;
  /** Date of the signature, as text to show. */
  confirmTime?: string;
  /** Empty until the back end has made the signed document. */
  pdfUrl?: string;
  /** "1" once the document was pushed to the community app. */
  isPushFlag?: Code;
}

/** The checklists hold the codes of the ticked entries, joined by ",". */
export interface DeliverySheetBody extends DeliverySheetFields, Partial<Record<keyof DeliveryChecklists, string>> {
  /** Id of the model; quotations only. */
  model?: Code;
}

/** Saves a delivery sheet or, without an `orderNo`, a quotation. */
export const saveDelivery = (body: DeliverySheetBody) => decided(post<SigningCode>('api/v1/saveDelivery', body));

export const getDeliveryByOrderNo = (orderNo: string) => get<DeliverySheet>('api/v1/getDeliveryByOrderNo', { orderNo });

/** Pushes the signed delivery sheet to the community app. */
export const pushDeliveryPdf = (orderNo: string) => decided(get('api/v1/pushPdfToTtb', { orderNo }));

/** Starts the electronic signing of a document, such as the "delivery" of an order number. */
export const requestSign = (body: { type: string; businessId: string }) => decided(post('api/v1/sign', body));

export interface ReviewPicture {
  path: string;
}

export interface PurchaseReview {
  /** Where the review came from. */
  channel: string;
  details?: {
    username: string;
    phone: string;
    /** Number of the customer's ID card. */
    cardId: string;
    dealerName: string;
    dealerCode: string;
    carType: string;
    vin: string;
    invoiceTime: string;
    /** The consultant's name. */
    advisor: string;
    commentInvitationTime: string;
    /** 1 to 5, as are those of the aspects. */
    score?: Code;
    scoreItems?: { ruleName: string; score: Code }[];
    text?: string;
    images?: ReviewPicture[];
  };
  /** What the customer added later. */
  data?: { title: string; text: string; images?: ReviewPicture[] }[];
}

/** The customer's review of a purchase; null when there is none. */
export const showBuyCarComment = (vin?: string) => get<PurchaseReview | null>('api/v1/showBuyCarComment', { vin });

/** Nothing in the app calls it. */
export const showCommentUpdateAndReply = (commentId: Code) => get('api/v1/showCommentUpdateAndReply', { commentId });

export interface CityStore {
  dealerCode: string;
  dealerShortname: string;
}

/** Stores of a city or, if given, of one of its counties, by region id. */
export const getCityStores = (city: Code, county?: Code) =>
  get<CityStore[]>('api/v1/getCityStore', { city, county: county || undefined });

export const getDeliveryEmployees = (dealerCodes: string, keyword?: string) =>
  get<Employee[]>('api/v1/dealer/employees', { dealerCodes, roles: 'sales_delivery', keyword });

/** Assigns an order's delivery person and time. */
export const saveDeliveryMission = (soNo: string, consignorId: Code, consignorName: string, consignorTime: string) =>
  decided(post('api/v1/saveDeliveryMission', { soNo, consignorId, consignorName, consignorTime }));

export const updateDeliveryMission = (soNo: string, consignorId: Code, consignorName: string, consignorTime: string) =>
  decided(post('api/v1/updateDeliveryMission', { soNo, consignorId, consignorName, consignorTime }));

export interface DeliveryMissionsQuery {
  consignorCode?: Code;
  unionId?: Code;
  page?: number;
  pageSize?: number;
  keyword?: string;
}

/** An order with its delivery task. */
export interface DeliveryMission extends OrderListItem {
  /** The task's id. */
  id: Code;
  /** The task's state: 3 assigned, 0 accepted, 1 delivered, 2 cancelled. */
  consignorCode: Code;
  consignorId: Code;
  consignorName: string;
  consignorTime: string;
}

export const getDeliveryMissionList = (query: DeliveryMissionsQuery) =>
  get<Page<DeliveryMission>>('api/v1/getDeliveryMissionList', query);

export interface CancelMissionBody {
  id: Code;
  consignorCode: Code;
  vin?: string;
  reason: string;
}

export interface ReceiveMissionBody extends CancelMissionBody {
  consignorId: Code;
  consignorName: string;
}

export interface MissionTimeBody {
  id: Code;
  consignorCode: Code;
  consignorTime: string;
}

// The answers' `data` is a text for the user.

export const receiveDeliveryMission = (body: ReceiveMissionBody) => decided(post<string>('api/v1/receiveDeliveryMission', body));

export const cancelDeliveryMissionAfterReceive = (body: CancelMissionBody) =>
  decided(post<string>('api/v1/cancleDeliveryMissionAfterReceive', body));

export const updateDeliveryMissionTime = (body: MissionTimeBody) => decided(post<string>('api/v1/updateDeliveryMissionTime', body));
