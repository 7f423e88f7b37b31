import { filterLabels, requestBody } from './result';

it.each([
  [{}, 'S01', undefined],
  [{ dealerCode: 'S02', manageSystemCode: 'M01' }, 'S02', 'M01'],
  [{ manageSystemCode: 'M01' }, undefined, 'M01'],
])('asks with the filter %j for store %s and system %s', (filter, dealerCode, manageSystemCode) => {
  expect(requestBody(filter, 'S01', 'currentMonth')).toMatchObject({ dealerCode, manageSystemCode, timeType: 'currentMonth' });
});

it('labels each kind of choice', () => {
  const filter = { storeTab: '管辖门店', storeName: '青禾店', brandName: '青岚', seriesName: '岚风', platform: '无上级' };
  expect(filterLabels(filter).map(({ text }) => text)).toEqual(['管辖门店/青禾店', '青岚/岚风']);
});
