import { emptyWaybill, missingInWaybill, withVin } from './waybill';

const vin = 'DEM00000000000001';

it.each([
  [{}, 'vin码不能为空'],
  [{ vin: vin.slice(1) }, 'vin码必须是17位数组加字母组合'],
  [{ vin }, '没有此vin码数据，请检查vin码正确性'],
  [{ vin, vehiclePlatformCode: 'QL1' }, '请选择签收状态'],
  [{ vin, vehiclePlatformCode: 'QL1', signCode: '30071001' }, '请选择仓库'],
  [{ vin, vehiclePlatformCode: 'QL1', signCode: '30071001', warehouseName: '主仓库' }, undefined],
])('a receipt with %j lacks %s', (filled, missing) => {
  expect(missingInWaybill({ ...emptyWaybill, ...filled })).toBe(missing);
});

it('another VIN takes what was looked up with it, not what was chosen', () => {
  const waybill = { ...emptyWaybill, vin, deliveryOrderNo: 'FY1', vehiclePlatformCode: 'QL1', colorName: '白', promotionNaming: '岚风', signCode: '1' };
  expect(withVin(waybill, vin)).toBe(waybill);
  expect(withVin(waybill, 'B')).toEqual({ ...emptyWaybill, vin: 'B', signCode: '1' });
});
