import type { InsuranceListItem, InsurancePolicy } from '#api/insurance';
import { dropEmptyFields } from '#api/records';
import { formatDateByPattern, serverTimeToLocal } from '#services/dates';
import type { StoreEntry } from '#services/session/sessionStore';

/** The form's record: days are "YYYY-MM-DD", and an amount is null once the user has cleared it. */
export type PolicyForm = { [field in keyof InsurancePolicy]?: InsurancePolicy[field] | null };

export interface PolicyRow {
  label: string;
  field: keyof InsurancePolicy;
  kind: 'text' | 'number' | 'renewal' | 'company' | 'day';
}

const required: (keyof InsurancePolicy)[] = ['vin', 'renewFlag', 'insainCompany', 'issueTime', 'totalPremium'];

export const isRequired = ({ field }: PolicyRow) => required.includes(field);

export const policyGroups: PolicyRow[][] = [
  [
    { label: 'VIN码', field: 'vin', kind: 'text' },
    { label: '新/续保标识', field: 'renewFlag', kind: 'renewal' },
    { label: '保险公司', field: 'insainCompany', kind: 'company' },
    { label: '签约时间', field: 'issueTime', kind: 'day' },
  ],
  [
    { label: '交强险保单号', field: 'ctpPolicyNo', kind: 'text' },
    { label: '交强险起保日期', field: 'ctpStartDate', kind: 'day' },
    { label: '交强险终保日期', field: 'ctpEndDate', kind: 'day' },
    { label: '交强险保费', field: 'ctpActualPremium', kind: 'number' },
    { label: '商业保险单号', field: 'bizPolicyNo', kind: 'text' },
    { label: '商业险起保日期', field: 'bizStartDate', kind: 'day' },
    { label: '商业险终保日期', field: 'bizEndDate', kind: 'day' },
    { label: '商业险保费', field: 'bizActualPremium', kind: 'number' },
    { label: '总保费', field: 'totalPremium', kind: 'number' },
  ],
];

/** Applies a change to all dates of the policy that are set. */
function changeDays(policy: PolicyForm, change: (day: string) => string): PolicyForm {
  const days = policyGroups.flat().filter(({ kind, field }) => kind === 'day' && policy[field]);
  return { ...policy, ...Object.fromEntries(days.map(({ field }) => [field, change(String(policy[field]))])) };
}

export const newPolicy = ({ id, vin, name: userName, phone }: Partial<InsuranceListItem>): PolicyForm => ({ id, vin, userName, phone });

export const shownPolicy = (served: InsurancePolicy): PolicyForm => changeDays(served, time => serverTimeToLocal(time).split(' ')[0]);

/** Required fields count as filled if they would be sent: 0 is, blanks aren't. */
export function isComplete(policy: PolicyForm): boolean {
  const filled = dropEmptyFields(policy);
  return required.every(field => field in filled);
}

/** The form's record as it is sent. The present time is added to all days. */
export function sentPolicy(policy: PolicyForm, store: StoreEntry | null, at = new Date()): InsurancePolicy {
  const time = formatDateByPattern(at, ' HH:MM:SS');
  return dropEmptyFields({
    ...changeDays(policy, day => day + time), dealerCode: store?.code, dealerName: store?.name, policyType: '15181001',
  }) as InsurancePolicy;
}
