import { RoleType } from '#services/codes';
import { monthRoleType, whoseClues, whoseCustomers, whoseVisits } from './whose';

// too long for a number
const OWN = '1234567890123456789';

beforeEach(() => localStorage.clear());

it.each([
  ['a consultant', ['sales_vehicle'], null, [OWN, OWN, OWN, RoleType.consultant]],
  ['a manager in the personal view', ['sales_manager', 'sales_vehicle'], 'sales_vehicle', [OWN, OWN, OWN, RoleType.manager]],
  ['a manager in the manager view', ['sales_manager', 'sales_vehicle'], 'sales_manager', ['7003,7005', '7003,7005', '7003,7005', RoleType.manager]],
  ['a consultant who was a manager elsewhere', ['sales_vehicle'], 'sales_manager', [OWN, '7003,7005', '7003,7005', RoleType.consultant]],
  ['a manager at the front desk', ['sales_manager', 'passenger_entertain'], 'passenger_entertain', [OWN, OWN, '7003,7005', RoleType.manager]],
  ['a manager with more roles', ['sales_manager'], 'passenger_entertain,sales_vehicle', [OWN, OWN, OWN, RoleType.manager]],
  ['a receptionist', ['passenger_entertain'], null, [OWN, OWN, OWN, RoleType.consultant]],
])('%s gets their records', (_who, roles, role, expected) => {
  localStorage.setItem('unionId', OWN);
  localStorage.setItem('menu', JSON.stringify({ roles }));
  if (role) {
    localStorage.setItem('role', role);
  }
  const chosen = [7003, 7005];
  expect([whoseCustomers(chosen), whoseClues(chosen), whoseVisits(chosen), monthRoleType()]).toEqual(expected);
});
