import { auditMoveLib, type MoveApplyRequest, type MoveOrder } from '#api/moves';
import { sameCode } from '#services/codeDictionaries';
import { AuditResult, MoveStatus } from '#services/codes';
import { type OrderAction, timeStamp } from '../orders/orderActions';
import { isPhoneOrEmpty } from '../orders/orderParties';

export const newMove = (store: string): MoveOrder => ({
  moveLibOrderNo: '', moveOutCode: store, companySimplename: '', moveInCode: '', inCompanySimplename: '', linkBy: '', linkManTel: '',
  vin: '', outWarehouseName: '', inWarehouseName: '', remark: '', auditBy: '', auditCode: '', auditInCode: '', applyCount: null,
  vehicles: [], moveOrderStatus: null,
});

/** Returns a warning if the move can't be sent. */
export function missingInMove({ moveInCode, linkManTel, vehicles, inWarehouseName }: MoveOrder): string | undefined {
  if (!moveInCode) {
    return '请选择移入方';
  }
  if (!isPhoneOrEmpty(linkManTel)) {
    return '手机号格式错误';
  }
  if (!vehicles?.length) {
    return '请选择要移库的车辆';
  }
  return inWarehouseName ? undefined : '请选择移入仓库';
}

/** The order as it is sent. When it is cancelled the order's own warehouses may be missing: then those of each vehicle are sent. */
export const moveBody = (order: MoveOrder): MoveApplyRequest => ({
  moveVehicleNo: order.moveLibOrderNo, moveOutDealerCode: order.moveOutCode, moveInDealerCode: order.moveInCode, linkman: order.linkBy,
  linkmanTel: order.linkManTel, applyDate: timeStamp(), remark: order.remark,
  vehicles: (order.vehicles ?? []).map(car => ({
    ...car, inWarehouseName: order.inWarehouseName || car.inWarehouseName, outWarehouseName: car.warehouseName || car.outWarehouseName,
  })),
});

/** Which buttons a move has on the sending side: the first audit and, for the sender, the cancellation. */
export function senderSteps({ moveOrderStatus: status, auditCode, auditBy, moveOutCode }: MoveOrder, store: string) {
  const inAudit = sameCode(status, MoveStatus.applied) || sameCode(status, MoveStatus.inAudit);
  return { audit: auditCode === store && inAudit && !auditBy, cancel: moveOutCode === store && !sameCode(status, MoveStatus.received) };
}

/** The same for the receiving side. The sender also sees the button for the audit. */
export function receiverSteps({ moveOrderStatus: status, auditInCode, moveOutCode, moveInCode }: MoveOrder, store: string) {
  return {
    audit: sameCode(status, MoveStatus.inAudit) && (auditInCode === store || moveOutCode === store),
    receive: sameCode(status, MoveStatus.approved) && moveInCode === store,
  };
}

export function auditActions(order: MoveOrder, dealerCode: string): OrderAction[] {
  const send = (auditResult: number) =>
    auditMoveLib({
      dealerCode, moveVehicleNo: order.moveLibOrderNo, auditResult, remark: '', auditBy: dealerCode, auditDate: timeStamp(),
    });
  return [
    { label: '审核通过', question: '确认审核通过?', send: () => send(AuditResult.pass) },
    { label: '审核驳回', question: '确认审核驳回?', send: () => send(AuditResult.reject), bad: true },
  ];
}
