import type { Code } from '#services/codeDictionaries';
import { RoleType } from '#services/codes';
import { hasRole, storedRole, storedUnionId } from '#services/session/sessionStore';

/** The ids to send: those of the chosen consultants, or none for the whole store. Users who can't choose send their own. */
const consultants = (mayChoose: boolean, chosen: Code[] = []): string => (mayChoose ? chosen.join() : storedUnionId());

/** For customers, also lost ones. Checks the roles, too, since the manager view may be left over from another store. */
export const whoseCustomers = (chosen?: Code[]) =>
  consultants(storedRole() === 'sales_manager' && (hasRole('sales_manager') || !hasRole('sales_vehicle')), chosen);

export const whoseClues = (chosen?: Code[]) => consultants(storedRole() === 'sales_manager', chosen);

/** Users who only work at the front desk see all visits. */
export const whoseVisits = (chosen?: Code[]) =>
  consultants(storedRole() === 'sales_manager' || storedRole() === 'passenger_entertain', chosen);

/** Managers see the orders and deals of the whole store in both views. */
export const monthRoleType = () => (hasRole('sales_manager') ? RoleType.manager : RoleType.consultant);
