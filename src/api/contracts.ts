import type { Code } from '#services/codeDictionaries';
import { underAnyCode } from './answers';
import { decided, get, post } from './client';
import type { DictOption } from './lookups';
import type { Amount, SigningCode } from './orders';
import type { Rows } from './records';

export type ContractDict = Record<
  'purchasePattern' | 'profession' | 'payment' | 'paytimes' | 'installmentOrg' | 'loanTerm',
  DictOption[]
>;

export const getContractDict = () => underAnyCode(get<ContractDict>('api/v1/getContractDict'));

export interface ContractService {
  detail: string;
  number: number;
  price: number;
  remark: string;
}

/** Saved as a whole, so fields that no page uses must be sent back unchanged. */
export interface PurchaseContractRecord extends Partial<Record<keyof ContractDict, Code>> {
  orderNo?: string;
  salesName?: string;

  cusName?: string;
  gender?: Code;
  phone?: string;
  certificateNo?: string;
  address?: string;
  /** Date of birth; `cusBirthday` is the one picked in the form. */
  birth?: string;
  cusBirthday?: string;

  vin?: string;
  vehicleConfig?: string;
  /** Id of the model. */
  model?: Code;
  modelName?: string;
  color?: string;
  /** How many cars are bought. */
  numberVehicle?: Amount;

  /** Fee for the licence plate. */
  servieFee?: Amount;
  totalAmountPayable?: Amount;
  /** Price of the used car that is traded in. */
  secondPrice?: Amount;
  afterSecondTotal?: Amount;
  /** Full payment or instalments; `payment` is the channel. */
  paytype?: Code;
  /** Full payment only. */
  total?: Amount;
  /** Instalments only, as are the next two. */
  downPayment?: Amount;
  firstPayAmount?: Amount;
  expirationDate?: string;
  receivedDate?: string;
  cashier?: string;
  otherService?: ContractService[];

  /** "1" once the customer has signed. */
  isSign?: Code;
  signPicture?: string;
  /** Date of the signature, as text to show. */
  confirmTime?: string;
}

/** The server sends the fields K of a saved record as code and label. */
export type Labelled<T, K extends string> = Omit<T, K> & Partial<Record<K, { code: Code; name: string }>>;

export type ServedContract = Labelled<PurchaseContractRecord, keyof ContractDict>;

export const getContractByOrderNo = (orderNo: string) => get<ServedContract>('api/v1/getContractByOrderNo', { orderNo });

/** The purchase contract of an instalment application. */
export const getPurchaseContractByOrderNo = (orignSeqNo: string) =>
  get<ServedContract>('api/v1/getPurchaseContractByOrderNo', { orignSeqNo });

export const saveVehicleContract = (contract: PurchaseContractRecord) =>
  decided(post<SigningCode>('api/v1/saveVehicleContract', contract));

export interface InstalmentApplication {
  orignSeqNo: string;
  status: string;
  applicantName: string;
  applicantMobile: string;
  vin: string;
  vehicleModel?: string;
  vehicleBrand?: string;
  /** The lender. */
  platformType?: Code;
  loanPlanType?: string;
  /** Down payment in percent of the price. */
  percentDwpay?: number;
  /** Number of monthly instalments. */
  term?: number;
  /** Invoice of a paid-out loan: "1" to be uploaded, "2" uploaded. */
  isBill?: Code;
  /** Web page on which the application is completed. */
  goUrl?: string;
  vehiclePrice?: number;
  financeAmount?: number;
  monthPayment?: number;
  /** In percent. */
  contractInterestRate?: number;
  downPayment?: number;
}

export const getInstallmentList = (pageNum: number, pageSize: number, dealerCode: string) =>
  post<Rows<InstalmentApplication>>('api/v1/getInstallmentList', { pageNum, pageSize, dealerCode });

/** Adds the uploaded invoice to an instalment application. */
export const applyGmacStaging = (orignSeqNo: string, downloadUrl: string) =>
  decided(post('api/v1/gmacStagingApply', { orignSeqNo, downloadUrl }));
