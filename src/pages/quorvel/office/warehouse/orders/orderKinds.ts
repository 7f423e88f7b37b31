import type { AllocationOrder } from '#api/allocation';
import type { MoveOrder } from '#api/moves';

/** The fields that allocations and moves have in common. Their own records use different names. */
export interface OrderSummary {
  no: string;
  outCode: string;
  outName: string;
  inCode: string;
  inName: string;
  linkBy: string;
  linkTel: string;
  count: number | null;
  applyAt?: string;
}

/** The parameters of the pages for an order, and of their pickers. */
export interface OrderParams<Order> {
  /** Missing for a new order. */
  formData?: Order;
  type: 'apply' | 'detail';
  /** A picker's result. */
  choice?: Partial<Order>;
}

/** The texts for a kind of order and its two sides, and how to read its records. */
export interface OrderKind<Order> {
  what: string;
  out: string;
  in: string;
  read(order: Order): OrderSummary;
}

export const allocations: OrderKind<AllocationOrder> = {
  what: '调拨',
  out: '调出方',
  in: '调入方',
  read: order => ({
    no: order.allocation_order_no, outCode: order.moveout_code, outName: order.companySimplename, inCode: order.movein_code,
    inName: order.inCompanySimplename, linkBy: order.link_by, linkTel: order.link_man_tel, count: order.apply_count, applyAt: order.apply_at,
  }),
};

export const moves: OrderKind<MoveOrder> = {
  what: '移库',
  out: '移出方',
  in: '移入方',
  read: order => ({
    no: order.moveLibOrderNo, outCode: order.moveOutCode, outName: order.companySimplename, inCode: order.moveInCode,
    inName: order.inCompanySimplename, linkBy: order.linkBy, linkTel: order.linkManTel, count: order.applyCount, applyAt: order.applyAt,
  }),
};
