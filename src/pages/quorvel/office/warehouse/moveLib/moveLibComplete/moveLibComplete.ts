import { Component } from '@angular/core';
import { type MoveOrder, searchMoveLibInComplete, searchMoveLibInDeparted, searchMoveLibInPend } from '#api/moves';
import { readPage } from '#data/pagedList';
import { moves } from '../../orders/orderKinds';
import { OrderList, orderListParts } from '../../orders/orderList';

/** The moves that bring vehicles into the store's warehouses. */
@Component({
  selector: 'page-move-lib-complete',
  templateUrl: '../../orders/orderList.html',
  styleUrl: '../../orders/orderList.scss',
  imports: [orderListParts],
})
export class MoveLibCompletePage extends OrderList<MoveOrder> {
  constructor() {
    super({
      title: '移库收车',
      kind: moves,
      type: 'in',
      boxes: ['moveOutCode', 'moveInCode', 'vin'],
      tabs: [
        {
          label: '待一级审核',
          load: query => searchMoveLibInPend({ ...query, pend: 'pend' }),
          states: () => [{ text: '待审核', tone: 'orange' }],
        },
        {
          label: '待收车',
          load: query => searchMoveLibInDeparted({ ...query, pend: 'departed' }),
          states: () => [{ text: '待收车', tone: 'orange' }],
        },
        { label: '已收车', load: query => searchMoveLibInComplete({ ...query, pend: 'complete' }), states: () => [{ text: '已收车' }] },
      ],
      open: (stack, formData) => stack.push('MoveCompleteDetailPage', { formData, type: 'detail' }),
      read: readPage,
    });
  }
}
