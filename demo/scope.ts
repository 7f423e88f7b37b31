import { refuse, type Ask } from './api.ts';
import type { Whose } from './figures.ts';
import type { Customer, Person, Role } from './records.ts';
import type { World } from './world.ts';

/** The `roleType` of the manager's view. */
export const wholeStore = '10061001';

/**
 * Whose records a request is about: those of the whole store for a manager's `roleType`, else those of the person whom
 * `unionId` names, else the user's own. Others' records are for the store's sales managers only.
 */
export function scopeOf({ person, store, roles, query }: Ask): Whose {
  const all = query.roleType === wholeStore;
  const owner = Number(query.unionId || person.unionId);
  if ((all || owner !== person.unionId) && !roles.includes('sales_manager')) {
    return refuse(403, '只有销售经理可以查看他人的数据');
  }
  return row => row.store === store.code && (all || row.consultant === owner);
}

/** The same for visits: the front desk sees all those of the store. */
export function visitScopeOf(ask: Ask): Whose {
  return ask.roles.includes('passenger_entertain') && !ask.query.unionId ? row => row.store === ask.store.code : scopeOf(ask);
}

/**
 * The same for leads, whose lists go beyond the selected store: to all in which the user works or, where they are others', to
 * those that the user manages. Without a consultant they are those of the selected store's team.
 */
export function leadScopeOf(world: World, ask: Ask): Whose {
  scopeOf(ask);
  const { person, store, query } = ask;
  const all = query.roleType === wholeStore;
  const owner = Number(query.unionId || person.unionId);
  const team = world.people.filter(({ unionId, roles }) => (all ? roles[store.code]?.includes('sales_vehicle') : unionId === owner));
  return row => team.some(({ unionId }) => unionId === row.consultant)
    && (all || owner !== person.unionId ? !!person.roles[row.store]?.includes('sales_manager') : !!person.roles[row.store]);
}

/** A customer of a store in which the user works. */
export function customerOf(world: World, { person }: Ask, id: string | undefined): Customer {
  const found = world.customers.find(customer => customer.id === id) ?? refuse(404, '没有找到该客户');
  return person.roles[found.store] ? found : refuse(403, '该客户不属于您的门店');
}

/** A customer whom the user may change: the consultant's own, or, for a sales manager, any of the store. */
export function ownCustomerOf(world: World, ask: Ask, id: string | undefined): Customer {
  const found = customerOf(world, ask, id);
  return found.consultant === ask.person.unionId || ask.person.roles[found.store].includes('sales_manager')
    ? found : refuse(403, '该客户由其他顾问跟进');
}

/** The same for what is closed to all once the customer is locked. */
export function openCustomerOf(world: World, ask: Ask, id: string | undefined): Customer {
  const found = ownCustomerOf(world, ask, id);
  return found.locked ? refuse(409, '该客户已锁定，不能修改') : found;
}

/** The employee with that id, if the work is for one of these roles. */
export function employeeOf(world: World, unionId: string | undefined, roles: Role[]): Person {
  const found = world.people.find(person => String(person.unionId) === unionId);
  const fits = found && Object.values(found.roles).flat().some(role => roles.includes(role));
  return fits ? found : refuse(400, '请选择有效的接收人');
}

/** The store in which somebody takes over what comes from another one: the same if they work there. */
export const storeFor = ({ roles }: Person, store: string) => (roles[store] ? store : Object.keys(roles)[0]);
