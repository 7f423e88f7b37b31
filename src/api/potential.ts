import type { Code } from '#services/codeDictionaries';
import { underAnyCode } from './answers';
import { decided, get, path, post } from './client';
import type { DictOption, VehicleColor } from './lookups';
import type { Rows } from './records';

export interface PotentialFollowQuery {
  /** 0 today, 3 tomorrow, 1 overdue, 4 all. */
  mark: number;
  contentQry: string;
  offset: number;
  unionId: Code;
  brandId?: Code;
  seriesId?: Code;
  modelId?: Code;
  beginTime?: string;
  endTime?: string;
  level?: string;
  isOnlineOrder: string;
  followQry?: string;
}

export interface PotentialFollowItem {
  POTENTIAL_CUSTOMERS_ID?: Code;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  STAR_LEVEL?: Code;
  ORIGINAL_LEVEL?: Code;
  /** Joined by ",". */
  ORDER_SOURCE?: string;
  GROUP_CAR_CUSTOMERS?: Code;
  SERIES_NAME?: string;
  MODEL_NAME?: string;
  /** "未及时跟进" when the follow-up is late. */
  daoDianTag?: string;
  CONSULTANT_NAME?: string;
  /** Epoch milliseconds. */
  PLAN_ACTION_DATE?: Code | null;
  /** "已完成" when today's follow-up is done. */
  WC_STR?: string;
  ZB_STR?: string;
  ORDER_TYPE?: string;
}

export const searchPotentialFollow = (body: PotentialFollowQuery) =>
  post<Rows<PotentialFollowItem>>('api/v1/potential/follow/search', body, { 'Content-Type': 'application/json' });

/** The fields of the wanted vehicle are misnamed: "SERIES" holds the brand and "MODEL" the series. */
export interface PotentialCustomerDetail {
  POTENTIAL_CUSTOMERS_ID?: Code;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  GENDER?: Code;
  age?: number;
  /** Address of the face picture. */
  FACE_INFO?: string;
  STAR_LEVEL?: Code;
  INTENT_LEVEL_NAME?: string;
  CONSULTANT?: Code;
  CONSULTANT_NAME?: string;
  CREATED_AT_STR?: string;
  /** The source channel. */
  THREE_LEVEL_LABEL?: string;
  CUSTOMER_FROM?: Code;
  /** "true" or "false". */
  IS_REPEAT_FLAG?: string;
  CLUE_RECORD_ID?: Code;
  CLUE_TYPE?: Code;
  CUSTOMER_BUSINESS_ID?: Code;
  DEALER_CODE?: string;
  INTENT_SERIES_ID?: Code;
  SERIES_NAME?: string;
  INTENT_MODEL_ID?: Code;
  MODEL_NAME?: string;
  INTENT_PACKAGE_ID?: Code;
  CONFIG_NAME?: string;
  OPEN_ID?: string;
  PLAN_ACTION_DATE?: Code;
  /** The open follow-up action, which the next follow-up record completes. */
  ACTION_ID?: Code;
  /** 1 makes the customer read-only. */
  ORDER_CONTINUE?: Code;
  /** 1 allows no new follow-up records. */
  IS_CONTINUE?: Code;
  GROUP_CAR_CUSTOMERS?: Code;
}

export const queryCustomerDetailNew = (customerId: Code) =>
  get<PotentialCustomerDetail>(path`api/v1/potential/follow/${customerId}/queryCustomerDetailNew`);

/** How often each stage was passed, and which were reached. */
export interface CustomerStage {
  factActionListTotal?: number;
  factActionListTotalFlag?: boolean;
  daoDianNums?: number;
  daoDianNumsFlag?: boolean;
  testdriveNumber?: number;
  testdriveNumberFlag?: boolean;
  baojiaNums?: number;
  baojiaNumsFlag?: boolean;
  orderNumsFlag?: boolean;
  peiCheFlag?: boolean;
  heTongFlag?: boolean;
  kaiPiaoFlag?: boolean;
  jiaoCheFlag?: boolean;
}

export const queryCustomerStage = (customerId: Code) =>
  get<CustomerStage>(path`api/v1/potential/follow/${customerId}/queryCustomerStage`);

export interface FollowUpRecord {
  ID: Code;
  CREATED_AT_STR?: string;
  FOLLOW_TYPE: Code;
  INTENT_LEVEL?: Code;
  configName?: string;
  INTENT_PACKAGE_ID?: Code;
  FOLLOW_REMARK?: string;
  /** JSON written with single quotes: `telTime`, `telUrl`, `inviteResult`, `reason`. */
  EXT_INFO?: string;
  /** Picture addresses as the text "[address,address]". */
  EVIDENCE?: string;
  FOLLOW_RESULT?: string;
  CONSULTANT_NAME?: string;
  LOSE_REASON?: Code;
}

export const queryCustomerFlowRecord = (customerId: Code) =>
  get<{ factActionList?: FollowUpRecord[] }>(path`api/v1/potential/follow/${customerId}/queryCustomerFlowRecord`);

