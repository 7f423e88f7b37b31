import type { OrderRecord } from '#api/orders';
import { isCertificateNumber, isComplete, type Sale, saleOf, type Sender, sentSale, vehicleOfSale } from './sale';

const order: OrderRecord = {
  cusName: '王一', gender: 10021001, phone: '13800000001', ctCode: 20051000, identity: '910101199005121234', positivePicture: 'a.jpg',
  province: '东屿省', city: '青禾市', county: '溪桥区', address: '溪桥路1号', modelName: '岚风', payMode: '20121001', remark: ' ',
};
const purchase: Sale = {
  vehicleUse: 15111002, vehicleUseDetail: 1, useNature: 1, buyTypes: 1, insurance: 1, payTypes: '20121001', dateOfIssue: '2026-12-31', vehiclePrice: 0,
  totalCost: 9,
};
const sale = { ...saleOf(order), ...purchase };

it.each<[string, Sale, boolean]>([
  ['all that is marked', {}, true],
  ['a price that was cleared', { vehiclePrice: null }, false],
  ['no insurance', { insurance: 0 }, false],
  ['a loan without its terms', { payTypes: 20121002 }, false],
  ['a loan with its terms', { payTypes: 20121002, firstPayAmount: 0, ratio: 1, loanTerm: 1, loanMethods: 1 }, true],
  ['no birthday', { cusBirthday: '' }, false],
  ['no birthday, which a company has not', { cusBirthday: '', gender: '10021003' }, true],
  ['no birthday, which a licence hides', { cusBirthday: '', ctCode: '20051009' }, true],
  ['no address where the buyer lives', { addressInfo: '' }, true],
])('a sale with %s', (_, change, complete) => {
  expect(isComplete({ ...sale, ...change })).toBe(complete);
});

it.each<[string | number, string | undefined, boolean]>([
  ['20051000', '91010119900512123x', true], [20051000, '910101199013121234', false], ['20051000', '', false], ['20051000', undefined, false],
  ['20051009', '', true], ['20051009', '91A', true], [20051009, '91-A', false], ['20051003', '任何', true],
])('certificate %s takes the number %s: %s', (type, number, good) => {
  expect(isCertificateNumber(type, number)).toBe(good);
});

it('sends the order with its vehicle: no loan that is not wanted, nothing empty, a company where there is a licence', () => {
  const sender: Sender = { actualNo: 'S1', orderNo: 'S1', dealerCode: 'S01', unionId: '7', operatorId: '7', operatorName: '林', latitude: 0, longitude: 0 };
  const earlier = { ...sale, engineNumber: 'old', firstPayAmount: 5, loanTerm: 1, ctCode: '20051009' };
  const vehicle = { vin: 'V2', numberOfSeats: 7, engineCapacity: '2.0T', vehicleConfig: '旗舰版' } as Parameters<typeof vehicleOfSale>[0];
  const sent = sentSale({ ...earlier, ...vehicleOfSale(vehicle) }, sender);
  expect(sent).toMatchObject({ vin: 'V2', seating: 7, displacement: '2.0T', vehicleConfig: '旗舰版', gender: '10021003', latitude: 0, nowCity: '青禾市' });
  expect(Object.keys(sent)).not.toEqual(expect.arrayContaining([expect.stringMatching(/^(engineNumber|firstPayAmount|loanTerm|remark|modelName|payMode)$/)]));
  expect(sentSale({ ...earlier, payTypes: 20121002 }, sender)).toMatchObject({ firstPayAmount: 5, loanTerm: 1 });
});
