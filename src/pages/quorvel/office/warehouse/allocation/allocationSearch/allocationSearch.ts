import { Component } from '@angular/core';
import {
  type AllocationOrder, searchAllocationAll, searchAllocationAudited, searchAllocationComplete, searchAllocationDeparted,
  searchAllocationPend,
} from '#api/allocation';
import { AllocationStatus, TransportStatus } from '#services/codes';
import { allocations } from '../../orders/orderKinds';
import { OrderList, orderListParts } from '../../orders/orderList';
import { allocationState } from '../../orders/orderStates';

const words = { approved: '审核通过', departed: '已发运', rejected: '审核驳回' };
const states = (order: AllocationOrder) => [allocationState(order, words)];

/** The allocations by which the store passes vehicles on. */
@Component({
  selector: 'page-allocation-search',
  templateUrl: '../../orders/orderList.html',
  styleUrl: '../../orders/orderList.scss',
  imports: [orderListParts],
})
export class AllocationSearchPage extends OrderList<AllocationOrder> {
  constructor() {
    super({
      title: '调拨管理',
      kind: allocations,
      type: 'out',
      boxes: ['moveInCode', 'vin'],
      tabs: [
        { label: '全部', load: searchAllocationAll, states },
        { label: '待审核', load: query => searchAllocationPend({ ...query, allocationStatus: AllocationStatus.toAudit }), states },
        { label: '已审核', load: query => searchAllocationAudited({ ...query, allocationStatus: AllocationStatus.approved }), states },
        {
          label: '已发运',
          load: query => searchAllocationDeparted({ ...query, allocationStatus: AllocationStatus.approved, moveStatus: TransportStatus.departed }),
          states,
        },
        { label: '已签收', load: query => searchAllocationComplete({ ...query, allocationStatus: AllocationStatus.received }), states },
      ],
      open: (stack, formData) => stack.push('AllocationApplyPage', { formData, type: 'detail' }),
      apply: stack => stack.push('AllocationApplyPage', { type: 'apply' }),
    });
  }
}
