import { options } from '#services/codeDictionaries';

export const signStatusList = options(['30071001', '正常签收'], ['30071002', '质损可修复'], ['30071003', '质损不可修复']);

const notLookedUp = { promotionNaming: '', colorName: '', vehiclePlatformCode: '', deliveryOrderNo: '' };

export const emptyWaybill = { vin: '', ...notLookedUp, signStatus: '', signCode: '', warehouseName: '' };

type Waybill = typeof emptyWaybill;

/** A new VIN empties everything that was loaded for the last one. */
export const withVin = (waybill: Waybill, vin: string): Waybill => (vin === waybill.vin ? waybill : { ...waybill, ...notLookedUp, vin });

/** Returns a warning if the vehicle can't be received. */
export function missingInWaybill({ vin, vehiclePlatformCode, signCode, warehouseName }: Waybill): string | undefined {
  if (!vin) {
    return 'vin码不能为空';
  }
  if (vin.length !== 17) {
    return 'vin码必须是17位数组加字母组合';
  }
  if (!vehiclePlatformCode) {
    return '没有此vin码数据，请检查vin码正确性';
  }
  if (!signCode) {
    return '请选择签收状态';
  }
  return warehouseName ? undefined : '请选择仓库';
}
