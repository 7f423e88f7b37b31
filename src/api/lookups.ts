import type { Code } from '#services/codeDictionaries';
import type { Province } from '#services/dialogs/pickers';
import { type ApiResponse, get, path, post } from './client';
import type { UploadResult } from './records';

/** `content` is the picture's base64 text, encoded as a URI component. */
export const uploadBase64File = (content: string) =>
  post<UploadResult>('api/v1/files/type/base64/upload', { content, recommendedNameSuffix: `${Date.now()}.jpg` });

/** The form holds the file under `file`. */
export const uploadFileOfType = (fileType: string, form: FormData) => post(path`api/v1/files/type/${fileType}`, form);

export interface AddressRegion {
  region: { provRegionName?: string; cityRegionName?: string; areaRegionName?: string };
  /** What follows the region in the address. */
  tmpAddress: string;
}

export const getRegions = () => get<Province[]>('api/v1/region/regions');

/** Finds province, city and area in the text of an address. */
export const getRegionByAddress = (address: string) => get<AddressRegion>(path`api/v1/region/${address}`);

export interface VehicleColor {
  colorId: Code;
  color: string;
}

export const getVehicleColors = (modelId: Code) => get<VehicleColor[]>('api/v1/vehicle/colors', { modelId });

export interface DictOption {
  codeId: Code;
  codeCnDesc: string;
}

/** The option lists of orders, deliveries and sales, type "0". */
export type SalesDict = Record<
  | 'profession' | 'trade' | 'familyStatus' | 'eduLevel' | 'vehicleUseDetail' | 'groupVehicle'
  | 'useNature' | 'buyTypes' | 'insurance' | 'loanMethods' | 'loanTerm' | 'ratio',
  DictOption[]
>;

export interface ChecklistItem extends DictOption {
  typeName: string;
}

/** The checklists of the delivery sheet, type "1". */
export type DeliveryChecklists = Partial<Record<
  | 'registryMaterials' | 'vehicleAccessories' | 'vehicleAppearance' | 'vehicleInteriors' | 'vehicleFunction'
  | 'vehicleWarranty' | 'smartDriving' | 'vehicleInternet' | 'vehicleExclusive',
  ChecklistItem[]
>>;

export const getDict = (type: string, orderNo?: string) => get<SalesDict>('api/v1/getDict', { type, orderNo });

export const getNewDict = (type: string, orderNo?: string) => get<DeliveryChecklists>('api/v1/newGetDict', { type, orderNo });

export interface Employee {
  unionId: Code;
  userName: string;
  potentailFollowUpTotalCount?: number;
  potentailCurrentMonthCount?: number;
  potentialDealRate?: string;
}

export interface EmployeeGroup {
  dealerCode: string;
  info: Employee[];
}

/** Employees of dealers by role: one list with the user in it, otherwise grouped by dealer. */
export function getDealerEmployeesNew(dealerCodes: string, roles: string, isContainMe: true): Promise<ApiResponse<Employee[]>>;
export function getDealerEmployeesNew(
  dealerCodes: string, roles: string, isContainMe?: false, driveAttach?: boolean, clientId?: string,
): Promise<ApiResponse<EmployeeGroup[]>>;
export function getDealerEmployeesNew(dealerCodes: string, roles: string, isContainMe = false, driveAttach = false, clientId = '') {
  const url = `api/v1/dealer/${clientId ? 'groupEmployeesNew' : 'employeesNew'}${driveAttach ? '/driveAttach' : ''}`;
  return get<unknown>(url, { roles, dealerCodes, isContainMe, clientId });
}

export interface IdCard {
  name: string;
  sex: string;
  number: string;
  address: string;
}

/** Recognised texts by the caption printed on the card, such as "公民身份号码". */
export interface RecognisedWords {
  words_result?: Record<string, { words: string } | undefined>;
}

export const recognizeIdCard = (imageOfBase64Encode: string, idCardSide = 'front') =>
  post<{ result?: IdCard }>('/api/v1/hw/idcard', { recommendedNameSuffix: '.jpg', imageOfBase64Encode, idCardSide });

/** Recognises the permit with which people from Hong Kong and Macau enter. */
export const recognizeExitEntryPermit = (image: string) => post<RecognisedWords>('api/v1/HK-Macau-exitentrypermit', { image });

/** Messaging id of the community-app user with this phone number; empty when there is none, whatever the code says. */
export const getUserInfoByTel = async (tel: string) => ({ ...(await get<string>('api/v1/user/info/byTel', { tel })), code: 200 });

/** Asks for a virtual number to call a customer. Nothing in the app calls it. */
export const callOut = (body: object) => post('api/v1/call/out', body);
