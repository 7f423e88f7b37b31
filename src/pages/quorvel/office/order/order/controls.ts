import type { OrderListItem } from '#api/orders';
import { sameCode } from '#services/codeDictionaries';
import { OrderStatus } from '#services/codes';

export interface OrderView {
  /** "0" to match, "1" matched, "2" sold, "3" cancelled. */
  tab: string;
  directStore: boolean;
  /** "1" if the store's own staff deliver cars, "2" if the user first chooses a region. */
  deliveryRange: string | null;
  /** The user acts as the store's manager. */
  isManager: boolean;
  /** A manager is viewing a consultant's orders. */
  isLookedAt: boolean;
}

export const isReady = ({ orderStatus }: OrderListItem) => sameCode(orderStatus, OrderStatus.toMatch);
export const isPaid = ({ isPayOk }: OrderListItem) => sameCode(isPayOk, '1');

/** The buttons of an order in the list. */
export function controlsOf(order: OrderListItem, view: OrderView) {
  const { tab } = view;
  const isMatched = tab === '1' || tab === '2';
  const isOpen = !view.isLookedAt && (tab === '0' || tab === '1');
  const assignment = sameCode(order.sign, '0') ? '分配交车' : sameCode(order.sign, '1') ? '重新分配' : '';
  const delivers = view.deliveryRange === '1' || view.deliveryRange === '2';
  return {
    pay: tab === '0' && view.directStore && !isPaid(order),
    sheet: isMatched,
    assign: isMatched && delivers && !view.isManager ? assignment : '',
    cancel: isOpen,
    next: isOpen && tab === '0' ? (isReady(order) ? '配车' : '完善') : '',
    change: isOpen && tab === '1',
  };
}
