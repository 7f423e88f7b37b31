import type { Code } from '#services/codeDictionaries';
import { decided, get, path, post } from './client';
import type { Rows } from './records';

export interface ReceptionTasksQuery<Mark> {
  offset: number;
  limit: number;
  contentQry: string;
  /** 1 today, 2 tomorrow, 3 later, 4 all. */
  mark: Mark;
  /** Empty for the user's own. */
  unionId: Code;
}

/** A potential customer's invitation to the showroom. */
export interface InvitationTask {
  TASK_ID: Code;
  POTENTIAL_CUSTOMERS_ID: Code;
  CUSTOMER_NAME: string;
  GENDER?: Code;
  STAR_LEVEL?: Code;
  MOBILE_PHONE: string;
  FACT_INTENT_LEVEL?: Code;
  MODEL_NAME?: string;
  CONFIG_NAME?: string;
  /** How often the customer has come. */
  daoDianNums?: number;
  /** What became of the invitation, as text. */
  daoDianTag: string;
  /** 1 when the customer was won back after a defeat. */
  IS_ZB_CREATE?: Code;
  WC_STR?: string;
  /** The day of the invitation. */
  INVITATIONS_RESULT_STR?: string;
  CONSULTANT_NAME: string;
  FACT_ACTION_DATE_STR: string;
}

/** In this order: waiting, arrived, not arrived, cancelled. */
export type InvitationTaskGroups = Record<'dj' | 'yj' | 'wd' | 'qx', Rows<InvitationTask>>;

/** Invitations of one period; all of them (`mark` 4) come in groups, each with its own page. */
export const getReceptionTasks = <Mark extends 1 | 2 | 3 | 4>(query: ReceptionTasksQuery<Mark>) =>
  get<Mark extends 4 ? InvitationTaskGroups : Rows<InvitationTask>>('api/v1/receptionTaskList', query);

export interface UpdateReceptionTaskBody {
  taskId: string;
  /** The new day; empty when the invitation is cancelled. */
  invateTime: string;
  /** An `InvitationStatus`, or empty for a new day. */
  status: string;
}

export const updateReceptionTask = (body: UpdateReceptionTaskBody) => decided(post('api/v1/updateReceptionTask', body));

export interface CustomerCareTasksQuery {
  pageNum: number;
  pageSize: number;
  unionId: Code;
  timeType?: 'today' | 'tomorrow';
  /** The search text, as are the next three. */
  contentQry: string;
  modelName: string;
  potentialName: string;
  potentialTel: string;
}

export interface CareTaskListItem {
  vin: string;
  custmName: string;
  GENDER?: Code;
  mobilePhone: string;
  vehicleConfig?: string;
  consultantName?: string;
  careTaskGenerateTime?: string;
  taskType?: Code;
}

/** Care tasks of a consultant; `tab` 4 lists those of any day. */
export const getCustomerCareTasks = (query: CustomerCareTasksQuery, unionId: Code, tab: Code) =>
  get<{ list: CareTaskListItem[]; total: number }>(
    path`api/v1/customer-cares/task/unionId/${unionId}` + (Number(tab) === 4 ? '/withoutTaskType' : ''),
    query,
  );

export interface CareRecord {
  createTime: string;
  /** 1 to 5; saved as an 8-digit code. */
  communicationWay: Code;
  /** Recording of a call, else a picture. */
  materialUrl?: string;
  custmEvaluate?: Code;
  taskType?: Code;
  comment?: string;
}

export interface CareStage {
  taskStatus: Code;
  isCurrentStage: boolean;
  custmCareTip: string;
}

/** The care task of a sold vehicle. */
export interface CareTaskDetail {
  id: Code;
  custmName: string;
  gender?: Code;
  age?: number;
  intentLevelName?: string;
  mobilePhone: string;
  consultantName?: string;
  modelNumber?: string;
  vehicleConfig?: string;
  canCare: boolean;
  careInfos?: CareRecord[];
  /** One for each of the four stages, in their order. */
  careStageInfos?: CareStage[];

  /** Only the call card and the chat read this one and all that follow. */
  CUSTOMER_NAME?: string;
  MOBILE_PHONE?: string;
  GENDER?: Code;
  CONSULTANT_NAME?: string;
  CUSTOMER_FROM?: Code;
  PLAN_ACTION_DATE?: Code;
  INTENT_LEVEL_NAME?: string;
  MODEL_NAME?: string;
}

export const getCustomerCareTask = (vin: string) => get<CareTaskDetail>(path`api/v1/customer-cares/task/${vin}`, { vin });

export interface CustomerCareBody {
  communicationWay: string;
  /** "1" finished, "0" to be continued. */
  careResult: string;
  custmEvaluate: string;
  materialUrl?: string;
  comment: string;
  custmTaskId: Code;
  /** The consultant's name. */
  creator: string;
}

export const saveCustomerCare = (body: CustomerCareBody) => decided(post('api/v1/customer-cares', body));

/** Notes on a care task that the customer was called. Nothing in the app calls it. */
export const markCustomerCarePhoneCall = (creator: string, taskId: Code) =>
  decided(post(path`api/v1/customer-cares/taskId/${taskId}/communicationType/phone`, { creator }));
