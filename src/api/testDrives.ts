import { phone } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { forThisUser, storedAccessToken, storedUserInfo } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';
import { type ApiResponse, decided, get, path, post } from './client';
import type { IdCard } from './lookups';
import { getWxAcode } from './orders';
import type { Rows, UploadResult } from './records';

export interface TestDriveRecord {
  /** Missing where a task has no test drive yet. */
  id?: Code;
  /** A `TestDriveType`. */
  driverType?: Code | null;
  status?: Code | null;
  taskId?: Code;
  /** A `TestDriveTask`. */
  taskStatus?: Code | null;
  /** A `YesNo`: whether the consultant does it, not a specialist. */
  isSelf?: Code | null;
  assignerId?: Code | null;
  driveAttachId?: Code | null;
  driveAttachName?: string | null;
  customerName?: string | null;
  phone?: string | null;
  faceImageUrl?: string | null;
  potentialCustomersId?: Code | null;
  flowId?: Code | null;
  driverVin?: string | null;
  planModelName?: string | null;
  /** Numbers of the driving licence and of the identity card. */
  driverCard?: string | null;
  protocolCard?: string | null;
  /** Pictures of the identity card, front and back, of the licence, and of the signature. */
  fileId1?: string | null;
  fileId2?: string | null;
  fileId3?: string | null;
  fileId4?: string | null;
  fileId5?: string | null;
  createdAtStr?: string | null;
  dealerName?: string | null;
  consultantName?: string | null;
  /** The address of the voice recording. */
  filmFile?: string | null;
  /** Metres. */
  mileage?: Code | null;
  planSAtStr?: string | null;
  taskDateStr?: string | null;
  driveSAtStr?: string | null;
}

/** A test drive as it is saved. Fields that its type doesn't use are null. */
export interface TestDriveBody {
  testPlanId?: Code | null;
  type?: Code | null;
  customerName?: string | null;
  mobilePhone?: string | null;
  driverVin?: string | null;
  /** The name of the model. */
  model?: string | null;
  driveNo?: string | null;
  fileId3?: string | null;
  fileId4?: string | null;
  idNo?: string | null;
  fileId1?: string | null;
  fileId2?: string | null;
  potentialCustomersId?: Code | null;
  flowId?: Code | null;
  taskId?: Code;
}

export interface TestDriveCar {
  vin: string;
  brandcode?: Code;
  brandname?: string;
  carseriescode?: Code;
  carseriesname?: string;
  cartypecode?: Code;
  cartypename?: string;
  carcolor?: string;
  carlicensenumber?: string;
  /** 0 free, 1 in a test drive, 2 under repair. */
  carstatus?: Code;
  consultant?: string | null;
}

export interface TestDriveSurveyAnswer {
  title?: string;
  /** 0 for a question that is rated with stars. */
  type?: Code | null;
  star?: Code | null;
  text?: string | null;
  detail?: string | null;
  time?: string;
}

/** Longitude, latitude and epoch milliseconds. */
export type TrackPoint = Record<'x' | 'y' | 'tm', string>;

/** Here `success`, beside the code, says whether the test drive was saved. */
export type SavedTestDrive = ApiResponse<Code> & { success?: boolean };

export const createTestDrive = (body: TestDriveBody) => decided(post<Code>('api/v1/testDriving', body) as Promise<SavedTestDrive>);

export const updateTestDrive = (body: TestDriveBody) => decided(post<Code>('api/v1/testDriving/update', body) as Promise<SavedTestDrive>);

/** Registers a test drive that a specialist carries out. */
export const createTestDriveNew = (body: object) => decided(post('api/v1/testDriving/new', body));

/** The code with which the customer signs. */
export const getTestDriveWxAcode = (id: Code) => getWxAcode(id, 1);

export const getTestDrive = (id: Code) => get<TestDriveRecord>(path`api/v1/testDriving/${id}`);

/** Today's test drives for the mark 1, earlier ones for 0. */
export const getTestDriveList = (mark: 0 | 1, pageNo: number, pageSize: number, roleType: Code, unionId: Code = '') =>
  get<Rows<TestDriveRecord>>(
    path`api/v1/testDriving/list?mark=${mark}&pageNo=${pageNo}&roleType=${roleType}&pageSize=${pageSize}&unionId=${unionId}`,
  );

/** Starts a test drive with the type 2, ends it with 3. */
export const updateTestDriveStatus = (body: { type: 2 | 3; testPlanId?: Code; filmFile?: string }) =>
  decided(post('api/v1/testDriving/updateStatus', body));

/** Cancels a task, sets its date or gives it to another specialist. */
export const updateTestDriveTask = (body: object) => decided(post('api/v1/testDriving/task/update', body));

/** 0 sets a car free, 1 takes it for a test drive. */
export const setTestDriveCarStatus = (vin: string, carstatus: 0 | 1) =>
  decided(post(path`api/v1/testDriving/setcarstatus?vin=${vin}&&carstatus=${carstatus}&&consultant=${storedUserInfo()?.name ?? ''}`));

export const getTestDriveCars = (vin: string) =>
  get<TestDriveCar[]>(vin ? path`api/v1/testDriving/selectcar?vin=${vin}` : 'api/v1/testDriving/selectcar');

export const getTestDriveSurvey = (id: Code) => get<TestDriveSurveyAnswer[]>(path`api/v1/testDriving/survey/${id}`);

/** Adds a voice recording to a test drive that has ended. */
export const saveDriverMsg = (body: { testPlanId: Code; filmFile: string }) => decided(post('api/v1/testDriving/saveDriverMsg', body));

export const saveTestDriveCoordinates = (body: { originPath: TrackPoint[]; testPlanId?: Code }) =>
  post('api/v2/testDriving/coordinate', body);

export const recognizeDrivingLicense = (image: string, recommendedNameSuffix: string, idCardSide = 'front') =>
  post<{ result?: Pick<IdCard, 'name' | 'number'> }>('/api/v1/hw/driving_license', { image, recommendedNameSuffix, idCardSide });

/** Uploads a recording from the phone and returns its address. The file service wants only the token as a header. */
export async function uploadTestDriveRecording(uri: string): Promise<string> {
  const url = encodeURI(`${appConfig.baseUrl.replace(/\/$/, '')}/api/v1/files/type/potential`);
  const options = { type: 'audio/x-m4a', headers: { Authorization: storedAccessToken() ?? '' } };
  const { data } = JSON.parse(await forThisUser(phone.files.upload(uri, url, options))) as ApiResponse<UploadResult | null>;
  if (!data?.objectUrl) {
    throw new Error('no address');
  }
  return data.objectUrl;
}