/** What a customer's profile holds besides the form's main rows. */
export interface ProfileDetails {
  familyCon?: string;
  postName?: string;
  availCar?: string;
  availCarColor?: string;
  availCarYear?: string;
  availCarmile?: string;
  /** "1" or "0". */
  isUsedCar?: Code;
  competitor?: string;
  /** Labels joined by ",". */
  showPoint?: string;
  avocation?: string;
  province?: string;
  city?: string;
  district?: string;
  address?: string;
}

/** The editable profile; the vehicle is named as in `PotentialCustomerDetail`. */
export interface PotentialFollowInfo {
  CUSTOMER_NAME?: string;
  GENDER?: Code;
  OPEN_ID?: string;
  MOBILE_PHONE?: string;
  INTENT_LEVEL?: Code;
  THREE_LEVEL_LABEL?: string;
  INTENT_SERIES_ID?: Code;
  INTENT_MODEL_ID?: Code;
  INTENT_PACKAGE_ID?: Code;
  CONFIG_NAME?: string;
  FAMILY_CON?: string;
  POST_NAME?: string;
  AVAIL_CAR?: string;
  AVAIL_CARCOLOR?: string;
  AVAIL_CARYEAR?: string;
  AVAIL_CARMILE?: string;
  IS_USED_CAR?: Code;
  COMPETITOR?: string;
  SHOW_POINT?: string;
  AVOCATION?: string;
  PROVINCE?: string;
  CITY?: string;
  DISTRICT?: string;
  ADDRESS?: string;
}

/** `userId` is the potential customer's id. */
export const getPotentialFollowInfo = (userId: Code) => get<PotentialFollowInfo>('api/v1/potential/follow/info', { userId });

export interface PotentialCustomerBody extends ProfileDetails {
  customerName: string;
  gender: Code;
  openId?: string;
  mobilePhone: string;
  intentLevel: Code;
  customerFrom?: string;
  /** The model's id, not its name. */
  CONFIG_NAME?: Code;
  intentList: { intentBrandId?: Code; intentSeriesId?: Code; intentModelId?: Code }[];
}

export const updatePotentialCustomer = (customerId: Code, body: PotentialCustomerBody) =>
  decided(post(path`api/v1/potential/follow/${customerId}/updatePotentialCustomer`, body));

export const updateStarLevel = (body: { potentialCustomerId: Code; starLevel: string }) =>
  decided(post('api/v1/potential/updateStarLevel', body));

/** One follow-up as it is saved. */
export interface FollowUpEntry {
  /** The action that the record completes. */
  id: Code | null;
  potentialCustomersId: Code | null;
  receptionRecordId?: Code;
  contact: string;
  contactCode?: string;
  /** 1 yes, 2 no. */
  groupCarCustomers?: Code;
  followResult: string;
  intentionLevel: string;
  intentionBrand?: Code;
  intentionSeries?: Code;
  intentionModel: Code;
  intentionModelVal?: string;
  defeatBrand?: Code;
  defeatSeries?: Code;
  defeatModel: Code;
  defeatModelVal?: string;
  competitorModel?: string;
  followDate: string;
  arrivalTime: string;
  noArrivalReason: string;
  noArrivalReasonId?: string;
  defeatReason: string;
  defeatReasonId?: string;
  remarks: string;
  communicateTime: string;
  dmsFileUrls?: (string | undefined)[];
}

export const modifyFollowInfo = (body: FollowUpEntry) => decided(post('api/v1/modifyFollowInfo', body));

/** Changes a follow-up record of a lead. Nothing in the app calls it. */
export const updateClueFollow = (body: object) => decided(post('api/v1/updateClueFollow', body));

/** The default and latest date of the next follow-up for an intent level. */
export const getNextFollowupDate = (potentialCustomerId: Code, intentLevel: string, isArrivalStore: boolean) =>
  get<{ nextFollowupDate: string }>('api/v1/nextFollowupDate', { potentialCustomerId, intentLevel, isArrivalStore });

export interface VehicleVariety {
  /** The brand. */
  varietyId: Code;
  varietyName: string;
  seriesList: VehicleSeries[];
}

export interface VehicleSeries {
  seriesId: Code;
  seriesCode: string;
  seriesName: string;
}

export interface VehicleModel {
  modelId: Code;
  modelName: string;
  modelCode: string;
  colorList?: VehicleColor[];
}

export const getVehicleSeries = () => underAnyCode(get<VehicleVariety[]>('api/v1/vehicle/series'));

/** Brands and series of other makers that compete with a series. */
export const getCompatibleProducts = (query?: { brandId?: Code; serise?: Code }) =>
  underAnyCode(get<{ compatibleBrand: string; compatibleSeries: string[] | null }[]>('api/v1/vehicle/compatibleProducts', query));

export const getVehicleModels = (seriseCode: string) => underAnyCode(get<VehicleModel[]>('api/v1/vehicle/model', { seriseCode }));

/** Address of the customer's portrait page; empty when there is none. */
export const getPotentialCustomerPhoneEncry = (phone: string) => underAnyCode(get<string>('api/v1/getPotentialCustomerPhoneEncry', { phone }));

