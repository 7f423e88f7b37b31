import { Component } from '@angular/core';
import { type AllocationOrder, searchAllocationComplete, searchAllocationDeparted } from '#api/allocation';
import { readPage } from '#data/pagedList';
import { AllocationStatus, TransportStatus } from '#services/codes';
import { allocations } from '../../orders/orderKinds';
import { OrderList, orderListParts } from '../../orders/orderList';
import { allocationState } from '../../orders/orderStates';

const statesWith = (departed: string) => (order: AllocationOrder) => [allocationState(order, { approved: '已审核', departed })];

/** The allocations that bring vehicles to the store. */
@Component({
  selector: 'page-allocation-complete',
  templateUrl: '../../orders/orderList.html',
  styleUrl: '../../orders/orderList.scss',
  imports: [orderListParts],
})
export class AllocationCompletePage extends OrderList<AllocationOrder> {
  constructor() {
    super({
      title: '调拨收车',
      kind: allocations,
      boxes: ['moveOutCode', 'vin'],
      tabs: [
        {
          label: '待收车',
          load: query => searchAllocationDeparted({ ...query, allocationStatus: AllocationStatus.approved, moveStatus: TransportStatus.departed }),
          states: statesWith('待收车'),
        },
        {
          label: '已收车',
          load: query => searchAllocationComplete({ ...query, allocationStatus: AllocationStatus.received }),
          states: statesWith('已发运'),
        },
      ],
      open: (stack, formData) => stack.push('CompleteDetailPage', { formData, type: 'detail' }),
      read: readPage,
    });
  }
}
