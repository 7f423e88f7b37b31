import type { AllocationOrder } from '#api/allocation';
import { sameCode } from '#services/codeDictionaries';
import { AllocationStatus } from '#services/codes';
import { isPhoneOrEmpty } from '../../orders/orderParties';

export const newAllocation = (store: string): AllocationOrder => ({
  allocation_order_no: '', moveout_code: store, companySimplename: '', movein_code: '', inCompanySimplename: '', link_by: '',
  link_man_tel: '', apply_count: null, allocation_type: null, allocationTypeName: '', apply_rk: '', remark: '', vehicles: [],
  allocateDate: '', allocation_order_status: null, move_status: null,
});

/** Returns a warning if the allocation can't be sent. Its type may be missing. */
export function missingInAllocation({ movein_code, apply_count, link_man_tel }: AllocationOrder): string | undefined {
  if (!movein_code) {
    return '请选择调入方';
  }
  if (!apply_count) {
    return '请选择调拨车辆';
  }
  return isPhoneOrEmpty(link_man_tel) ? undefined : '手机号格式错误';
}

/** Which buttons an allocation has. Only the sender has any. */
export function senderSteps({ moveout_code, allocation_order_status: status, move_status }: AllocationOrder, store: string) {
  const own = moveout_code === store;
  return { depart: own && sameCode(status, AllocationStatus.approved) && !move_status, cancel: own && !sameCode(status, AllocationStatus.received) };
}
