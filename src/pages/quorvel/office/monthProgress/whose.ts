import type { Code } from '#services/codeDictionaries';
import { RoleType } from '#services/codes';
import { hasRole, storedRole, storedUnionId } from '#services/session/sessionStore';

/** The chosen consultants, nobody for the whole store; who may not choose gets their own records. */
const consultants = (mayChoose: boolean, chosen: Code[] = []): string => (mayChoose ? chosen.join() : storedUnionId());

/** Of customers, also lost ones. The view may be left over from a store in which the user was a manager. */
export const whoseCustomers = (chosen?: Code[]) =>
  consultants(storedRole() === 'sales_manager' && (hasRole('sales_manager') || !hasRole('sales_vehicle')), chosen);

export const whoseClues = (chosen?: Code[]) => consultants(storedRole() === 'sales_manager', chosen);

/** The front desk sees all visits, unless the user has other roles beside it. */
export const whoseVisits = (chosen?: Code[]) =>
  consultants(storedRole() === 'sales_manager' || storedRole() === 'passenger_entertain', chosen);

/** Of orders and deals a manager gets the whole store's in either view. */
export const monthRoleType = () => (hasRole('sales_manager') ? RoleType.manager : RoleType.consultant);
