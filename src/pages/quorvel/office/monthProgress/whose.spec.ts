import { monthRoleType, whoseClues, whoseCustomers, whoseVisits } from './whose';

beforeEach(() => localStorage.clear());

it.each([
  ['a consultant', ['sales_vehicle'], null, [7001, 7001, 7001, 10061002]],
  ['a manager in the personal view', ['sales_manager', 'sales_vehicle'], 'sales_vehicle', [7001, 7001, 7001, 10061001]],
  ['a manager in the manager view', ['sales_manager', 'sales_vehicle'], 'sales_manager', ['7003,7005', '7003,7005', '7003,7005', 10061001]],
  ['a consultant who was a manager elsewhere', ['sales_vehicle'], 'sales_manager', [7001, '7003,7005', '7003,7005', 10061002]],
  ['a manager at the front desk', ['sales_manager', 'passenger_entertain'], 'passenger_entertain', [7001, 7001, '7003,7005', 10061001]],
  ['a manager with more roles', ['sales_manager'], 'passenger_entertain,sales_vehicle', [7001, 7001, 7001, 10061001]],
  ['a receptionist', ['passenger_entertain'], null, [7001, 7001, 7001, 10061002]],
])('%s gets their records', (_who, roles, role, expected) => {
  localStorage.setItem('unionId', '7001');
  localStorage.setItem('menu', JSON.stringify({ roles }));
  if (role) {
    localStorage.setItem('role', role);
  }
  const chosen = [7003, 7005];
  expect([whoseCustomers(chosen), whoseClues(chosen), whoseVisits(chosen), monthRoleType()]).toEqual(expected);
});
