import type { ActualSalesBody, VehicleInfo } from '#api/delivery';
import type { OrderRecord } from '#api/orders';
import { dropEmptyFields } from '#api/records';
import { isValidMobileNumber, birthdayFromIdNumber } from '#services/checks';
import { type Code, sameCode } from '#services/codeDictionaries';
import { CertificateType, Gender, PurchaseMode } from '#services/codes';
import { isFilled } from '../orderForm/rules';
import { savedVehicle } from '../vehicle/pickedVehicle';

/** The form's record. It starts as a copy of the order, so it has more fields than are sent. */
export type Sale = ActualSalesBody;

/** Fields that replace those of the order when the sale is sent: its numbers, and who saves it and where. */
export type Sender = Required<Pick<Sale, 'actualNo' | 'orderNo' | 'dealerCode' | 'unionId' | 'operatorId' | 'operatorName' | 'latitude' | 'longitude'>>;

export const isInstalment = ({ payTypes }: Sale) => sameCode(payTypes, PurchaseMode.instalments);
export const hasLicence = ({ ctCode }: Sale) => sameCode(ctCode, CertificateType.licence);
export const isUnit = ({ gender }: Sale) => sameCode(gender, Gender.unit);
export const isPerson = (sale: Sale) => !hasLicence(sale) && !isUnit(sale);

/** Turns an order into a sale. The buyer's address starts as that of the certificate. */
export function saleOf(order: OrderRecord): Sale {
  const { province, city, county, address, modelName, ctCode, identity } = order;
  return {
    ...order, nowProvince: province, nowCity: city, nowCounty: county, addressInfo: address, vehicleConfig: modelName,
    ...(sameCode(ctCode, CertificateType.idCard) && { cusBirthday: birthdayFromIdNumber(identity) }),
  };
}

/** The sale's fields that come from the vehicle. They replace those of the last vehicle, even if empty. */
export const vehicleOfSale = (vehicle: Partial<VehicleInfo>): Sale => ({ ...savedVehicle(vehicle), vehicleTypeName: vehicle.vehicleTypeName });

export const regionFields = [['province', 'city', 'county'], ['nowProvince', 'nowCity', 'nowCounty']];

const required: (keyof Sale)[] = [
  'cusName', 'gender', 'phone', 'ctCode', 'positivePicture', 'identity', 'province', 'city', 'county', 'address', 'nowProvince', 'nowCity',
  'nowCounty', 'vehicleUse', 'vehicleUseDetail', 'useNature', 'buyTypes', 'insurance', 'payTypes', 'dateOfIssue', 'vehiclePrice', 'totalCost',
];
const requiredOfLoan: (keyof Sale)[] = ['firstPayAmount', 'ratio', 'loanTerm', 'loanMethods'];

/** Whether all required fields are filled. An incomplete sale can be saved, too. */
export function isComplete(sale: Sale, hasBirthday = isPerson(sale)): boolean {
  const fields = [...required, ...(isInstalment(sale) ? requiredOfLoan : []), ...(hasBirthday ? ['cusBirthday' as const] : [])];
  return fields.every(field => isFilled(sale[field])) && !!sale.ctCode && !!sale.insurance;
}

const idCard = /^[1-9]\d{5}(18|19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/;

/** Checks the number of an ID card or a business licence. Numbers of other certificates always pass. */
export function isCertificateNumber(type: Code | undefined, number = ''): boolean {
  return sameCode(type, CertificateType.idCard) ? idCard.test(number) : !sameCode(type, CertificateType.licence) || /^[A-Za-z0-9]*$/.test(number);
}

/** Returns a warning if the sale can't be sent, else an empty text. */
export function problemOf({ phone, ctCode, identity }: Sale): string {
  return !isValidMobileNumber(phone) ? '请输入正确的手机号码' : isCertificateNumber(ctCode, identity) ? '' : '请输入正确的证件号码';
}

/** The fields that are sent. The order has more. */
const fields: (keyof Sale)[] = [
  'actualNo', 'address', 'addressInfo', 'agent', 'agentIdNumber', 'baseCode', 'boutique', 'buyTypes', 'customerId', 'city', 'color', 'colorSimple',
  'confirmedDate', 'county', 'ctCode', 'cusBirthday', 'cusName', 'cusLevel', 'dateOfIssue', 'dealerCode', 'eduLevel', 'engineNumber', 'familyStatus',
  'firstPayAmount', 'gender', 'groupVehicle', 'identity', 'insurance', 'ttbId', 'ttbNickName', 'ttbPhone', 'loanAmount', 'loanMethods', 'loanTerm',
  'madeDate', 'modelCode', 'modelNumber', 'negativePicture', 'nowCity', 'nowCounty', 'nowProvince', 'orderNo', 'payTypes', 'phone', 'positivePicture',
  'postCode', 'profession', 'province', 'qualifiedNumber', 'ratio', 'remark', 'resource', 'salesManId', 'salesName', 'seriesName', 'seating',
  'displacement', 'serviceCharge', 'totalCost', 'trade', 'unionId', 'useNature', 'vehicleConfig', 'vehicleTypeName', 'vehiclePrice', 'vehicleUse',
  'vehicleUseDetail', 'vin', 'vsn', 'wechat', 'latitude', 'longitude', 'operatorId', 'operatorName',
];
const noLoan = { firstPayAmount: '', ratio: '', loanTerm: '', loanMethods: '', loanAmount: '', serviceCharge: '' };

/** A new sale as it is sent. */
export const sentSale = (sale: Sale, sender: Sender) => withoutNeedless({ ...sale, ...sender, ...(hasLicence(sale) && { gender: Gender.unit }) });

/** Leaves out empty fields, and those about a loan if there is none. */
export function withoutNeedless(sale: Sale): Partial<Sale> {
  const values: Sale = { ...sale, ...(!isInstalment(sale) && noLoan) };
  return dropEmptyFields(Object.fromEntries(fields.map(field => [field, values[field]])) as Sale);
}
