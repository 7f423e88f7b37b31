import { Component } from '@angular/core';
import {
  type MoveOrder, searchMoveLibAll, searchMoveLibComplete, searchMoveLibInAudited, searchMoveLibOutAudited, searchMoveLibPend,
} from '#api/moves';
import { moves } from '../../orders/orderKinds';
import { OrderList, orderListParts } from '../../orders/orderList';
import { auditStates, moveStates } from '../../orders/orderStates';

/** The moves that take the store's vehicles into other dealers' warehouses. */
@Component({
  selector: 'page-moveLib-search',
  templateUrl: '../../orders/orderList.html',
  styleUrl: '../../orders/orderList.scss',
  imports: [orderListParts],
})
export class MoveLibSearchPage extends OrderList<MoveOrder> {
  constructor() {
    super({
      title: '移库管理',
      kind: moves,
      type: 'out',
      boxes: ['moveOutCode', 'moveInCode', 'vin'],
      tabs: [
        { label: '全部', load: query => searchMoveLibAll({ ...query, pend: '' }), states: moveStates },
        {
          label: '待审核',
          load: query => searchMoveLibPend({ ...query, pend: 'pend' }),
          states: () => [{ text: '待审核', tone: 'orange' }],
        },
        { label: '移出已审', load: query => searchMoveLibOutAudited({ ...query, pend: 'outAudited' }), states: auditStates('移出') },
        { label: '移入已审', load: query => searchMoveLibInAudited({ ...query, pend: 'inAudited' }), states: auditStates('移入') },
        { label: '已收车', load: query => searchMoveLibComplete({ ...query, pend: 'complete' }), states: () => [{ text: '已完成' }] },
      ],
      open: (stack, formData) => stack.push('MoveLibApplyPage', { formData, type: 'detail' }),
      apply: stack => stack.push('MoveLibApplyPage', { type: 'apply' }),
    });
  }
}
