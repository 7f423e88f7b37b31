import type { Code } from '#services/codeDictionaries';
import { underAnyCode } from './answers';
import { decided, warehouseClient } from './client';

/** The filing of a store's outlet. */
export interface OutletFiling {
  date: string;
  /** Already a text, not a code. */
  auditState: string;
  applyExplain: string;
  operateAddress: string;
}

export const getBranchesRecord = (dealerCode: string) =>
  underAnyCode(warehouseClient<OutletFiling | null>({ url: '/api/vexa/branchesRecord', method: 'get', params: { dealerCode } }));

export const confirmBranchesRecord = (dealerCode: string, applyExplain: string, longitude: number, latitude: number) =>
  decided(warehouseClient({
    url: '/api/vexa/branchesRecord/confirmBranchesRecordService',
    method: 'get',
    params: { dealerCode, applyExplain, precision: longitude, latitude },
  }));

/** The filing of one of a store's warehouses. */
export interface WarehouseFiling {
  dealer_code: string;
  warehouse_code: string;
  warehouse_name: string;
  address: string;
  apply_explain: string;
  audit_state: Code | null;
  audit_remark: string;
  created_at: string;
}

export const searchWarehouseRecord = (dealerCode: string) =>
  underAnyCode(warehouseClient<WarehouseFiling[] | null>({
    url: '/api/vexa/branchesRecord/searchWarehouseService', method: 'get', params: { dealerCode },
  }));

/** The filing has succeeded only if `err` is an empty text, whatever the `code`. Otherwise `err` is the reason. */
export async function confirmWarehouseRecord(
  dealerCode: string, warehouseCode: string, applyExplain: string, longitude: number, latitude: number,
) {
  const answer = await decided(warehouseClient({
    url: '/api/vexa/branchesRecord/confirmWarehouseService',
    method: 'get',
    params: { dealerCode, warehouseCode, applyExplain, longitude, latitude },
  }));
  const { err } = answer as { err?: string | null };
  return err === '' ? { ...answer, code: 200 } : { ...answer, code: 400, msg: err ?? answer.msg };
}
