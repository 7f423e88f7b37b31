import { channelChoices, leavesOf, pickedOf, seriesChoices, storeChoices, tapped } from './picks';

const stores = storeChoices({ 青禾市: [{ dealerCode: 'S01', delaerName: '青禾店' }], 北屿市: [{ dealerCode: 'S03', delaerName: '北屿店' }, { dealerCode: 'S04', delaerName: '松汀店' }] });

it.each([
  ['all stores of a city', stores, ['北屿市'], 'S03,S04'],
  ['one store', stores, ['北屿市', 'S04'], 'S04'],
  ['the city whose picked store is no longer offered', stores, ['北屿市', 'S09'], 'S03,S04'],
  ['nothing of a city that is no longer offered', stores, ['云汀市', 'S02'], ''],
  ['nothing without a pick', stores, [], ''],
  ['a platform with all its channels', channelChoices, ['自有平台'], 'VAO裂变拉新,客户搜索,客户扫码,新能源体验小程序,优惠券-小程序'],
  ['a platform that bears its channel\'s name', channelChoices, ['厂家分配'], '基盘老用户挖掘,厂家分配,线索分享,汽车之家-战败激活'],
  ['a main channel', channelChoices, ['厂家分配', '汽车之家'], '汽车之家-战败激活'],
])('applies %s', (_what, choices, path, expected) => {
  expect(leavesOf(choices, path).join()).toBe(expected);
});

it('moves a pick, takes it back, and drops those that hang on it', () => {
  expect(tapped(['北屿市', 'S03'], 0, '青禾市')).toEqual(['青禾市']);
  expect(tapped(['北屿市', 'S03'], 1, 'S04')).toEqual(['北屿市', 'S04']);
  expect(tapped(['北屿市', 'S03'], 0, '北屿市')).toEqual([]);
});

it('keeps brands that lack their lists', () => {
  const brands = seriesChoices([{ vehicleLogo: '青岚', vlList: null as never }, { vehicleLogo: '恒川', vlList: [{ vpName: 'A', mName: [{ mName: '川越' }] }] }]);
  expect(leavesOf(brands, ['恒川'])).toEqual(['川越']);
  expect(pickedOf(brands, ['青岚']).map(({ text }) => text)).toEqual(['青岚']);
  expect(leavesOf(brands, ['青岚'])).toEqual([]);
});
