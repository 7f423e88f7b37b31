/*
 * Computes the counts and figures of the start pages from world on each request, keeping none of
 * them. Most handlers first turn the request into a test for rows, through scopeOf, leadScopeOf or
 * visitScopeOf, then count what passes. The one lasting change is to person.seen, the times from
 * which later rows count as unread.
 */
import { ClueStatus, MenuCode, RoleType } from '#services/codes';
import { refuse, type Api, type Ask } from '../api.ts';
import { now } from '../clock.ts';
import { coreKpis, isToWash, monthProgress, teamRecords, toDo } from '../figures.ts';
import { leadScopeOf, scopeOf, visitScopeOf } from '../scope.ts';
import { openStage } from '../steps.ts';
import type { World } from '../world.ts';

/** Requests of the tab frame, the home page and the office page. */
export function workbench(api: Api, world: World) {
  // Empty parts are dropped: 'a,,b' gives a and b, and a missing list gives none.
  const codesOf = ({ query }: Ask) => (query.codeList ?? '').split(',').filter(code => code);

  api.get('/api/v1/progressOfCurrentMonth', ask => monthProgress(world, codesOf(ask), scopeOf(ask), visitScopeOf(ask)));

  api.get('/api/v1/iconRedDot', ask => {
    const whose = scopeOf(ask);
    const whoseLeads = leadScopeOf(world, ask);
    // A menu that was never opened has an empty time, which sorts before every creation time, so
    // all its leads count as new.
    const seen = ask.person.seen[ask.store.code + MenuCode.onlineOrders] ?? '';
    const counts: Record<string, number> = {
      ...toDo(world, whose, visitScopeOf(ask), row => row.store === ask.store.code),
      clueCollation: world.leads.filter(({ status, store }) => status === ClueStatus.unclaimed && ask.person.roles[store]).length,
      clueTransformation: world.leads.filter(lead => whoseLeads(lead) && isToWash(lead)).length,
      onlineOrder: world.leads.filter(lead => whose(lead) && lead.online && lead.createdAt > seen).length,
    };
    // Answers with the requested codes alone, giving 0 for those without a count.
    return Object.fromEntries(codesOf(ask).map(code => [code, counts[code] ?? 0]));
  });

  api.get('/api/v1/resetUnRead/:menu', ({ person, store, path }) => {
    // The key joins store and menu exactly as iconRedDot reads it, so opening a menu in one store
    // leaves its count in another.
    person.seen[store.code + path.menu] = now();
  });

  api.get('/api/v1/customer-cares/task/taskCount', ask => {
    // Query values are text, hence the comparison with 'true'. The role goes into a copy of the
    // request, leaving ask unchanged.
    const whose = scopeOf({ ...ask, query: { roleType: ask.query.isManager === 'true' ? RoleType.manager : '' } });
    return { count: world.careTasks.filter(task => whose(task) && openStage(task)).length };
  });

  api.get('/api/v1/repairOrderToDo', ({ store }) =>
    world.inspections.filter(inspection => inspection.store === store.code && !inspection.done).length);

  // The state is compared without conversion, so it must be sent as a number.
  api.post('/api/v1/workOrder/workerOderTabulationCount', ({ store, body }) =>
    world.workOrders.filter(order => order.store === store.code && order.state === body.response_state).length);

  api.get('/api/v1/kpi/core', ask => {
    const pairs = Object.entries(coreKpis(world, scopeOf(ask)));
    // Splits each pair into two keys: code X with [3, 8] becomes XM: 3 and XD: 8.
    return Object.fromEntries(pairs.flatMap(([code, [part, whole]]) => [[`${code}M`, part], [`${code}D`, whole]]));
  });

  api.get('/api/v1/manageView/getConsultantList', ask => {
    const { store, query } = ask;
    // Only the table's own keys count, so an inherited name such as toString is refused too.
    const records = Object.hasOwn(teamRecords, query.menuType) ? teamRecords[query.menuType](world) : refuse(400, '没有这个菜单类型');
    // Asks for the manager's scope whatever role the query names, since the records are shared out
    // by consultant below.
    const everybody = { ...ask, query: { roleType: RoleType.manager } };
    const visible = records.filter(query.menuType === 'CLUE_WASH' ? leadScopeOf(world, everybody) : scopeOf(everybody));
    const team = world.people.filter(({ roles }) => roles[store.code]?.includes('sales_vehicle'));
    const list = team.map(({ unionId, name }) => ({
      consultantId: unionId, consultantName: name, amount: visible.filter(({ consultant }) => consultant === unionId).length,
    }));
    // Adds up the listed consultants. Of ten visible records, three belonging to people outside
    // the team leave a total of 7, and a consultant without records is listed with 0.
    return { list, total: list.reduce((sum, { amount }) => sum + amount, 0) };
  });

  // The last seen time is looked up by type alone, without the store, and a missing one makes all
  // rows of the type unread.
  const unread = (rows: { type: string; createdAt: string }[], { person, path }: Ask) => ({
    count: rows.filter(({ type, createdAt }) => type === path.type && createdAt > (person.seen[type] ?? '')).length,
  });
  api.get('/api/v1/message/searchData/unRead/:type', ask => unread(world.messages.filter(({ to }) => to === ask.person.unionId), ask));
  api.get('/api/v1/feedback/unRead/:type', ask => unread(world.feedback.filter(({ store }) => store === ask.store.code), ask));
}
