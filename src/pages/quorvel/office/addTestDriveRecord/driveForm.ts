import type { TestDriveBody, TestDriveRecord } from '#api/testDrives';
import { isValidIdNumber } from '#services/checks';
import { type Code, sameCode } from '#services/codeDictionaries';
import { TestDriveType } from '#services/codes';

/** Driving licence and ID card share one field for the number and two for the pictures. */
export interface DriveForm {
  testPlanId: Code | null;
  type: Code | null | undefined;
  customerName?: string | null;
  mobilePhone?: string | null;
  driverVin?: string | null;
  model?: string | null;
  driverLicense?: string | null;
  onImg?: string | null;
  offImg?: string | null;
  potentialCustomersId?: Code | null;
  flowId?: Code | null;
  taskId?: Code;
}

export interface DriveFormParams {
  testDriveId?: Code;
  taskId?: Code;
  /** The customer's name. */
  planModelName?: string | null;
  mobilePhone?: string | null;
  potentialCustomersId?: Code | null;
  /** The specialist of the task. */
  driveAttachName?: string | null;
  isSelf?: Code | null;
  /** Set if the test drive is the result of a reception. */
  flowData?: { potentialCustomersId?: Code; receptionRecordId?: Code; passengerName?: string; mobileNo?: string };
  /** Going back skips the reception form. */
  isBackTo?: boolean;
  /** The drive is given to a specialist of another store. */
  isCurrentTestDrive?: boolean;
  /** The picker's result. */
  carInfo?: { vin: string; modelName?: string };
}

export function newDrive({ flowData, planModelName, mobilePhone, potentialCustomersId, taskId }: DriveFormParams): DriveForm {
  const customer = flowData
    ? {
        customerName: flowData.passengerName, mobilePhone: flowData.mobileNo, potentialCustomersId: flowData.potentialCustomersId,
        flowId: flowData.receptionRecordId,
      }
    : { customerName: planModelName, mobilePhone, potentialCustomersId };
  return { testPlanId: null, type: TestDriveType.drives, model: '', taskId, ...customer };
}

export const isDrive = ({ type }: Pick<DriveForm, 'type'>) => sameCode(type, TestDriveType.drives);

export const paperOf = (form: Pick<DriveForm, 'type'>) => (isDrive(form) ? '驾驶证' : '身份证');

export function readDrive(record: TestDriveRecord): Omit<DriveForm, 'testPlanId' | 'taskId'> {
  const { driverType: type, customerName, phone: mobilePhone, driverVin, planModelName: model, potentialCustomersId, flowId } = record;
  const [driverLicense, onImg, offImg] = isDrive({ type })
    ? [record.driverCard, record.fileId3, record.fileId4]
    : [record.protocolCard, record.fileId1, record.fileId2];
  return { type, customerName, mobilePhone, driverVin, model, driverLicense, onImg, offImg, potentialCustomersId, flowId };
}

export function bodyOf(form: DriveForm): TestDriveBody {
  const { testPlanId, type, customerName, mobilePhone, driverVin, model, driverLicense, onImg, offImg } = form;
  const papers = isDrive(form)
    ? { driveNo: driverLicense, fileId3: onImg, fileId4: offImg, idNo: null, fileId1: null, fileId2: null }
    : { driveNo: null, fileId3: null, fileId4: null, idNo: driverLicense, fileId1: onImg, fileId2: offImg };
  const { potentialCustomersId, flowId, taskId } = form;
  return { testPlanId, type, customerName, mobilePhone, driverVin, model, ...papers, potentialCustomersId, flowId, taskId };
}

/** Returns a warning if the form can't be saved. If it is given to a specialist, less is needed: the specialist fills in the rest. */
export function faultOf(form: DriveForm, handedOver = false): string | undefined {
  const { type, customerName, mobilePhone, driverVin, driverLicense, onImg, offImg } = form;
  const drives = isDrive(form);
  const checks: [isWrong: boolean, warning: string][] = [
    [!type, '请选择试驾类型'],
    [!customerName, '请输入姓名'],
    [!/^1[2-9]\d{9}$/.test(mobilePhone ?? ''), '请输入正确的手机号'],
  ];
  const more: typeof checks = [
    [!driverVin, '请选择试驾车型'],
    [drives && !driverLicense, '请输入证件号'],
    [!!driverLicense && !isValidIdNumber(driverLicense), '证件号码不正确'],
    [drives && !(onImg && offImg), '请上传证件'],
  ];
  return [...checks, ...(handedOver ? [] : more)].find(([isWrong]) => isWrong)?.[1];
}
