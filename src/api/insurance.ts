import type { Code } from '#services/codeDictionaries';
import { decided, get, path, post } from './client';
import type { Page } from './records';

/** Waiting, issued and cancelled policies. */
export type InsuranceListName = 'getUnfinishedList' | 'getInsuranceList' | 'getCancelList';

export interface InsuranceListBody {
  page?: number;
  pageSize?: number;
  keyword?: string;
  role?: 'insurance_director' | 'insurance_commissioner';
}

export interface InsuranceListItem {
  id: Code;
  name: string;
  gender?: Code;
  phone: string;
  vin?: string;
  orderNo: string;
  /** Code of the company. */
  insainCompany?: Code;
  insainCompanyName?: string;
  issueTime?: string;
  totalPremium?: number;
}

export const getInsuranceListByType = (listName: InsuranceListName, body: InsuranceListBody) =>
  post<Page<InsuranceListItem>>(path`api/v1/${listName}`, body);

/** Nothing in the app calls it. */
export const saveInsuranceCancel = (vin: string) => decided(post('api/v1/saveCancel', { vin }));

/** The policy of one vehicle; fields without a value are left out. */
export interface InsurancePolicy {
  id?: Code;
  vin?: string;
  renewFlag?: Code;
  /** Code of the company. */
  insainCompany?: Code;
  insainCompanyName?: string;
  issueTime?: string;
  ctpPolicyNo?: string;
  ctpStartDate?: string;
  ctpEndDate?: string;
  ctpActualPremium?: number;
  bizPolicyNo?: string;
  bizStartDate?: string;
  bizEndDate?: string;
  bizActualPremium?: number;
  totalPremium?: number;
  /** The customer's name. */
  userName?: string;
  dealerCode?: string;
  dealerName?: string;
  policyType?: string;
  phone?: string;
}

/** Saves a policy that was issued outside the app. */
export const saveInsurance = (policy: InsurancePolicy) => decided(post('api/v1/saveInsurance', policy));

export interface InsuranceCompany {
  code_id: Code;
  code_cn_desc: string;
}

export const getInsuranceCompanies = () => get<{ data: InsuranceCompany[] }>('api/v1/getCompany');

export const getInsuranceDetails = (vin: string | undefined, orderNo: string) =>
  get<InsurancePolicy>('api/v1/getDetails', { vin, orderNo });
