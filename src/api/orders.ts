import type { Code } from '#services/codeDictionaries';
import { decided, get, path, post } from './client';
import type { Buyer, Page, Rows } from './records';

export interface OrdersQuery {
  dealerCode?: string;
  unionId?: Code;
  /** Ids of the chosen consultants, joined by ",". */
  consultant?: string;
  startCreateTime?: string;
  endCreateTime?: string;
  customerSource?: string;
  brandId?: string;
  model?: Code;
  /** The list's tab, "0" to "3"; the rows hold an 8-digit state under this name. */
  orderStatus?: string;
  page?: number;
  pageSize?: number;
  keyword?: string;
}

export interface OrderListItem {
  orderNo: string;
  customerId: Code;
  cusName: string;
  phone: string;
  gender?: Code;
  /** Type of the certificate; `identity` is its number. */
  ctCode?: Code;
  identity?: string;
  /** Label of the customer's source. */
  resource?: string;
  modelName?: string;
  modelNum?: string;
  vehicleConfig?: string;
  color?: string;
  displacement?: Code;
  seating?: Code;
  /** Empty until a vehicle is matched. */
  vin?: string;
  orderStatus: Code;
  orderSource?: Code;
  isPayOk?: Code;
  /** State of the delivery sheet: 0 none, 2 saved, 3 signed by the customer, 1 completed. */
  isDeliveryFinish?: Code;
  /** Whether a delivery person is assigned, "0" or "1". */
  sign?: Code;
  /** Whether the sale is invoiced, 0 or 1. */
  invoiceCode?: Code;
  salesName: string;
  createTime: string;
  buyTotal: number;
}

export const getOrders = (query: OrdersQuery) => get<Page<OrderListItem>>('api/v1/getOrders', query);

export interface OptionalItem {
  optionalId: Code;
  optionalName: string;
  optionalPrice: number;
  type?: string;
  date?: string;
}

export interface ActivityOfferItem {
  activityOffersId: Code;
  activityName: string;
  activityPrice: number;
  type?: string;
  date?: string;
}

export interface ServicePackageItem {
  packageId: Code;
  packageName: string;
  packagePrice: number;
  type?: string;
  date?: string;
}

/** An amount in yuan, as typed or as sent by the server. Null after the user has cleared the field. */
export type Amount = number | string | null;

/** Saved as a whole, so fields that no page uses must be sent back unchanged. */
export interface OrderRecord extends Buyer {
  orderNo?: string;
  orderStatus?: Code;
  /** Number of the online order that this one was made from. */
  oldSoNo?: string;
  dealerCode?: string;
  /** Who created the order; the customer's consultant is `salesManId`. */
  unionId?: Code;
  salesManId?: Code;
  salesName?: string;

  /** Region found for the address on the certificate. */
  realProvince?: string;
  realCity?: string;
  realCounty?: string;

  varietyId?: Code;
  varietyName?: string;
  seriesId?: Code;
  seriesName?: string;
  seriseCode?: string;
  /** Id of the model. */
  model?: Code;
  modelName?: string;
  colorId?: Code;
  color?: string;
  vin?: string;
  vehicleConfig?: string;
  modelNum?: string;
  displacement?: Code;
  seating?: Code;

  payMode?: Code;
  vehicleUse?: Code;
  /** Payment channel, online or offline. */
  subsPay?: Code;
  /** Picture that proves an offline payment. */
  paymentIcons?: string;
  /** Whether a deposit is paid, "0" or "1"; `subscription` is its amount. */
  isDownPayment?: Code;
  subscription?: Amount;
  buyTotal?: Amount;
  mgPrice?: Amount;
  deliveringDate?: string;
  remark?: string;

  optionalList?: OptionalItem[];
  activityOffersList?: ActivityOfferItem[];
  servicePackageList?: ServicePackageItem[];
  otherOffers?: Amount;

  /** "0" until an agreement has been drawn up, signed or not. */
  isSignOrderDeal?: Code;
  /** "0" until a purchase contract has been drawn up, signed or not. */
  isSignContract?: Code;
}

// Functions that end in "App" serve direct-sale stores, their namesakes all other stores.

