import { RoleType } from '#services/codes';
import { refuse, type Ask } from './api.ts';
import type { Whose } from './figures.ts';
import type { Customer, Person, Role } from './records.ts';
import type { World } from './world.ts';

/**
 * Which records a request includes: those of the whole store for a manager's `roleType`, else those of the person with the given `unionId`,
 * else the user's own. Only the store's sales managers may see the records of others.
 */
export function scopeOf({ person, store, roles, query }: Ask): Whose {
  const all = query.roleType === RoleType.manager;
  const owner = Number(query.unionId || person.unionId);
  if ((all || owner !== person.unionId) && !roles.includes('sales_manager')) {
    return refuse(403, '只有销售经理可以查看他人的数据');
  }
  return row => row.store === store.code && (all || row.consultant === owner);
}

/** The same for visits. The front desk sees all visits of the store. */
export function visitScopeOf(ask: Ask): Whose {
  return ask.roles.includes('passenger_entertain') && !ask.query.unionId ? row => row.store === ask.store.code : scopeOf(ask);
}

/**
 * The same for leads. Their lists also include other stores: the user's own leads from all stores in which they work, those of others from
 * the stores that they manage. A manager's `roleType` selects the leads of the store's consultants.
 */
export function leadScopeOf(world: World, ask: Ask): Whose {
  scopeOf(ask);
  const { person, store, query } = ask;
  const all = query.roleType === RoleType.manager;
  const owner = Number(query.unionId || person.unionId);
  const team = world.people.filter(({ unionId, roles }) => (all ? roles[store.code]?.includes('sales_vehicle') : unionId === owner));
  return row => team.some(({ unionId }) => unionId === row.consultant)
    && (all || owner !== person.unionId ? !!person.roles[row.store]?.includes('sales_manager') : !!person.roles[row.store]);
}

/** Finds a customer. Refuses users who don't work in that store. */
export function customerOf(world: World, { person }: Ask, id: string | undefined): Customer {
  const found = world.customers.find(customer => customer.id === id) ?? refuse(404, '没有找到该客户');
  return person.roles[found.store] ? found : refuse(403, '该客户不属于您的门店');
}

/** The same for changes: only the customer's consultant and the store's sales managers may make them. */
export function ownCustomerOf(world: World, ask: Ask, id: string | undefined): Customer {
  const found = customerOf(world, ask, id);
  return found.consultant === ask.person.unionId || ask.person.roles[found.store].includes('sales_manager')
    ? found : refuse(403, '该客户由其他顾问跟进');
}

/** The same for changes that aren't possible if the customer is locked. */
export function openCustomerOf(world: World, ask: Ask, id: string | undefined): Customer {
  const found = ownCustomerOf(world, ask, id);
  return found.locked ? refuse(409, '该客户已锁定，不能修改') : found;
}

/** Finds an employee who has one of the roles. */
export function employeeOf(world: World, unionId: string | undefined, roles: Role[]): Person {
  const found = world.people.find(person => String(person.unionId) === unionId);
  const fits = found && Object.values(found.roles).flat().some(role => roles.includes(role));
  return fits ? found : refuse(400, '请选择有效的接收人');
}

/** The store of a record after it was given to somebody: it stays if they work there, else it is their first store. */
export const storeFor = ({ roles }: Person, store: string) => (roles[store] ? store : Object.keys(roles)[0]);
