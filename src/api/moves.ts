import type { Code } from '#services/codeDictionaries';
import { type AllocatableVehicle, type OrderListQuery, searchAllocationVins } from './allocation';
import { decided, path, warehouseClient } from './client';
import type { Rows } from './records';

/** A vehicle of a move. */
export interface MoveVehicle extends AllocatableVehicle {
  vsn?: string;
  outWarehouseName?: string;
  inWarehouseName?: string;
}

/** A move of stock vehicles into a warehouse of another dealer. */
export interface MoveOrder {
  moveLibOrderNo: string;
  moveOutCode: string;
  /** Short name of the sending dealer. */
  companySimplename: string;
  moveInCode: string;
  /** Short name of the receiving dealer. */
  inCompanySimplename: string;
  linkBy: string;
  linkManTel: string;
  applyCount: number | null;
  vehicles?: MoveVehicle[];
  /** One for all vehicles. */
  inWarehouseName?: string;
  outWarehouseName?: string;
  vin?: string;
  remark: string;
  moveOrderStatus: Code | null;
  /** The store that gives the first audit, and who has given it. */
  auditCode?: string;
  auditBy?: string;
  /** The same for the receiving side's audit. */
  auditInCode?: string;
  auditInBy?: string;
  applyAt?: string;
}

/** The body of an application and of its cancellation. */
export interface MoveApplyRequest {
  moveVehicleNo: string;
  moveOutDealerCode: string;
  moveInDealerCode: string;
  linkman: string;
  linkmanTel: string;
  /** 14 digits. */
  applyDate: string;
  remark: string;
  vehicles: MoveVehicle[];
}

const post = <T>(action: string) => (data: T) => decided(warehouseClient({ url: `/api/vexa/moveLib/${action}`, method: 'post', data }));

export const applyMoveLib = post<MoveApplyRequest>('apply');
export const cancelMoveLib = post<MoveApplyRequest>('cancel');

export interface MoveAuditRequest {
  /** The auditing store, here and in `auditBy`. */
  dealerCode: string;
  moveVehicleNo: string;
  /** An `AuditResult`. */
  auditResult: number;
  remark: '';
  auditBy: string;
  /** 14 digits. */
  auditDate: string;
}


/** Which side's audit it is, is the server's decision. */
export const auditMoveLib = post<MoveAuditRequest>('audit');

export interface MoveReceiptRequest {
  moveVehicleNo: string;
  vin: string;
  dealerCode: string;
  warehouseName: string;
  longitude?: number;
  latitude?: number;
  address: '';
  /** The store's code. */
  receiptBy: string;
  receiptRemark: '';
  mode: number;
  /** 14 digits. */
  moveEnterTime: string;
}

/** Receives one vehicle. */
export const inStockMoveLib = post<MoveReceiptRequest>('inStock');

/** The vehicles of a move, and the warehouses that it leads from and into. */
export const searchMoveVinInfoByNo = (orderNo: string) =>
  warehouseClient<{ vin?: string; outWarehouseName?: string; inWarehouseName?: string; data?: MoveVehicle[] | null } | null>({
    url: path`/api/vexa/moveLib/searchVinInfoByNo/${orderNo}`, method: 'get',
  });

/** The stock vehicles that a dealer can move: those that it can allocate. Nothing in the app calls it by this name. */
export const searchMoveLibVins = searchAllocationVins;

const searchMoves = (state: string) => (query: OrderListQuery & { pend: string }) =>
  warehouseClient<Rows<MoveOrder>>({ url: `/api/vexa/moveLib/search${state}`, method: 'post', data: query });

export const searchMoveLibAll = searchMoves('All');
export const searchMoveLibPend = searchMoves('Pend');
export const searchMoveLibOutAudited = searchMoves('OutAudited');
export const searchMoveLibInAudited = searchMoves('InAudited');
export const searchMoveLibComplete = searchMoves('Complete');
export const searchMoveLibInPend = searchMoves('InPend');
export const searchMoveLibInDeparted = searchMoves('InDeparted');
export const searchMoveLibInComplete = searchMoves('InComplete');
