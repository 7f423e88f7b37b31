import type { AllocationVehicle } from '#api/allocation';
import { sameCode } from '#services/codeDictionaries';
import { TransportStatus } from '#services/codes';

export const isWaiting = ({ moveStatus }: AllocationVehicle) => sameCode(moveStatus, TransportStatus.departed);

/** Returns a warning if the ticked vehicles can't be received. */
export function missingInReceipt(ticked: AllocationVehicle[]): string | undefined {
  const homeless = ticked.find(({ inWarehouseName }) => !inWarehouseName);
  return ticked.length ? homeless && `车架号：${homeless.vin}没有指定仓库` : '请选择收车数据';
}
