import { locksOf, newSheet, pushProblem, readSheet, sentSheet, totalOf, withState } from './sheet';

const entry = (codeId: string) => ({ codeId, codeCnDesc: codeId, typeName: '外观' });

it.each<[string, string | number, boolean, boolean, string]>([
  ['a new sheet', 0, false, false, ''],
  ['a saved one', '2', false, false, ''],
  ['a completed one', 1, false, false, 'accessories pictures rest'],
  ['a signed one', '3', false, false, 'accessories pictures rest'],
  ['one that a manager sees', 2, true, false, 'pictures rest'],
  ['one to look at', 2, false, true, 'rest'],
])('%s is locked in part', (_, isDeliveryFinish, isManager, isLookedAt, locked) => {
  const locks = locksOf({ isDeliveryFinish }, isManager, isLookedAt);
  expect(Object.entries(locks).filter(([, on]) => on).map(([name]) => name).join(' ')).toBe(locked);
});

it.each([
  [0, false, '请先保存电子交车单'], ['2', true, '请先在电子交车单上签名'], ['3', true, '电子交车单已推送'], [1, false, undefined], [undefined, false, undefined],
])('a sheet in state %s, pushed: %s, can be pushed but for: %s', (isDeliveryFinish, isPushed, problem) => {
  expect(pushProblem({ isDeliveryFinish }, isPushed)).toBe(problem);
});

it.each([[19.9, 3, 59.7], [150, 2, 300], [0.125, 3, 0.375], [1234567.89, 7, 8641975.23]])('%s times %s is %s', (price, number, total) => {
  expect(totalOf({ price, number })).toBe(total);
});

it('sends what is ticked and the car that the order has now, and no field without anything in it', () => {
  const lists = { vehicleAppearance: [entry('1'), entry('2')], smartDriving: [entry('3')] };
  const listed = { modelNum: 'M1', displacement: '1.5T', seating: 5 };
  const car = { modelNum: 'M2', displacement: '2.0T', seating: 7, color: '' };
  const sheet = readSheet(newSheet({ orderNo: 'S1', cusName: '', custName: '王一', color: '云母白', ...listed }, car, lists));
  expect(sentSheet({ ...sheet, boutique: [], remark: ' ', counselorLatitude: 0, isSign: '0' })).toEqual({
    orderNo: 'S1', custName: '王一', vehicleCode: 'M2', displacement: '2.0T', seating: 7, color: '云母白', vehicleAppearance: '1,2', smartDriving: '3',
    counselorLatitude: 0,
  });
  expect(sentSheet({ ...sheet, ticked: sheet.ticked.slice(0, 2) })).not.toHaveProperty('smartDriving');
});

it.each([
  [0, { isNew: true }, 0], ['0', {}, 2], [0, { isSign: '1' }, 3], [2, { isSign: 1 }, 3], ['1', { isSign: '1' }, '1'], [undefined, {}, undefined],
])('a sheet that a list has in state %s, and the server as %o, is in state %s', (isDeliveryFinish, served, state) => {
  expect(withState({ isDeliveryFinish }, { ...readSheet({}), ...served }).isDeliveryFinish).toBe(state);
});
