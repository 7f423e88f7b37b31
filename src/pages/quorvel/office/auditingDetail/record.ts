import type { ActualSalesRecord } from '#api/audits';
import type { SalesDict } from '#api/lookups';
import { sameCode } from '#services/codeDictionaries';
import { CertificateType } from '#services/codes';
import { isUnit, type Sale, withoutNeedless } from '../order/actualSalesInfo/sale';
import type { LabelledSale } from '../order/actualSalesInfo/saleForm';

const choices: (keyof SalesDict)[] = [
  'profession', 'trade', 'familyStatus', 'eduLevel', 'vehicleUseDetail', 'groupVehicle', 'useNature', 'buyTypes', 'insurance', 'loanMethods',
  'loanTerm', 'ratio',
];

const textOf = (...names: (string | null | undefined)[]) => names.filter(Boolean).join(' ');

/** Turns a loaded sale into the form's record and labels. If the buyer's address is missing, it is that of the certificate. */
export function readRecord(record: ActualSalesRecord): LabelledSale {
  const { province, city, county } = record;
  const [nowProvince, nowCity, nowCounty] = [record.nowProvince || province, record.nowCity || city, record.nowCounty || county];
  const codes = Object.fromEntries(choices.map(name => [name, record[name]?.code]));
  const labels = Object.fromEntries(choices.map(name => [name, record[name]?.name ?? '']));
  return {
    sale: { ...record, ...codes, nowProvince, nowCity, nowCounty } as Sale,
    labels: { ...labels, province: textOf(province, city, county), nowProvince: textOf(nowProvince, nowCity, nowCounty) },
  };
}

export const hasIdCard = ({ ctCode }: Sale) => sameCode(ctCode, CertificateType.idCard);

/** Whether a field comes from an ID card that has been checked, so that it can't be changed. */
export function isChecked(field: keyof Sale, loaded: Sale, sale: Sale): boolean {
  return hasIdCard(sale) && ['ctCode', 'cusName', 'identity', 'province'].includes(field) && !!loaded[field];
}

/** Leaves out fields that were saved with the order, and the birthday of a company. */
export function sentRecord(sale: Sale, sender: Sale): Partial<Sale> {
  return withoutNeedless({ ...sale, ...sender, orderNo: '', vehicleTypeName: '', colorSimple: '', ...(isUnit(sale) && { cusBirthday: '' }) });
}
