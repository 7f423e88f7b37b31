import type { WorkOrderDetails, WorkOrderTurnRecord } from '#api/workOrders';
import { labelOf, options, sameCode } from '#services/codeDictionaries';

const flows = options([1, '客服流转'], [2, '4s店流转'], [3, '科室流转']);

/** A colleague may have closed it since the list was loaded. */
export const isClosed = ({ state_name }: WorkOrderDetails) => state_name === '已关闭';

export const customerRows = (order: WorkOrderDetails) => rows(
  ['客户姓名', order.contacts_name], ['手机号', order.contacts_tel], ['车辆型号', order.carTypes], ['车牌号码', order.car_number], ['VIN', order.car_vin],
);

export const orderRows = (order: WorkOrderDetails) => rows(
  ['工单标题', order.title], ['工单模版', order.tempname], ['工单状态', order.state_name], ['工单类型', order.workTypes],
);

export const responseRows = ({ sale_isresponse, sale_response, restartNum, iskefusupply }: WorkOrderDetails) => rows(
  ['30分钟超时响应', sameCode(sale_isresponse, 0) ? '全部' : sameCode(sale_isresponse, 1) ? '否' : '是'],
  ['响应时间', sale_response],
  ['重新开启工单数', restartNum],
  ['是否客服补录', sameCode(iskefusupply, 1) ? '否' : '是'],
);

export const turnRows = (turn: WorkOrderTurnRecord) => rows(
  ['流转类型', labelOf(flows, turn.flow_type) ?? '大区流转'],
  ['流转人/4S店/科室/大区', turn.flow_name],
  ['流转4S店代码', turn.code],
  ['被流转4S店/科室/大区', turn.receive_name],
  ['被流转4S店代码', turn.receive_code],
  ['流转时间', turn.create_time],
);

const rows = (...pairs: [label: string, text: string | number | null | undefined][]) => pairs.map(([label, text]) => ({ label, text: text ?? '' }));
