import type { PurchaseContractRecord, ServedContract } from '#api/contracts';
import { contractOf, isComplete, readContract, sentContract, yearsAhead } from './contract';

const contract: PurchaseContractRecord = {
  profession: 1, purchasePattern: 2, numberVehicle: '1', totalAmountPayable: 0, payment: 3, paytype: 20121001, paytimes: 4, total: 0,
  receivedDate: '2027-01-02', cashier: '苏芮',
};
const loan = { installmentOrg: 5, loanTerm: 6, downPayment: 0, firstPayAmount: 0, expirationDate: '2028-01-01' };

it.each<[string, PurchaseContractRecord, boolean]>([
  ['with amounts of 0', {}, true],
  ['with an amount that was cleared', { total: null }, false],
  ['with a cashier of spaces', { cashier: ' ' }, false],
  ['with a profession that was never there', { profession: 'undefined' }, false],
  ['paid by instalments without their terms', { paytype: '20121002' }, false],
  ['paid by instalments', { paytype: '20121002', paytimes: '', total: null, ...loan }, true],
])('a contract %s', (_, change, complete) => {
  expect(isComplete({ ...contract, ...change })).toBe(complete);
});

it.each([
  ['60期', 5], ['120期', 5], ['48期', 4], ['36个月', 3], ['24期', 2], ['18期', 2], ['12期', undefined], ['6期', undefined], ['', undefined],
  ['3年', 3], ['5 年', 4],
])('a loan of %s lets dates be %s years ahead', (term, years) => {
  expect(yearsAhead(term)).toBe(years);
});

it('a stored contract goes back whole, its choices as codes, without the terms of the other way of paying', () => {
  const served = {
    ...contract, ...loan, purchasePattern: { code: 2, name: '增购' }, profession: null, payment: { code: 3, name: null }, loanTerm: { code: 6, name: '60期' },
    paytimes: undefined, installmentOrg: undefined, otherService: [{ detail: '代办上牌' }], unknown: 'kept',
  } as unknown as ServedContract;
  const read = readContract(served);
  expect(read.texts).toMatchObject({ purchasePattern: '增购', profession: '', payment: '', loanTerm: '60期' });
  expect(sentContract(read.contract)).toMatchObject({
    purchasePattern: 2, profession: '', payment: 3, loanTerm: '', downPayment: '', total: 0, otherService: [{ detail: '代办上牌' }], unknown: 'kept',
  });
  expect(read.contract.loanTerm).toBe(6);
  expect(sentContract({ ...contract, paytype: '20121002' })).toMatchObject({ paytimes: '', total: '', otherService: [] });
});

it('a new contract knows the birthday from the order or, without one, from the certificate', () => {
  const order = { identity: '910101199205162028', payMode: 20121002 };
  expect(contractOf(order)).toMatchObject({ birth: '1992-05-16', numberVehicle: '1', paytype: 20121002 });
  expect(contractOf({ ...order, cusBirthday: '1990-01-01' }).birth).toBe('1990-01-01');
});
