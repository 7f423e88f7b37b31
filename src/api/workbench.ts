import type { Code } from '#services/codeDictionaries';
import { get, path, post } from './client';
import type { Page } from './records';

export interface MonthProgressCounter {
  currentMonth?: number;
  today?: number;
}

/** The month's counters by code; `codeList` joins the codes with ",". */
export const getProgressOfCurrentMonth = (codeList: string, roleType: string) =>
  get<Record<string, MonthProgressCounter | undefined>>('api/v1/progressOfCurrentMonth', { codeList, roleType });

/** Counts of the office entries by menu code. */
export const getIconRedDot = (codeList: string, roleType: string) =>
  get<Record<string, number | undefined>>('api/v1/iconRedDot', { codeList, roleType });

export const resetUnRead = (menuCode: Code) => get(path`api/v1/resetUnRead/${menuCode}`);

export const getCustomerCareTaskCount = (isManager: boolean) =>
  get<{ count?: number }>('api/v1/customer-cares/task/taskCount', { isManager });

type KpiName =
  | 'potentialCloseDealRate' | 'closeDealRate' | 'firstArriveStoreWithClueRate' | 'clueEffectiveRate'
  | 'firstArriveStoreNaturallyWithRecordingRate';

/** The parts of each rate: numerator (M) and denominator (D). */
export type KpiCore = Record<`${KpiName}${'M' | 'D'}`, number>;

export const getKpiCore = () => get<KpiCore>('api/v1/kpi/core');

export interface AcademyCourse {
  id: string;
  imageUrl: string;
  title: string;
  commentCount: number;
  zanCount: number;
}

export interface CompulsoryCourse {
  id: string;
  imageUrl: string;
  title: string;
  description: string;
}

export interface StudyCourse {
  id: string;
  coverUrl: string;
  title: string;
  description: string;
}

export interface StudyQuery {
  cardNo: string;
  page: number;
  size: number;
  state: string;
  /** The month, "YYYY-MM". */
  time: string;
}

export const getProductListHot = (page = 1, pageSize = 20) =>
  post<{ list: AcademyCourse[]; totalCount: number }>('api/v1/EProduct/GetProductListHot', {
    isAsc: 'DESC', isHot: true, orderBy: 'CreateTime', page, pageSize, sortDir: 'DESC',
  });

export const getProductCompulsory = (cardNo: string, page: number, size: number, labelCode = '001') =>
  get<{ list: CompulsoryCourse[] }>('api/v1/EProduct/GetProductCompulsory', { cardNo, labelCode, page, size });

/** The user's courses of a month. */
export const getCourseSeriesListByUser = (query: StudyQuery) => get<Page<StudyCourse>>('api/v1/exam/GetCourseSeriesListByUser', query);

/** Whether the user has read a resource of the menu, such as "guideManual". */
export const getMenuResource = (dealerCode: string, parentId: string, resource: string) =>
  post<{ readGuideManual?: boolean }>(path`api/v1/person/dealer/${dealerCode}/menus?parentId=${parentId}&resource=${resource}`);

export interface ConsultantCount {
  consultantId: Code;
  consultantName: string;
  amount: number;
}

/** How many records of one menu type each consultant has. */
export const getManageViewConsultants = (query: { contentQry: string; menuType: string; dealerCode: string }) =>
  get<Page<ConsultantCount>>('api/v1/manageView/getConsultantList', query);

/** Number of open site inspections. */
export const getRepairOrderToDo = () => get<number>('api/v1/repairOrderToDo');

export interface WorkOrderCountBody {
  branch_response_state: number;
  isintervent: number;
  issued: number;
  response_state: number;
  /** The store. */
  sale_code: string;
  sale_iscomplete: number;
  sale_isresponse: number;
  warning_level: number;
}

/** Number of work orders that await a response. */
export const getWorkOrderTabulationCount = (body: WorkOrderCountBody) =>
  post<number>('api/v1/workOrder/workerOderTabulationCount', body);

export const getUnReadMessageCount = (messageType: Code) =>
  get<{ count: number }>(path`api/v1/message/searchData/unRead/${messageType}`);

export const getUnReadFeedbackCount = (feedbackType: Code) => get<{ count: number }>(path`api/v1/feedback/unRead/${feedbackType}`);

export interface FeedbackWallEntry {
  /** "01" is done, every other value adopted. */
  upWallStatus: string;
  questionSummary: string;
  questionUpWallDtos?: FeedbackContributor[];
}

export interface FeedbackContributor {
  name: string;
  dealerName: string;
}

export const getTotalUpWallDatas = (query: { pageNumber: number; pageSize: number }) =>
  get<Page<FeedbackWallEntry>>('api/v1/customervoice/totalUpWallDatas', query);
