import type { LinkableCustomer } from '#api/potential';
import type { FaceRecord, OriginalReceptionRecord, ReceptionPayload, ReceptionRecord, SavedReception } from '#api/reception';
import { isInvalid, isOpen } from '#components/reception/visits';
import { isMobileNumber } from '#services/checks';
import { ageBandOf, type Code, genderLabel, visitPurposeById } from '#services/codeDictionaries';
import { serverTimeToLocal } from '#services/dates';
import type { ParamsOf } from '#services/navigation/pageStack';
import { isConsultant, isFrontDesk, type ReceptionMode } from '../modes';

export type Target = '潜客' | '继续跟进' | '试乘试驾';

/** Whether a phone number is a potential customer's, and whether there is an order for it. */
export interface OrderCheck {
  existPcus?: boolean;
  existOrder?: boolean;
}

const pictureOf = (record: ReceptionRecord | undefined, faces: FaceRecord[]) =>
  faces.filter(({ primary }) => primary).at(-1)?.faceImageUrl || (record?.passenger?.faceImageUrl ?? '');

/** The form's record. A new visit begins now. Times are in the store's zone, like those from the server. */
export const readVisit = (record?: ReceptionRecord, faces: FaceRecord[] = []) => ({
  inDate: serverTimeToLocal(record ? record.arrivalTime : new Date().toISOString()),
  purpose: record?.purpose ?? ('' as Code),
  inNumber: record?.accompanyingNumber ?? ('' as Code | null),
  uname: record?.passenger?.name ?? '',
  gender: record?.passenger?.gender ?? '',
  age: record?.passenger?.age ?? ('' as Code),
  ageRange: record?.passenger?.ageRange ?? '',
  wx: record?.passenger?.wechatId ?? '',
  phone: record?.passenger?.mobileNo ?? '',
  remarks: record?.remark ?? '',
  stayDuration: record?.duration ?? '',
  intentionModelVal: record?.customerIntent?.intentModelName ?? '',
  faceImageUrl: pictureOf(record, faces),
  /** The visitor's own picture, while `faceImageUrl` shows that of a linked customer. */
  ownFaceUrl: pictureOf(record, faces),
  /** The confirmed face. */
  primaryFaceRecordId: record?.passenger?.faceId ?? '',
  potentialCustomerId: record?.passenger?.potentialCustomerId ?? '',
  /** Undefined in a new visit until a customer is linked or unlinked. */
  linkedCustomerId: record ? (record.linkedCustomerId ?? '') : undefined,
  linkedCustomerName: record?.linkedCustomerName ?? '',
  customerSource: record ? (record.customerSource ?? '') : undefined,
  target: '' as Target | '',
  continue: true,
});

export type Visit = ReturnType<typeof readVisit>;

/** Why and how the form was opened. */
export interface Occasion {
  type: 'add' | 'update' | 'detail';
  mode: ReceptionMode;
  /** 0 to edit the visit, 1 to view it from the list, 2 for a consultant's finished visit. */
  status: number;
  record?: ReceptionRecord;
}

export type Task = 'next' | 'assign' | 'save';

export interface Button {
  text: string;
  task: Task;
  receptionResult?: number;
  ready: unknown;
}

const purposeOf = ({ purpose }: Visit) => visitPurposeById(purpose)?.value;
export const isDelivery = (visit: Visit) => purposeOf(visit) === '交车';
export const isPaperwork = (visit: Visit) => purposeOf(visit) === '办手续';

/** Fewer than one person are none. */
const personsOf = ({ inNumber }: Visit) => (Number(inNumber) >= 1 ? inNumber : null);

const hasBasics = (visit: Visit) => !!(purposeOf(visit) && visit.inDate && personsOf(visit));

