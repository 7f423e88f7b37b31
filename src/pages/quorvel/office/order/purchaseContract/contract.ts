import type { ContractDict, PurchaseContractRecord, ServedContract } from '#api/contracts';
import type { OrderRecord } from '#api/orders';
import { dropEmptyFields } from '#api/records';
import { birthdayFromIdNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { PurchaseMode } from '#services/codes';
import { isFilled } from '../orderForm/rules';
import { isSigned } from '../signature/signatureCard';

export type Choice = keyof ContractDict;

/** Labels of the record's codes. */
export type ChoiceTexts = Partial<Record<Choice, string>>;

const choices: Choice[] = ['purchasePattern', 'profession', 'payment', 'paytimes', 'installmentOrg', 'loanTerm'];
const required: (keyof PurchaseContractRecord)[] = [
  'profession', 'purchasePattern', 'numberVehicle', 'totalAmountPayable', 'payment', 'paytype', 'receivedDate',
];
const ofFullPayment: (keyof PurchaseContractRecord)[] = ['paytimes', 'total'];
const ofInstalments: (keyof PurchaseContractRecord)[] = ['installmentOrg', 'loanTerm', 'downPayment', 'firstPayAmount', 'expirationDate'];

export const isPaidInFull = ({ paytype }: PurchaseContractRecord) => sameCode(paytype, PurchaseMode.inFull);
export const isInstalment = ({ paytype }: PurchaseContractRecord) => sameCode(paytype, PurchaseMode.instalments);

/** A new contract, which takes buyer and car from its order. */
export function contractOf(order: OrderRecord): PurchaseContractRecord {
  const { orderNo, salesName, cusName, gender, phone, identity, address } = order;
  return {
    orderNo, salesName, cusName, gender, phone, certificateNo: identity, address, birth: order.cusBirthday || birthdayFromIdNumber(identity),
    ...carOf(order), numberVehicle: '1', paytype: order.payMode,
  };
}

const carOf = ({ vin, vehicleConfig, model, modelName, color }: OrderRecord) => dropEmptyFields({ vin, vehicleConfig, model, modelName, color });

/** Splits a loaded contract into the form's record and the labels of its codes. Until it is signed it is about the car that the order has now. */
export function readContract(served: ServedContract, order: OrderRecord = {}): { contract: PurchaseContractRecord; texts: ChoiceTexts } {
  const codes = Object.fromEntries(choices.map(name => [name, served[name]?.code ?? '']));
  const texts = Object.fromEntries(choices.map(name => [name, served[name]?.name ?? '']));
  const orderNo = order.orderNo ?? served.orderNo;
  return { contract: { ...served, ...codes, ...(!isSigned(served) && carOf(order)), orderNo } as PurchaseContractRecord, texts };
}

export function isComplete(contract: PurchaseContractRecord): boolean {
  const fields = [...required, ...(isPaidInFull(contract) ? ofFullPayment : ofInstalments)];
  return fields.every(field => isFilled(contract[field])) && !!String(contract.cashier ?? '').trim();
}

/** The contract as it is sent, without the fields of the other way of paying. The form keeps their values. */
export function sentContract(contract: PurchaseContractRecord): PurchaseContractRecord {
  const unwanted = [...(isPaidInFull(contract) ? [] : ofFullPayment), ...(isInstalment(contract) ? [] : ofInstalments)];
  return { ...contract, otherService: contract.otherService ?? [], ...Object.fromEntries(unwanted.map(field => [field, ''])) };
}

const steps = [[60, 5], [48, 4], [36, 3], [18, 2]];

/**
 * How many years ahead dates can be chosen with a loan of that term. Short terms don't change the limit. The terms are the server's
 * labels: if one doesn't start with a number of months, the texts are compared.
 */
export function yearsAhead(term = ''): number | undefined {
  const isInMonths = /^\d+(?!\d|\s*年)/.test(term);
  return steps.find(([months]) => (isInMonths ? parseInt(term) >= months : term >= String(months)))?.[1];
}
