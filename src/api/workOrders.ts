import type { Code } from '#services/codeDictionaries';
import { decided, get, post } from './client';
import type { Page } from './records';

export interface WorkOrdersBody {
  page?: number;
  size?: number;
  /** 1 awaits a response, 2 in follow-up, 3 closed. */
  response_state?: number;
  /** The store. */
  sale_code?: string;
  keyword?: string;
}

/** A customer's work order in a list. */
export interface WorkOrder {
  id: Code;
  code: string;
  title?: string;
  /** The problem types as one text. */
  workTypes?: string;
  contacts_name?: string;
  /** The customer's name in the history, where `contacts_name` is absent. */
  contacts?: string;
  contacts_tel: string;
  gender?: Code;
  create_time: string;
  /** 1 while the problem type is still to be supplied. */
  isNeedReplenish?: Code;
}

export const getWorkOrderTabulation = (body: WorkOrdersBody) =>
  post<Page<WorkOrder>>('api/v1/workOrder/workerOderTabulation', body);

/** Marks a work order as responded to. */
export const respondWorkOrder = (id: Code) => decided(get('api/v1/workOrder/workResponse', { id, type: 2 }));

export interface WorkOrderFile {
  create_user: string;
  file_type: number;
  name: string;
  url: string;
}

export interface WorkOrderProcessBody {
  work_id: Code;
  /** "1" in follow-up, "2" done, "3" reported back. */
  state: string;
  link_man: string;
  link_tel: string;
  content: string;
  files: WorkOrderFile[];
  need_help: string;
  sale_code: string;
  /** The `dealer_system` of the work order. */
  create_user: string;
  quality_content: string;
}

/** Saves a follow-up. */
export const processWorkOrder = (body: WorkOrderProcessBody) => decided(post('api/v1/workOrder/workProcess', body));

export interface WorkOrderProcessRecord {
  update_time: string;
  content: string;
  files?: WorkOrderFile[];
}

/** A work order handed on. */
export interface WorkOrderTurnRecord {
  /** Who hands it on: 1 customer service, 2 a store, 3 a department, else a region. */
  flow_type?: Code;
  flow_name: string;
  code: string;
  receive_name: string;
  receive_code: string;
  create_time: string;
}

export interface WorkOrderDetails {
  id: Code;
  contacts_name: string;
  contacts_tel: string;
  carTypes?: string;
  carTypeIds?: Code[];
  car_number?: string;
  car_vin?: string;
  title: string;
  /** Name of the template. */
  tempname: string;
  state_name: string;
  /** The problem types as one text. */
  workTypes?: string;
  /** Problem types already set, from the first of four levels. */
  workTypeIds?: Code[];
  /** HTML. */
  content: string;
  files?: WorkOrderFile[];
  /** Whether the response was late: "1" no, "0" either. */
  sale_isresponse?: Code;
  /** Time of the response. */
  sale_response?: string;
  /** How often it was opened again. */
  restartNum?: number;
  /** Whether customer service entered it later: "1" no. */
  iskefusupply?: Code;
  processList?: WorkOrderProcessRecord[];
  turnRecordsList?: WorkOrderTurnRecord[];
  sale_code: string;
  dealer_system: string;
}

export const loadWorkOrder = (id: Code) => get<WorkOrderDetails>('api/v1/workOrder/workLoad', { id });

/** One problem type with those below it, four levels in all. */
export interface WorkOrderTypeNode {
  id: Code;
  name: string;
  parentId: Code;
  list?: WorkOrderTypeNode[];
}

export const getWorkOrderMultilevel = () => get<WorkOrderTypeNode[]>('api/v1/workOrder/multilevel', { type: 4 });

export interface WorkOrderReplyRecord {
  create_user: string;
  create_time: string;
  /** HTML. */
  content: string;
}

/** The first 20 replies. */
export const getWorkOrderReplyRecords = (id: Code) =>
  post<Page<WorkOrderReplyRecord>>('api/v1/workOrder/workerOrderReplyRecord', { id, page: 1, size: 20 });

/** The store's work orders in every state. */
export const getWorkOrderSaleList = (body: Omit<WorkOrdersBody, 'response_state'>) =>
  post<Page<WorkOrder>>('api/v1/workOrder/workerOrderWorkSaleList', body);

export interface WorkOrderReplenishBody {
  id?: Code;
  /** The `carTypeIds` of the work order, joined by ",". */
  carTypeId?: string;
  /** State of the repair, as text. */
  maintain?: string;
  sale_code?: string;
  title?: string;
  /** Name of the user, not an id. */
  userId?: string;
  /** The problem type. */
  workTypeId?: Code;
}

/** Supplies what was missing in a work order. */
export const replenishWorkOrder = (body: WorkOrderReplenishBody) => decided(post('api/v1/workOrder/workerOderReplenish', body));