/** Which rows and buttons the form shows. A button that isn't `ready` is grey, but can be tapped. */
export function offerOf(visit: Visit, { type, mode, status, record }: Occasion, order?: OrderCheck) {
  const purpose = purposeOf(visit) ?? '';
  const consultant = isConsultant(mode);
  const isSale = !['无效', '办手续', '交车'].includes(purpose);
  const open = !record || isOpen(record);
  const closed = !!record && (isInvalid(record) || !open);
  const basics = hasBasics(visit);
  const edits = status !== 1;
  const delivery = basics && visit.phone && visit.continue;
  const remarked = basics && (visit.remarks || (!edits && purpose !== '无效'));
  const buttons: [boolean, Button][] = [
    [consultant && isSale && edits, { text: '下一步', task: 'next', ready: basics && visit.target && (visit.phone || visit.target !== '潜客') }],
    [consultant && purpose === '交车' && edits && !order?.existOrder, { text: '继续跟进', task: 'next', ready: delivery }],
    [consultant && purpose === '交车' && edits && !!order?.existOrder, { text: '保存', task: 'save', receptionResult: 7, ready: delivery }],
    [isFrontDesk(mode) && purpose !== '无效' && edits, { text: '客流分配', task: 'assign', ready: basics }],
    [consultant ? purpose === '无效' : isFrontDesk(mode) && open, { text: '保存', task: 'save', ready: remarked }],
    [consultant && purpose === '办手续', { text: '保存', task: 'save', receptionResult: 8, ready: basics && visit.phone }],
    [
      consultant && open && !['无效', '交车'].includes(purpose) && !visit.potentialCustomerId && visit.phone.length < 11,
      { text: '未留档', task: 'save', receptionResult: 6, ready: true },
    ],
  ];
  return {
    covered: type === 'detail' && (closed || status === 2),
    needsPhone: (purpose === '交车' && consultant) || visit.target === '潜客' || purpose === '办手续',
    needsRemark: purpose === '无效',
    targets: isSale && consultant && edits && type !== 'detail',
    buttons: type !== 'detail' || (!closed && status !== 2) ? buttons.filter(([shown]) => shown).map(([, button]) => button) : [],
  };
}

export const WRONG_PHONE = '手机号格式不正确请重新输入!';
export const UNCONFIRMED_FACE = '请先确认客户人脸信息!';
const NO_CUSTOMER = '该潜客未建潜，请修改进店目的为看车，先创建潜客';

/** Returns a warning if the visit can't go on to the next step. It is empty if the grey button says enough. */
export function hindranceOf(visit: Visit, faces: FaceRecord[], order?: OrderCheck): string | undefined {
  if (!visit.phone && (isDelivery(visit) || visit.target === '潜客')) {
    return '手机号不能为空!';
  }
  if (visit.phone && !isMobileNumber(visit.phone)) {
    return WRONG_PHONE;
  }
  if (isDelivery(visit)) {
    if (visit.potentialCustomerId && !order?.existOrder) {
      return '该潜客不是订单客户，请先在系统创建订单，才可选择进店目的为交车';
    }
    return visit.potentialCustomerId && order?.existPcus ? '' : NO_CUSTOMER;
  }
  if (!hasBasics(visit) || !visit.target) {
    return '';
  }
  // the picture may be that of a known customer whom the store's cameras have missed
  return faces.length && visit.faceImageUrl && !visit.primaryFaceRecordId ? UNCONFIRMED_FACE : undefined;
}

/** Whether the fields that the purpose requires are filled. Only two purposes require any. */
export function canSave(visit: Visit): boolean {
  return (!isPaperwork(visit) || (hasBasics(visit) && !!visit.phone))
    && (purposeOf(visit) !== '无效' || (hasBasics(visit) && !!visit.remarks));
}

export const canAssign = hasBasics;

const knownGender = (code?: Code) => (code && genderLabel(code) ? code : '');

/** Takes over age, gender and number from the faces. If they are the same as before, only empty fields are filled. */
export function withFaces(visit: Visit, faces: FaceRecord[], before: FaceRecord[], url?: string, mark?: Code): Visit {
  const [{ gender, age, faceImageUrl }] = faces;
  const ids = (list: FaceRecord[]) => list.map(({ id }) => String(id)).sort().join();
  const held = ids(faces) === ids(before) ? visit : undefined;
  const picture = url || faceImageUrl || '';
  return {
    ...visit,
    inNumber: held?.inNumber || faces.length,
    gender: held?.gender || knownGender(gender),
    ageRange: held?.ageRange || ageBandOf(age),
    faceImageUrl: picture,
    ownFaceUrl: picture === visit.faceImageUrl ? visit.ownFaceUrl : picture, // the old picture may be that of a linked customer
    primaryFaceRecordId: mark ?? '',
  };
}

