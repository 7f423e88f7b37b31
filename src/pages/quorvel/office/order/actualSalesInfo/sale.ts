import type { ActualSalesBody, VehicleInfo } from '#api/delivery';
import type { OrderRecord } from '#api/orders';
import { dropEmptyFields } from '#api/records';
import { isValidMobileNumber, birthdayFromIdNumber } from '#services/checks';
import { type Code, sameCode } from '#services/codeDictionaries';
import { CertificateType, Gender, PurchaseMode } from '#services/codes';
import { isFilled } from '../orderForm/rules';
import { savedVehicle } from '../vehicle/pickedVehicle';

/** An order that becomes a sale: what the form doesn't send is the order's own. */
export type Sale = ActualSalesBody;

/** What goes with the order number when a sale is sent, in the place of what the order says. */
export type Sender = Required<Pick<Sale, 'actualNo' | 'orderNo' | 'dealerCode' | 'unionId' | 'operatorId' | 'operatorName' | 'latitude' | 'longitude'>>;

export const isInstalment = ({ payTypes }: Sale) => sameCode(payTypes, PurchaseMode.instalments);
export const hasLicence = ({ ctCode }: Sale) => sameCode(ctCode, CertificateType.licence);
export const isUnit = ({ gender }: Sale) => sameCode(gender, Gender.unit);
export const isPerson = (sale: Sale) => !hasLicence(sale) && !isUnit(sale);

/** The buyer is taken to live at the address of the certificate. */
export function saleOf(order: OrderRecord): Sale {
  const { province, city, county, address, modelName, ctCode, identity } = order;
  return {
    ...order, nowProvince: province, nowCity: city, nowCounty: county, addressInfo: address, vehicleConfig: modelName,
    ...(sameCode(ctCode, CertificateType.idCard) && { cusBirthday: birthdayFromIdNumber(identity) }),
  };
}

/** What the sale takes over from its vehicle; what the vehicle's data lack is emptied. */
export const vehicleOfSale = (vehicle: VehicleInfo): Sale => ({ ...savedVehicle(vehicle), vehicleTypeName: vehicle.vehicleTypeName });

const required: (keyof Sale)[] = [
  'cusName', 'gender', 'phone', 'ctCode', 'positivePicture', 'identity', 'province', 'city', 'county', 'address', 'nowProvince', 'nowCity',
  'nowCounty', 'vehicleUse', 'vehicleUseDetail', 'useNature', 'buyTypes', 'insurance', 'payTypes', 'dateOfIssue', 'vehiclePrice', 'totalCost',
];
const requiredOfLoan: (keyof Sale)[] = ['firstPayAmount', 'ratio', 'loanTerm', 'loanMethods'];

/** Whether nothing is missing that the form marks; a sale can be sent all the same. */
export function isComplete(sale: Sale, hasBirthday = isPerson(sale)): boolean {
  const fields = [...required, ...(isInstalment(sale) ? requiredOfLoan : []), ...(hasBirthday ? ['cusBirthday' as const] : [])];
  return fields.every(field => isFilled(sale[field])) && !!sale.ctCode && !!sale.insurance;
}

const idCard = /^[1-9]\d{5}(18|19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/;

/** Numbers of other certificates aren't checked. */
export function isCertificateNumber(type: Code | undefined, number = ''): boolean {
  return sameCode(type, CertificateType.idCard) ? idCard.test(number) : !sameCode(type, CertificateType.licence) || /^[A-Za-z0-9]*$/.test(number);
}

/** Why the sale can't be sent; nothing if it can. */
export function problemOf({ phone, ctCode, identity }: Sale): string {
  return !isValidMobileNumber(phone) ? '请输入正确的手机号码' : isCertificateNumber(ctCode, identity) ? '' : '请输入正确的证件号码';
}

/** All that is sent, whatever else came with the order. */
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

/** A sale without empty fields and, when it is paid at once, without what was entered for a loan. */
export function withoutNeedless(sale: Sale): Partial<Sale> {
  const values: Sale = { ...sale, ...(!isInstalment(sale) && noLoan) };
  return dropEmptyFields(Object.fromEntries(fields.map(field => [field, values[field]])) as Sale);
}