export const getOrderInfo = (orderNo: string) => get<OrderRecord>('api/v1/getOrderInfo', { orderNo });

export const getOrderInfoApp = (orderNo: string) => get<OrderRecord>('api/v1/getOrderInfoApp', { orderNo });

export interface CancelOrderBody {
  certificateNo?: string;
  certificateType?: Code;
  cusName: string;
  dealerCode: string;
  orderNo: string;
  phone: string;
  reason: string;
  unionId: Code;
}

export const cancelOrder = (body: CancelOrderBody) => decided(post('api/v1/cancelOrder', body));

export const updateOrder = (order: OrderRecord) => decided(post('api/v1/updateOrder', order));

export const updateOrderApp = (order: OrderRecord) => decided(post('/api/v1/updateOrderApp', order));

export const createOrderRecord = (order: OrderRecord) => decided(post<{ orderNo: string }>('api/v1/createOrder', order));

export const createOrderRecordApp = (order: OrderRecord) => decided(post('api/v1/createOrderApp', order));

export interface OrderAgreement extends OrderRecord {
  /** "1" once the customer has signed. */
  isSign?: Code;
  signPicture?: string;
  /** Date of the signature, as text to show. */
  confirmTime?: string;
}

export interface SigningCode {
  /** Picture of the code that the customer scans to sign, an image source as it is. */
  base64: string;
}

export const saveOrderAgreement = (agreement: OrderAgreement) => decided(post<SigningCode>('api/v1/saveOrderAgreement', agreement));

export const getAgreementByOrderNo = (orderNo: string) => get<OrderAgreement>('api/v1/getAgreementByOrderNo', { orderNo });

/** Code with which the customer signs a record in the chat app. */
export const getWxAcode = (id: Code, type: Code) => post<SigningCode>('api/third/weChat/getwxAcode', { id, type });

export interface EShopOrdersQuery {
  potentialCustomerId?: Code;
  /** Counts pages from 0, not rows. */
  offset?: number;
  limit?: number;
  keyword?: string;
  showAll?: boolean;
}

export interface EShopOrder {
  E_SHOP_ORDER_NO: string;
  CUSTNAME: string;
  GENDER?: Code;
  TEL: string;
  SERIES?: string;
  TOTAL_PRICE: number;
  CREATED_AT: Code;
}

/** A customer's online-shop orders. */
export const getSmpsOrderListInfo = (query: EShopOrdersQuery) => get<Rows<EShopOrder>>('api/v1/getSmpsOrderListInfo', query);

/** Token for the business page of the community app. */
export const getTtbClientToken = () => get<string>('api/v1/user/ttbClientToken');

/** Code of the store that delivers to a customer by default; may be empty. */
export const getStoreLogicAdjustment = (id: Code) => get<string>('api/v1/storeLogicAdjustment', { id });

/** Amount still to be paid for an order. */
export const getPayView = (orderNo: string) => get<{ awaitPayAmount: number }>(path`api/v1/payment/payView/${orderNo}`);

export interface PaymentCodeBody {
  payWay: 'WX' | 'ALIPAY' | 'POS';
  /** "2" for "POS", else empty. */
  posType: '2' | '';
  orderNo: string;
  currentPayAmount: number;
}

/** Picture of a payment code: `data` itself for "POS", else `data.qr`. */
export const getPaymentQrCode = (body: PaymentCodeBody) => post<string | { qr: string }>('api/v1/payment/getPaymentQrCode', body);

/** Optional extras of a model, which is given by its name. */
export const getPaymentOptional = (dealerCode: string, promotionNaming: string) =>
  post<OptionalItem[]>('api/v1/payment/getOptional', { dealerCode, promotionNaming });

/** Activity offers of a model, which is given by its name. */
export const getActivityOffers = (dealerCode: string, promotionNaming: string) =>
  post<ActivityOfferItem[]>('api/v1/payment/getActivityOffers', { dealerCode, promotionNaming });

export const getServicePackage = (dealerCode: string, vehicleSeriesCode: string) =>
  post<ServicePackageItem[]>('api/v1/payment/getServicePackage', { dealerCode, vehicleSeriesCode });