/** Copies a potential customer into the visit. It also empties fields that this customer lacks, since they may be another one's. */
export const linked = (visit: Visit, customer: LinkableCustomer): Visit => ({
  ...visit,
  uname: customer.name ?? '',
  gender: knownGender(customer.gender),
  age: customer.age ?? '',
  wx: customer.wechatId ?? '',
  phone: customer.mobileNo ?? '',
  faceImageUrl: customer.faceImageUrl || visit.ownFaceUrl,
  intentionModelVal: customer.configName ?? '',
  linkedCustomerId: customer.id,
  linkedCustomerName: customer.name || customer.mobileNo || '',
  customerSource: 1,
  potentialCustomerId: customer.id,
  target: '',
  continue: true,
});

/** Removes the link to a customer. Copied texts stay, but the visitor is again the customer of the saved visit, if any. */
export function unlinked(visit: Visit, record?: ReceptionRecord): Visit {
  const own = record?.passenger?.potentialCustomerId ?? '';
  const potentialCustomerId = String(own) === String(visit.linkedCustomerId) ? '' : own;
  return {
    ...visit, potentialCustomerId, linkedCustomerId: '', linkedCustomerName: '', customerSource: '', faceImageUrl: visit.ownFaceUrl,
    target: '', continue: !!potentialCustomerId,
  };
}

/** The part of the request that comes from the form. */
export const payloadOf = (visit: Visit) => ({
  arrivalTime: visit.inDate.slice(0, 19),
  purpose: visitPurposeById(visit.purpose)?.id ?? '',
  accompanyingNumber: personsOf(visit) ?? '',
  gender: String(visit.gender),
  passengerName: visit.uname,
  mobileNo: visit.phone,
  wechatId: visit.wx,
  duration: visit.stayDuration,
  remark: visit.remarks,
  linkedCustomerId: visit.linkedCustomerId,
  customerSource: visit.customerSource,
  age: visit.age,
  ageRange: visit.ageRange,
  primaryFaceRecordId: visit.primaryFaceRecordId,
}) satisfies Partial<ReceptionPayload>;

export function originalOf(record: ReceptionRecord): OriginalReceptionRecord {
  const { purpose, accompanyingNumber, duration, remark, arrivalTime, linkedCustomerId, customerSource, passenger } = record;
  const { name: passengerName, gender, mobileNo, wechatId, age, ageRange } = passenger ?? {};
  return {
    purpose, accompanyingNumber, duration, remark, arrivalTime, linkedCustomerId, customerSource,
    passengerName, gender, mobileNo, wechatId, age, ageRange,
  };
}

type NextPage = 'AddRecord' | 'AddTestDriveRecordPage' | 'CreatePotential';
type Opened = [NextPage, ParamsOf<NextPage>] | undefined;

/** The page to open after the save, depending on the chosen result. */
export function pageAfter(saved: SavedReception, visit: Visit): Opened {
  switch (visit.target) {
    case '继续跟进':
      return saved.passenger?.potentialCustomerId ? customerPage(saved) : undefined;
    case '试乘试驾': {
      const { potentialCustomerId: potentialCustomersId, uname: passengerName, phone: mobileNo } = visit;
      const flowData = { potentialCustomersId, receptionRecordId: saved.id, passengerName, mobileNo };
      return ['AddTestDriveRecordPage', { flowData, isBackTo: true }];
    }
    default:
      return ['CreatePotential', { data: saved }];
  }
}

/** The form for a follow-up if the visitor is a potential customer, else the one that creates a customer. */
export function customerPage(saved: SavedReception): Opened {
  const { id: receptionRecordId, passenger, customerIntent } = saved;
  const userId = passenger?.potentialCustomerId;
  const { intentBrandId: varietyId, intentSeriesId: seriesId, intentModelId: model, intentModelName: modelName } = customerIntent ?? {};
  const carInfo = { varietyId, seriesId, model, modelName };
  return userId
    ? ['AddRecord', { potentialCustomersId: userId, userId, addRecordBack: true, receptionRecordId, carInfo }]
    : ['CreatePotential', { data: saved }];
}
