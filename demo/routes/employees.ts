/*
 * Answers lists of colleagues and stores, and moves customers from one consultant to another. The
 * employee routes share groupsOf, which makes one group per requested store, and some of them add
 * workload figures through loadOf. The two assignment routes look up the receiver and check the
 * customers first, then change them with handOver. A customer handed to a group-car consultant is
 * marked groupCar, and from then on the ordinary assignment refuses it.
 */
import { sameCode } from '#services/codeDictionaries';
import { TransferType } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { dayOf, now } from '../clock.ts';
import { coreKpis, type Whose } from '../figures.ts';
import type { Customer, Person, Role } from '../records.ts';
import { employeeOf, openCustomerOf, ownCustomerOf, storeFor } from '../scope.ts';
import { regions } from '../seed/regions.ts';
import { handOver, invite } from '../steps.ts';
import type { World } from '../world.ts';

/**
 * Holding one of these roles makes a colleague eligible to receive customers in an ordinary
 * assignment.
 */
export const consultantRoles: Role[] = ['quorvel_clue_invite', 'sales_vehicle', 'sales_manager'];

/** Lists of colleagues, and the requests that give them customers. */
export function employees(api: Api, world: World) {
  function groupsOf({ person: user, query }: Ask, roles: string[], loadOf?: (person: Person, store: string) => object) {
    // The user is left out of the list unless isContainMe is exactly 'true'.
    const isMeant = (person: Person) => query.isContainMe === 'true' || person !== user;
    // A colleague appears once in each requested store where they have a fitting role. The test
    // for the store must stay ahead of the test of its roles, since a person without that store
    // has no role list to search.
    return (query.dealerCodes ?? '').split(',').map(dealerCode => ({
      dealerCode,
      info: world.people
        .filter(person => isMeant(person) && Object.hasOwn(person.roles, dealerCode))
        .filter(person => person.roles[dealerCode].some(role => roles.includes(role)))
        .map(person => ({
          unionId: person.unionId, userName: person.name, postName: person.post, dealerCode, ...loadOf?.(person, dealerCode),
        })),
    }));
  }

  /** The figures that show how much a consultant has to do. */
  function loadOf({ unionId }: Person, store: string) {
    const whose: Whose = row => row.store === store && row.consultant === unionId;
    const own = world.customers.filter(whose);
    const [closed, made] = coreKpis(world, whose).potentialCloseDealRate;
    // With 3 closed out of 8 made, the rate is 37.5, shown as 38%. With none made it stays blank,
    // which avoids dividing by zero.
    return {
      potentailFollowUpTotalCount: own.filter(({ followOn }) => followOn).length,
      potentailCurrentMonthCount: made,
      potentialDealRate: made ? `${Math.round((closed / made) * 100)}%` : '',
    };
  }

  const rolesOf = ({ query }: Ask) => (query.roles ?? '').split(',');

  // The shape of the reply depends on the query: one flat list if the user is included, otherwise
  // groups by store.
  api.get('/api/v1/dealer/employeesNew', ask => {
    const groups = groupsOf(ask, rolesOf(ask), loadOf);
    return ask.query.isContainMe === 'true' ? groups.flatMap(({ info }) => info) : groups;
  });

  api.get('/api/v1/dealer/employees', ask => {
    // The copied query forces the user into the list without changing the request itself.
    const groups = groupsOf({ ...ask, query: { ...ask.query, isContainMe: 'true' } }, rolesOf(ask));
    return groups.flatMap(({ info }) => info).filter(({ userName }) => userName.includes(ask.query.keyword ?? ''));
  });

  api.get('/api/v1/dealer/employeesNew/driveAttach', ask => groupsOf(ask, ['sales_testdrive']));

  api.get('/api/v1/dealer/groupEmployeesNew', ask => groupsOf(ask, rolesOf(ask), loadOf));

  // Stores are matched by the names of regions, so the ids in the query are translated first.
  // Without a county, all stores of the city are returned.
  const storesIn = ({ query }: Ask) => {
    const city = regions.flatMap(({ citylist }) => citylist).find(({ cityRegionId }) => cityRegionId === query.city);
    const county = city?.arealist.find(({ areaRegionId }) => areaRegionId === query.county);
    return world.stores
      .filter(store => store.city === city?.cityRegionName && (!query.county || store.county === county?.areaRegionName))
      .map(({ code, name }) => ({ dealerCode: code, dealerShortname: name }));
  };
  api.get('/api/v1/getStoreInformation', storesIn);
  api.get('/api/v1/getCityStore', storesIn);

  api.post('/api/v1/potentialCustomerAssign', ask => {
    const { potentialCustomersId = '', consultantId, transferInvitation, invitationTime } = textsOf(ask.body);
    const to = employeeOf(world, consultantId, consultantRoles);
    // The set removes repeated ids: '7,7,9' gives two customers. All are checked before the first
    // is handed over, so one refusal leaves the whole batch where it was.
    const given = [...new Set(potentialCustomersId.split(','))].map(id => assignable(ask, id, to));
    const until = sameCode(transferInvitation, TransferType.byInvitation) ? dayOf(invitationTime) ?? refuse(400, '请选择有效的邀约时间') : undefined;
    for (const customer of given) {
      // Read before handOver, so that lent records who had the customer, and in which store,
      // before the move.
      const { consultant: by, store } = customer;
      handOver(world, customer, storeFor(to, customer.store), to.unionId);
      if (until) {
        invite(world, customer, until);
        customer.lent = { by, store, at: now(), until };
      }
    }
  });

  function assignable(ask: Ask, id: string, to: Person): Customer {
    const customer = ownCustomerOf(world, ask, id);
    // The right to assign must be held in the customer's own store.
    if (!ask.person.roles[customer.store].some(role => role === 'sales_manager' || role === 'quorvel_clue_invite')) {
      return refuse(403, '您没有调拨客户的权限');
    }
    if (customer.groupCar || customer.orderType === 'Z50') {
      return refuse(409, `客户${customer.name}不能调拨`);
    }
    return customer.consultant === to.unionId ? refuse(409, `客户${customer.name}已由${to.name}跟进`) : customer;
  }

  api.post('/api/v1/potential/groupCarCustomersAllocation', ask => {
    const { potentialCustomersId, unionId } = textsOf(ask.body);
    const customer = openCustomerOf(world, ask, potentialCustomersId);
    const to = employeeOf(world, unionId, ['GROUPCAR_CUSTOMER_CONSULTANT']);
    // Customers without a next follow-up, such as those reported as lost, can't be allocated.
    if (!customer.followOn) {
      return refuse(409, `客户${customer.name}已不在跟进中`);
    }
    if (customer.consultant === to.unionId) {
      return refuse(409, `客户${customer.name}已由${to.name}跟进`);
    }
    handOver(world, customer, storeFor(to, customer.store), to.unionId);
    customer.groupCar = true;
  });
}
