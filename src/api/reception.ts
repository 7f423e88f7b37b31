import type { Code } from '#services/codeDictionaries';
import { underAnyCode } from './answers';
import { apiClient, decided, get, path, post } from './client';
import type { LinkableCustomer, ProfileDetails } from './potential';

/** The faces captured at one arrival. */
export interface FaceGroup {
  id: Code;
  arrivalTime: string;
  faceRecords: FaceRecord[];
  groupStatus?: number;
}

export interface FaceRecord {
  id: Code;
  faceImageUrl: string;
  gender?: Code;
  age?: number;
  /** The visitor's own face, not a companion's. */
  primary?: boolean;
  status?: number;
  /** Set when the face belongs to a potential customer. */
  linkedPassenger?: unknown;
  faceArrivalCount?: number;
}

export interface FaceQuery {
  storeId?: string;
  /** 0 untreated, 1 processed. */
  status: number;
  pageNo: number;
  pageSize: number;
}

export const getFaceGroups = (query: FaceQuery) => get<{ list: FaceGroup[] }>('api/v1/faceGroup', query);

export const getFaceGroupFaceRecords = (faceGroupId: Code) =>
  get<{ list: FaceRecord[] }>('api/v1/faceGroup/faceRecord', { faceGroupId, pageNo: 1, pageSize: 40 });

export const getFaceRecords = (query: FaceQuery) => underAnyCode(get<{ list: FaceRecord[] }>('api/v1/faceRecord', query));

export const getFaceRecordCount = (query: { status: number }) => get<{ total?: number }>('api/v1/faceRecord/count', query);

export const deleteFaceRecords = (body: { faceRecordIds: Code[] }) =>
  decided(apiClient({ url: 'api/v1/faceRecord', method: 'delete', data: body }));

/** One visit to the showroom. */
export interface ReceptionRecord {
  id: Code;
  passenger: Passenger;
  faceGroup?: { id: Code };
  arrivalTime: string;
  /** -1 is an invalid visit. */
  purpose?: number;
  accompanyingNumber?: number;
  duration?: string;
  remark?: string;
  /** Empty or 0 while the reception is open. */
  receptionResult?: number;
  /** The consultant who receives the visitor. */
  followerId?: Code;
  followerName?: string;
  linkedCustomerId?: Code;
  linkedCustomerName?: string;
  customerSource?: Code;
  customerIntent?: CustomerIntent;
  /** The leave time that the front desk recorded. */
  frontLeaveTime?: string;
  /** The leave time that the consultant recorded. */
  leaveTime?: string;
  /** How often the visitor has come. */
  passengerArrivalTimes?: number;
  inviteId?: Code;
  testDrivingId?: Code;
}

export interface Passenger {
  id: Code;
  name?: string;
  mobileNo?: string;
  wechatId?: string;
  gender?: Code;
  age?: number;
  ageRange?: string;
  faceImageUrl?: string;
  /** The confirmed face. */
  faceId?: Code;
  potentialCustomerId?: Code;
  clueRecordId?: Code;
  customerType?: string;
}

export interface CustomerIntent {
  intentBrandId?: Code;
  intentSeriesId?: Code;
  intentModelId?: Code;
  intentModelName?: string;
}

export interface ReceptionQuery {
  keyword: string;
  unionId: Code;
  pageNo: number;
  pageSize: number;
  /** 1 today, 2 overdue, 3 history. */
  listType: number;
  queryCount: boolean;
}

export const getReceptions = (query: ReceptionQuery) => get<{ list: ReceptionRecord[] }>('api/v1/reception', query);

export const getReceptionCount = (query: ReceptionQuery) => get<{ total?: number }>('api/v1/receptionCount', query);

export const getReception = (receptionId: Code) => get<ReceptionRecord>(path`api/v1/reception/${receptionId}`);

/** What the form sends to create, update or check a reception. */
export interface ReceptionPayload {
  storeId: string;
  arrivalTime: string;
  purpose: Code;
  accompanyingNumber?: Code;
  gender: Code;
  passengerName: string;
  mobileNo: string;
  wechatId: string;
  duration: string;
  remark: string;
  linkedCustomerId?: Code;
  customerSource?: Code;
  age?: Code;
  /** Absent for a new reception. */
  recordId?: Code;
  ageRange?: string;
  /** Stays the same if a new reception is sent again, so that the server creates it only once. */
  uuid?: string;
  /** The reception as it was loaded; empty for a new one. */
  originalReceptionRecord: OriginalReceptionRecord;
  faceRecordIds: Code[];
  primaryFaceRecordId?: Code;
  latitude?: number;
  longitude?: number;
  receptionResult?: number;
}

export interface OriginalReceptionRecord
  extends Partial<Pick<ReceptionRecord,
    'purpose' | 'accompanyingNumber' | 'duration' | 'remark' | 'arrivalTime' | 'linkedCustomerId' | 'customerSource'>>,
    Pick<Passenger, 'gender' | 'mobileNo' | 'wechatId' | 'age' | 'ageRange'> {
  passengerName?: string;
}

export interface ExistingCustomer {
  existPotentialCustomer?: boolean;
  /** Who made the visitor a potential customer. */
  potentialConsultantName?: string;
}

export type SavedReception = ReceptionRecord & ExistingCustomer;

export const createReception = (body: ReceptionPayload) => decided(post<ReceptionRecord>('api/v1/reception', body));

/** Creates the reception for the form's next step, after `checkExistPotentialCustomer`. */
export const createReceptionNew = (body: ReceptionPayload) => decided(post<SavedReception>('api/v1/receptionNew', body));

export const updateReception = (body: ReceptionPayload) => decided(post<SavedReception>('api/v1/reception/update', body));

/** Whether another consultant has made the visitor a potential customer. */
export const checkExistPotentialCustomer = (body: ReceptionPayload) => post<ExistingCustomer>('api/v1/existPotentialCustomer', body);

/** Whether a phone number belongs to a potential customer, and whether there is an order for it. */
export const checkExistPcusAndOrder = (query: { phone: string }) =>
  get<{ existPcus: boolean; existOrder: boolean }>('api/v1/existPcusAndOrder', query);

export const autoSearchLinkableCustomer = (storeId: string, mobileNo: string, currentPassengerId: Code | undefined, showAll: number) =>
  get<{ potentialCount: number; potentialList: LinkableCustomer[] }>('api/v1/linkableCustomer/autoSearch', {
    storeId, mobileNo, currentPassengerId, showAll,
  });

export const assignReception = (body: { recordId: Code; followerId: Code; followerName: string }) =>
  decided(post('api/v1/reception/assign', body));

export interface NewPotentialCustomerBody {
  receptionRecordId: Code;
  name: string;
  gender: string;
  age?: Code;
  mobileNo: string;
  wechatId?: string;
  passengerSource: string;
  intentLevel: string;
  intentBrandId: Code;
  intentSeriesId: Code;
  intentModelId: Code;
  remark: string;
  details?: ProfileDetails;
  faceImageUrl?: string;
}

/** Makes the visitor of a reception a potential customer. */
export const addPotentialCustomer = (body: NewPotentialCustomerBody) => decided(post('api/v1/potential/follow/addPotentialCustomer', body));

/** `roleCode` tells whose leave time it is. */
export const saveReceptionLeave = (body: { recordId: Code; leaveTime: string; roleCode: string }) =>
  decided(post('api/v1/reception/leave', body));

/** Records a result that makes no new potential customer. Nothing in the app calls it. */
export const saveReceptionResult = (body: object) => decided(post('api/v1/reception/result', body));
