import type { Code } from '#services/codeDictionaries';
import { decided, path, warehouseClient } from './client';
import type { Rows } from './records';

/** A stock vehicle that a dealer can allocate or move. */
export interface AllocatableVehicle {
  vin: string;
  brand: string;
  /** The model's name. */
  promotionNaming: string;
  dealerCode: string;
  warehouseName: string;
  /** Set by the pickers. */
  checked?: boolean;
}

export const getAllocationOrderVehicles = (orderNo: string) =>
  warehouseClient<AllocatableVehicle[]>({ url: path`/api/vexa/allocation/${orderNo}`, method: 'get' });

export interface AllocationVinsBody {
  dealerCode: string;
  limit?: number;
  pageNum?: number;
  vin?: string;
  /** Joined by ","; the four below are quoted lists, 'A','B'. */
  sorts?: string;
  vehiclePlatformCodes?: string;
  promotionNamings?: string;
  vehicleTypeNames?: string;
  colorNames?: string;
}

/** Stock vehicles that a dealer can allocate. */
export const searchAllocationVins = (body: AllocationVinsBody) =>
  warehouseClient<{ data: Rows<AllocatableVehicle> }>({
    url: path`/api/vexa/allocation/vin/${body.dealerCode}`,
    method: 'post',
    data: body,
  });

export interface DealerInfoQuery {
  /** The text to search for. */
  dealerCode: string;
  pageNum: number;
  limit: number;
  selfDealerCode?: string;
  type?: 'allocation' | 'moveLib';
}

export interface DealerInfoRow {
  dealerCode: string;
  companySimplename: string;
  /** Set by the pickers. */
  checked?: boolean;
}

export const getAllocationDealerInfo = (query: DealerInfoQuery) =>
  warehouseClient<Rows<DealerInfoRow>>({ url: '/api/vexa/allocation/dealerInfo', method: 'get', params: query });

/** The record of one dealer, by its `dealerCode`: that of the user's own store. */
export const getAllocationDealerInfoOne = (query: DealerInfoQuery) =>
  warehouseClient<Rows<DealerInfoRow>>({ url: '/api/vexa/allocation/dealerInfo/one', method: 'get', params: query });

/** A transfer of stock vehicles to another dealer. */
export interface AllocationOrder {
  allocation_order_no: string;
  moveout_code: string;
  /** Short name of the sending dealer. */
  companySimplename: string;
  movein_code: string;
  /** Short name of the receiving dealer. */
  inCompanySimplename: string;
  link_by: string;
  link_man_tel: string;
  apply_count: number | null;
  allocation_type: Code | null;
  allocationTypeName?: string;
  /** Always empty. */
  apply_rk?: string;
  remark: string;
  vehicles?: AllocatableVehicle[];
  /** When the order was applied for or cancelled, 14 digits. */
  allocateDate?: string;
  allocation_order_status: Code | null;
  /** Empty until the vehicles have departed. */
  move_status: Code | null;
  apply_at?: string;
}

export const applyAllocation = (order: AllocationOrder) =>
  decided(warehouseClient({ url: '/api/vexa/allocation/apply', method: 'post', data: order }));

export interface OutStockBody {
  allocation_order_no: string;
  movein_code: string;
  moveout_code: string;
  /** Name of the user. */
  outStockBy: string;
  /** 14 digits. */
  allocationOutTime: string;
}

/** Filters of the order lists. */
export interface OrderFilter {
  moveOutCode?: string;
  moveInCode?: string;
  /** Days of application, "YYYY-MM-DD" or empty. */
  applyStart: string;
  applyEnd: string;
  vin?: string;
}

export interface OrderListQuery extends Partial<OrderFilter> {
  /** The stores whose orders are listed. */
  dealerCodes: string[];
  limit: number;
  pageNum: number;
  /** Whether these stores send the vehicles or receive them. */
  type?: 'out' | 'in';
}

const searchAllocations = (state: string) => (query: OrderListQuery & { allocationStatus?: number; moveStatus?: number }) =>
  warehouseClient<Rows<AllocationOrder>>({ url: `/api/vexa/allocation/search${state}`, method: 'post', data: query });

export const searchAllocationAll = searchAllocations('All');
export const searchAllocationPend = searchAllocations('Pend');
export const searchAllocationAudited = searchAllocations('Audited');
export const searchAllocationDeparted = searchAllocations('Departed');
export const searchAllocationComplete = searchAllocations('Complete');

/** A vehicle of an order, as its receiver sees it. */
export interface AllocationVehicle {
  vin: string;
  /** The brand's name. */
  marketNaming: string;
  promotionNaming: string;
  /** `TransportStatus.departed` until it is received. */
  moveStatus: Code;
  inWarehouseName: string;
  checked?: boolean;
}

export const getAllocationVinInfo = (orderNo: string) =>
  warehouseClient<AllocationVehicle[]>({ url: path`/api/vexa/allocation/vinInfo/${orderNo}`, method: 'get' });

export interface AllocationReceipt {
  dealerCode: string;
  allocationNo: string;
  longitude?: number;
  latitude?: number;
  address: '';
  /** Name of the user. */
  receiptBy: string;
  receiptRemark: '';
  mode: number;
  /** 14 digits. */
  allocationEnterTime: string;
  vinList: AllocationVehicle[];
}

export const completeAllocation = (receipt: AllocationReceipt) =>
  decided(warehouseClient({ url: '/api/vexa/allocation/allocationComplete', method: 'post', data: receipt }));

/** Marks an order's vehicles as departed. */
export const outStockAllocation = (body: OutStockBody) =>
  decided(warehouseClient({ url: '/api/vexa/allocation/outStock', method: 'post', data: body }));

export const cancelAllocation = (order: AllocationOrder) =>
  decided(warehouseClient({ url: '/api/vexa/allocation/cancel', method: 'post', data: order }));

export interface StockFiguresQuery {
  /** Codes of the stores, joined by ",". */
  dealerCode: string;
  /** "0" this store, "1" the stores in the user's charge, "2" the dealer system. */
  type: string;
}

/** Some endpoints send `data` as a JSON text, which holds this. */
export interface StockResult<T> {
  resultCode: Code;
  data: T;
}

export interface CarManagementFigures {
  dealerTransit: number;
  dealerWarehouse: number;
  /** Sold this month. */
  SaleMonthData: number;
  /** All stock. */
  catSumData: number;
}

/** `data` is the JSON text of a `StockResult<CarManagementFigures>`. */
export const getCarManagement = (query: StockFiguresQuery) =>
  warehouseClient<string>({ url: '/api/vexa/storeCarExplain/carManagement', method: 'get', params: query });

/** Vehicles in stock for over 120, for 90 to 120 and for under 90 days, and their shares as texts. */
export interface InStockFigures {
  data120: number;
  data91: number;
  data90: number;
  data120percentage: string;
  data91percentage: string;
  data90percentage: string;
}

/** `data` is the JSON text of a `StockResult<InStockFigures>`. */
export const getInStockExplain = (query: StockFiguresQuery) =>
  warehouseClient<string>({ url: '/api/vexa/storeCarExplain/inStockExplain', method: 'get', params: query });