export interface CustomerLabelInfo {
  /** Joined by ",". */
  QLN_DEFINE_USERLABEL?: string;
  /** The series that the customer looked at in the community app. */
  TTB_FOCUS_CARSERIES?: {
    THIRTY_DAYS_MAXIMUM_CLICKTIMES_CARSERIES?: string;
    THIRTY_DAYS_MAXIMUM_LENGTH_OF_SINGLESTAY_CARSERIES?: string;
    THIRTY_DAYS_MAXIMUM_LENGTH_OF_TOTALSTAY_CARSERIES?: string;
  };
}

export const getPotentialLabel = (phone?: string) => get<CustomerLabelInfo>('api/v1/potential/getLabel', { phone });

export interface CustomerTag {
  tag_name: string;
}

export const getPotentialCustomerTags = (customerId: Code) => get<CustomerTag[]>(path`api/v1/${customerId}/getPotentialCustomerTags`);

export interface WeChatRecordGroup {
  /** "1" a chat with `RECORDS`, "2" a notice with `title` and `content`. */
  type: Code;
  MSG_TIME?: Code;
  RECORDS?: WeChatRecord[];
  title?: string;
  content?: string;
}

export interface WeChatRecord {
  CONSULTANT_NAME: string;
  SEND_NAME: string;
  CONTENT: string;
  MSG_TIME: Code;
}

export const getPotentialCustomerWeChatRecordGroup = (customerId: Code) =>
  get<WeChatRecordGroup[]>(path`api/v1/${customerId}/getPotentialCustomerWeChatRecordGroup`);

/** The customer's invitations; `INVITATIONS_RESULT` is the invitation date. */
export const getPotentialCustReceptionTask = (customerId: Code) =>
  get<{ INVITATIONS_RESULT: Code }[]>(path`api/v1/${customerId}/getPotentialCustReceptionTask`);

export interface RepeatClueRecord {
  CREATED_AT: Code;
  CLUE_LABEL: string;
}

export const getRepeatClueRecord = (clueId: Code) => get<RepeatClueRecord[]>(path`/api/v1/${clueId}/getRepeatClueRecord`);

type RequirementGroup =
  | 'purchaseDecisionMarker' | 'purchaseUser' | 'buyBudget' | 'planPurchaseMode' | 'purchaseType' | 'vehicleUse'
  | 'testDriveDemand' | 'refitDemandProducts' | 'age' | 'whetherLocalLicensing' | 'importantConcerns';

export type RequirementAnalysisDict = Record<RequirementGroup, DictOption[]>;

/** The chosen codes of each group, several joined by ",". */
export interface RequirementAnalysis extends Partial<Record<RequirementGroup, Code>> {
  potentialCustomersId?: Code;
  existingModels?: string;
  compareModels?: string;
  planPurchaseTime?: string;
}

/** The stored analysis with labels in place of codes. */
export type RequirementAnalysisTags = Partial<Record<
  | 'PURCHASE_DECISION_MAKER_NAME' | 'PURCHASE_USER_NAME' | 'existingModels' | 'compareModels' | 'BUY_BUDGET_NAME'
  | 'PLAN_PURCHASE_TIME' | 'PLAN_PURCHASE_MODE_NAME' | 'PURCHASE_TYPE_NAME' | 'VEHICLE_USE_NAME' | 'TEST_DRIVE_DEMAND_NAME'
  | 'REFIT_DEMAND_PRODUCTS_NAME' | 'AGE_NAME' | 'WHETHER_LOCAL_LICENSING_NAME' | 'IMPORTANT_CONCERNS_NAME',
  string
>>;

export const getRequirementAnalysisDict = () => get<RequirementAnalysisDict>('api/v1/getDict?type=2');

export const saveRequirementAnalysis = (body: RequirementAnalysis) => decided(post('api/v1/saveRequirementAnalysis', body));

export const getRequirementAnalysis = (customerId: Code) =>
  get<RequirementAnalysis | undefined>(path`api/v1/${customerId}/getRequirementAnalysis`);

export const getRequirementAnalysisTags = (customerId: Code) =>
  get<RequirementAnalysisTags | undefined>(path`api/v1/${customerId}/getRequirementAnalysisTags`);

/** A customer with whom a showroom visitor can be linked. */
export interface LinkableCustomer {
  id: Code;
  name: string;
  mobileNo: string;
  carType?: string;
  faceImageUrl?: string;
  gender?: Code;
  age?: Code;
  wechatId?: string;
  configName?: string;
}

export const searchLinkableCustomer = (
  tab: number, storeId: string, keyword: string, pageNo = 1, pageSize = 10, currentPassengerId: Code, showAll: number,
) =>
  get<LinkableCustomer[]>('api/v1/linkableCustomer/search', {
    tab, storeId, keyword, pageNo, pageSize, currentPassengerId, showAll,
  });

/** On when the first entry's `config` is "true". */
export const getEnableGroupCarCustomers = () => get<{ config: string }[]>('api/v1/dealer/configs/key/enableGroupCarCustomers');

/** Hands a group-car customer to a group-car consultant. */
export const allocateGroupCarCustomers = (body: object) => decided(post('api/v1/potential/groupCarCustomersAllocation', body));
