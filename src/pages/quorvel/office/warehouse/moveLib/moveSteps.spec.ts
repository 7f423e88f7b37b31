import type { MoveOrder, MoveVehicle } from '#api/moves';
import { missingInMove, moveBody, newMove, receiverSteps, senderSteps } from './moveSteps';

const car = { vin: 'A', warehouseName: '主仓库' } as MoveVehicle;

it.each([
  [{}, '请选择移入方'],
  [{ moveInCode: 'S02', linkManTel: '1' }, '手机号格式错误'],
  [{ moveInCode: 'S02', applyCount: 1 }, '请选择要移库的车辆'],
  [{ moveInCode: 'S02', vehicles: [car] }, '请选择移入仓库'],
  [{ moveInCode: 'S02', vehicles: [car], inWarehouseName: '展厅仓库' }, undefined],
])('a move with %j lacks %s', (filled, missing) => {
  expect(missingInMove({ ...newMove('S01'), ...filled })).toBe(missing);
});

it.each<[order: Partial<MoveOrder>, vehicles: unknown[]]>([
  [{ vehicles: [car], inWarehouseName: '展厅仓库' }, [{ ...car, outWarehouseName: '主仓库', inWarehouseName: '展厅仓库' }]],
  [
    { vehicles: [{ ...car, warehouseName: '', outWarehouseName: '主仓库', inWarehouseName: '二号仓库' }], inWarehouseName: '' },
    [{ ...car, warehouseName: '', outWarehouseName: '主仓库', inWarehouseName: '二号仓库' }],
  ],
  [{ vehicles: undefined }, []],
])('the body for %j never blanks a vehicle\'s warehouses', (order, vehicles) => {
  expect(moveBody({ ...newMove('S01'), ...order }).vehicles).toEqual(vehicles);
});

it.each<[state: Partial<MoveOrder>, sender: string, receiver: string]>([
  [{ moveOrderStatus: 30041001 }, 'audit cancel', ''],
  [{ moveOrderStatus: '30041002', auditBy: 'S01' }, 'cancel', 'audit'],
  [{ moveOrderStatus: 30041003, auditBy: 'S01' }, 'cancel', ''],
  [{ moveOrderStatus: '30041004', auditBy: 'S01' }, 'cancel', 'receive'],
  [{ moveOrderStatus: 30041005, auditBy: 'S01' }, '', ''],
])('a move %j lets its sender %s, its receiver %s and nobody else', (state, sender, receiver) => {
  const order = { ...newMove('S01'), moveInCode: 'S02', auditCode: 'S01', auditInCode: 'S02', ...state };
  const open = (steps: object) => Object.entries(steps).filter(([, can]) => can).map(([step]) => step).join(' ');
  expect([open(senderSteps(order, 'S01')), open(receiverSteps(order, 'S02'))]).toEqual([sender, receiver]);
  expect([open(senderSteps(order, 'S03')), open(receiverSteps(order, 'S03'))]).toEqual(['', '']);
});
