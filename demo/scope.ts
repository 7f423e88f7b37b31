import { refuse, type Ask } from './api.ts';
import type { Whose } from './figures.ts';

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
