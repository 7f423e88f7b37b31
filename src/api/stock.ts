import type { Code } from '#services/codeDictionaries';
import { TIME_LIMIT } from '#services/http';
import type { StockResult } from './allocation';
import { underAnyCode } from './answers';
import { type ApiResponse, decided, warehouseClient } from './client';
import type { Rows } from './records';

/** Codes or names in the form that the stock searches want: 'A','B'. */
export const quotedList = (codes: string[]) => codes.map(code => `'${code.replaceAll("'", "''")}'`).join();

/** A quoted list as a part of a path. Its quotes and commas must not be encoded there. */
const inPath = (list: string) => encodeURIComponent(list).replaceAll('%2C', ',');

/** Some answers have another code and message in their `data`, which count instead. */
async function unwrapped<T>(request: Promise<ApiResponse<string | (StockResult<T> & { errMsg?: string })>>): Promise<ApiResponse<T>> {
  const answer = await request;
  if (answer.code !== 200) {
    return answer as ApiResponse<T>;
  }
  const { resultCode, errMsg = '', data } = typeof answer.data === 'string' ? JSON.parse(answer.data) : (answer.data ?? {});
  return { code: Number(resultCode), msg: errMsg, data };
}

export interface DealerWarehouse {
  warehouseCode: string;
  warehouseName: string;
}

export const getDealerWarehouses = (dealerCode: string) =>
  underAnyCode(warehouseClient<DealerWarehouse[]>({ url: '/api/vexa', method: 'get', params: { dealerCode }, timeout: TIME_LIMIT }));

/** A vehicle that the factory has shipped. */
export interface ShippedVehicleInfo {
  vin: string;
  vehiclePlatformCode: string;
  colorName: string;
  deliveryOrderNo: string;
  promotionNaming: string;
}

export const getVinInfo = (vin: string, dealerCode: string) =>
  warehouseClient<ShippedVehicleInfo | null>({ url: '/api/vexa/vinInfo', method: 'get', params: { vin, dealerCode }, timeout: TIME_LIMIT });

export interface WaybillSignRequest {
  vin: string;
  deliveryOrderNo: string;
  grade: 5;
  warehouseName: string;
  vehicleStatus: string;
  longitude?: number;
  latitude?: number;
  dealerCode: string;
  /** The store's code, too. */
  receiptBy: string;
  /** 14 digits. */
  recieveDate: string;
  recieveWay: number;
}

export const signWaybillVehicle = (receipt: WaybillSignRequest) =>
  decided(warehouseClient({ url: '/api/vexa/dealerCode/sign', method: 'post', data: receipt }));

/** The choices on the five levels of the vehicle filter; an empty text means all. */
export interface VehicleLevels {
  /** Joined by ","; the others are quoted lists. */
  sorts: string;
  vehiclePlatformCodes: string;
  promotionNamings: string;
  vehicleTypeNames: string;
  colorNames: string;
}

export interface StockCollectQuery extends VehicleLevels {
  /** A quoted list. */
  dealerCodes: string;
  marketNaming?: string;
  limit: number;
  pageNum: number;
}

/** The stock of one series. */
export interface StockCollectRow {
  car_system: string;
  marketNaming: string;
  dealerTransit: number;
  dealerWarehouse: number;
  extendedInventory: number;
  sumData: number;
}

export const getInventoryCollect = (query: StockCollectQuery) =>
  unwrapped<Rows<StockCollectRow>>(
    warehouseClient({ url: '/api/vexa/storeCarExplain/inventoryCollect', method: 'post', data: query }),
  );

/** Which vehicles to list: those of some stores and one series that pass the vehicle filter. */
export interface StockDetailFilter extends VehicleLevels {
  dealerCodes: string;
  carSystem: string;
  marketNaming: string;
}

export interface StockDetailQuery extends StockDetailFilter {
  vin?: string;
  limit: number;
  pageNum: number;
}

export interface StockDetailRow {
  vin: string;
  vsn: string;
  carType: string;
  colorName: string;
  promotionNaming: string;
  warehouseName: string;
  lockStatus: Code;
  libraryAge: number;
  makeDate: string;
  shipDate: string;
  storeAt: string;
}

export const getInventoryCollectDetail = (query: StockDetailQuery) =>
  unwrapped<Rows<StockDetailRow>>(
    warehouseClient({ url: '/api/vexa/storeCarExplain/inventoryCollect/detail', method: 'get', params: query }),
  );

export interface LockChangeRequest {
  vin: string;
  oldLockStatus: Code;
  newLockStatus: Code;
  /** Name of the user. */
  operator: string;
  remark: '';
  dealerCode: string;
}

export const changeVehicleLock = (change: LockChangeRequest) =>
  decided(unwrapped<unknown>(warehouseClient({ url: '/api/vexa/storeCarExplain/lockChange', method: 'get', params: change })));

/** The options of a level of the vehicle filter. */
type Options<Field extends string> = { data: Record<Field, Code>[] } | null;

export const getStockSorts = () =>
  warehouseClient<Options<'code_id' | 'code_cn_desc'>>({ url: '/api/vexa/storeCarExplain/searchSort', method: 'get' });

export const getVehiclePlatformCodes = (sorts: string) =>
  warehouseClient<Options<'vehiclePlatformCode'>>({
    url: `/api/vexa/storeCarExplain/vehiclePlatformCode/bySort/${inPath(sorts)}`, method: 'get',
  });

export const getPromotionNamings = (vehiclePlatformCodes: string) =>
  warehouseClient<Options<'promotionNaming'>>({
    url: `/api/vexa/storeCarExplain/promotionNaming/byVehiclePlatformCode/${inPath(vehiclePlatformCodes)}`, method: 'get',
  });

export const getVehicleTypeNames = (names: string) =>
  warehouseClient<Options<'vehicleTypeName'>>({
    url: '/api/vexa/storeCarExplain/vehicleTypeName/byName', method: 'post', data: { names },
  });

export const getColorNames = (vehicleTypeNames: string) =>
  warehouseClient<Options<'colorName'>>({
    url: '/api/vexa/storeCarExplain/searchColorName/byTypeName', method: 'post', data: { vehicleTypeNames },
  });
