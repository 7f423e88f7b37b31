/*
 * Serves the lists behind the month's figures: leads, orders, passed sales, customers, lost
 * customers and visits. A route first settles whose records may be seen, then filters them by time
 * and by the query, and at last shapes and pages the rows. Without a requested range, time mostly
 * means the current month. Apart from activatePotential, which brings a lost customer back, the
 * routes only read the world. Leads and customers are fetched by offset, the other lists by page
 * number.
 */
import { randomUUID } from 'node:crypto';
import { labelOf, potentialStatusOptions } from '#services/codeDictionaries';
import { PotentialStatus } from '#services/codes';
import { isIn, refuse, type Api, type Ask } from '../api.ts';
import { day, thisMonth } from '../clock.ts';
import type { Whose } from '../figures.ts';
import { findOrders, orderRow } from '../orders.ts';
import { pageOf, rowsFrom } from '../paging.ts';
import type { Customer, Reception } from '../records.ts';
import { isFound, saleRow } from '../sales.ts';
import { ownCustomerOf, scopeOf } from '../scope.ts';
import { levelBefore, openInvitation } from '../steps.ts';
import { modelOf, nameOf, type World } from '../world.ts';
import { findCustomers, historyOf, midnight, served, yesNo } from './customers.ts';
import { leadRow, washStateOf } from './leads.ts';
import { visitRecords } from './receptions.ts';

/** The range of days for the last follow-up, relative to today. */
const spans: Record<string, [from: number, to: number]> = { 今天: [0, 0], 昨天: [-1, -1], 近3日: [-2, 0], 近7日: [-6, 0] };

/** Whether a time is in the requested range or, without one, in this month. */
const isWithin = (time = '', from = '', to = '') =>
  from || to ? time >= from && (!to || time.slice(0, to.length) <= to) : time.startsWith(thisMonth());

/** Selects the records of the given consultants, or of the whole store. Only its managers may see those of others. */
function namedScope({ person, store, roles }: Ask, named = ''): Whose {
  // Users who aren't managers have to name themselves: an empty name differs from their unionId
  // and is refused as well.
  if (named !== String(person.unionId) && !roles.includes('sales_manager')) {
    return refuse(403, '只有销售经理可以查看他人的数据');
  }
  // The store is checked even for the user's own records, so those from another store stay out.
  return row => row.store === store.code && isIn(named, row.consultant);
}

/** The same for visits. For users at the front desk their own visits are those of the whole store. */
function visitScope(ask: Ask): Whose {
  const { person, store, roles, query: { consultantIds = '' } } = ask;
  // False for managers, so a manager who also works at the front desk and names themselves gets
  // only their own visits, through namedScope.
  const isOwn = consultantIds === String(person.unionId) && !roles.includes('sales_manager');
  // Front desk users get the whole store if they name themselves or nobody. If they name a
  // colleague, namedScope decides, and that takes a manager.
  return roles.includes('passenger_entertain') && (isOwn || !consultantIds) ? row => row.store === store.code : namedScope(ask, consultantIds);
}

/** Ten rows from an offset on, the newest first. */
function newestFrom<T>(found: T[], timeOf: (row: T) => string | undefined, offset: string | undefined, rowOf: (row: T) => object) {
  // toSorted leaves the given array as it is. Rows without a time count as '' and come last.
  return rowsFrom(found.toSorted((a, b) => (timeOf(b) ?? '').localeCompare(timeOf(a) ?? '')), rowOf, offset);
}

/** The lists of this month that the home page leads to. */
export function month(api: Api, world: World) {
  customers(api, world);
  visits(api, world);
  deals(api, world);

  api.get('/api/v1/getManageQueryClueInfo', ask => {
    const { contentQry = '', beginTime, endTime, platForm, consultant, brandId, seriesId, modelId, clueStatusStr, offset } = ask.query;
    const whose = namedScope(ask, consultant);
    // The conditions all have to hold. Name and phone are joined with a space, so one search text
    // can match either.
    const found = world.leads.filter(lead => {
      const model = modelOf(world, lead);
      return whose(lead) && isWithin(lead.createdAt, beginTime, endTime) && `${lead.name} ${lead.phone}`.includes(contentQry)
        && isIn(platForm, lead.platform) && isIn(brandId, model?.brandId) && isIn(seriesId, model?.seriesId) && isIn(modelId, model?.id)
        && isIn(clueStatusStr, lead.status);
    });
    return newestFrom(found, lead => lead.createdAt, offset, lead => ({
      ...leadRow(world, lead), clueStatusStr: washStateOf(lead), issuedDateStr: lead.createdAt,
    }));
  });

  api.get('/api/v1/getMothOrders', ask => {
    const { startCreateTime, endCreateTime, page, pageSize } = ask.query;
    // An end given as a day includes that whole day, because isWithin cuts the order's time to the
    // length of the limit, here 10 characters, before comparing.
    const found = findOrders(world, scopeOf(ask), ask.query).filter(order => isWithin(order.createdAt, startCreateTime, endCreateTime));
    return pageOf(found.map(order => orderRow(world, order)), page, pageSize);
  });
}

/** Sales that have passed the audit. There are separate tabs for returned cars. */
function deals(api: Api, world: World) {
  api.get('/api/v1/actualSales/getDealActual', ask => {
    const { type, startCheckTime, endCheckTime, consultant, customerSource, brandId, model, keyword = '', page, pageSize } = ask.query;
    const whose = scopeOf(ask);
    // Sales that were never returned count as '0', so type '0' selects them and other values
    // select the tabs of returned cars. The type is compared directly and has to be sent. Car and
    // buyer may be missing; the filters then compare with undefined.
    const found = world.sales.filter(sale => {
      const car = world.cars.find(({ vin }) => vin === sale.vin);
      const buyer = world.customers.find(({ id }) => id === sale.customer);
      return whose(sale) && sale.audit === 'passed' && (sale.returned ?? '0') === type && isWithin(sale.auditedAt, startCheckTime, endCheckTime)
        && isIn(consultant, sale.consultant) && isIn(customerSource, buyer?.source) && isIn(model, car?.model)
        && isIn(brandId, car && modelOf(world, car)?.brandId) && isFound(world, sale, keyword);
    });
    // Sorted by audit time, the newest first. The status is worked out from the sale number
    // without its first two characters: if 1007 remains, 1007 % 4 gives 3. It therefore stays the
    // same between requests without being stored.
    const rows = found.sort((a, b) => b.auditedAt!.localeCompare(a.auditedAt!))
      .map(sale => ({ ...saleRow(world, sale), status: Number(sale.actualNo.slice(2)) % 4 }));
    return pageOf(rows, page, pageSize);
  });
}

function customers(api: Api, world: World) {
  api.get('/api/v1/getManageQueryCustInfo', ask => {
    const { query } = ask;
    // findCustomers applies the scope and its own filters first; the conditions here narrow its
    // result.
    const found = findCustomers(world, namedScope(ask, query.consultant), query).filter(customer => {
      const { createdAt, starred, state, firstVisitAt, source, followedOn = '' } = customer;
      // The number of follow-ups is capped at 6, so a customer with 9 is found under 6, which
      // means six or more. Arrival is 2 after a first visit and 1 before it.
      return isWithin(createdAt, query.beginTime, query.endTime)
        && isIn(query.keyCustomers, yesNo(starred)) && isIn(query.potentialCustomerStatus, state)
        && isIn(query.followUpTimes, Math.min(historyOf(world, customer).length, 6)) && isIn(query.arrival, firstVisitAt ? 2 : 1)
        && isIn(query.customerSource, source)
        && (!query.recentFollowUp || query.recentFollowUp.split(',').some(name => {
          // The names are separated by commas, and one matching span is enough. The span [-2, 0]
          // covers three days: today and the two before. Object.hasOwn keeps inherited names such
          // as "toString" from passing as spans. A customer without a follow-up has '', which
          // sorts before each day and so matches no span.
          const [from, to] = Object.hasOwn(spans, name) ? spans[name] : refuse(400, '最近跟进无效');
          return followedOn >= day(from) && followedOn <= day(to);
        }));
    });
    return newestFrom(found, customer => customer.createdAt, query.offset, rowOf);
  });

  function rowOf(customer: Customer) {
    const { id, followOn, createdAt } = customer;
    // The first ten characters of the time are its day, which can be compared with day().
    const visitOn = openInvitation(world, customer)?.at.slice(0, 10);
    // Only an invitation for today or tomorrow gives a visit tag. The overdue number is 0 until
    // the planned day has passed; after that it comes from the id and lies between 1 and 3, so id
    // 7 gives 1 + 7 % 3 = 2.
    return served(customer, {
      POTENTIAL_CUSTOMERS_ID: id, CUSTOMER_NAME: customer.name || null, MOBILE_PHONE: customer.phone, STAR_LEVEL: yesNo(customer.starred),
      ORIGINAL_LEVEL: customer.level, CONFIG_NAME: modelOf(world, customer)?.name,
      DAO_DIAN_TAG: visitOn === day() ? '今日到店' : visitOn === day(1) ? '明日到店' : '',
      YU_QI_NUMS: followOn && followOn < day() ? 1 + (Number(id) % 3) : 0, ZB_STR: labelOf(potentialStatusOptions, customer.state),
      CONSULTANT_NAME: nameOf(world, customer.consultant), PLAN_ACTION_DATE: followOn && midnight(followOn), CREATED_AT: createdAt,
      ORDER_TYPE: customer.orderType,
    });
  }

  /** Without a filter these are the customers lost this month. With one, its dates are those on which they became customers. */
  api.get('/api/v1/getManageFailListInfo', ask => {
    // The level is kept out of what findCustomers receives, because it is compared below with
    // levelBefore, the level that the row shows too.
    const { level, offset, ...query } = ask.query;
    const isDated = !!(query.beginTime || query.endTime);
    const found = findCustomers(world, namedScope(ask, query.consultant), query).filter(customer =>
      !!customer.defeatedAt && (isDated || isWithin(customer.defeatedAt)) && isIn(level, levelBefore(customer)));
    return newestFrom(found, customer => customer.defeatedAt, offset, customer => served(customer, {
      POTENTIAL_CUSTOMERS_ID: customer.id, CUSTOMER_NAME: customer.name || null, MOBILE_PHONE: customer.phone, ORIGINAL_LEVEL: levelBefore(customer),
      CONFIG_NAME: modelOf(world, customer)?.name, CONSULTANT_NAME: nameOf(world, customer.consultant), FACT_ACTION_DATE_STR: customer.defeatedAt,
    }));
  });

  api.post('/api/v1/potential/:id/activatePotential', ask => {
    const customer = ownCustomerOf(world, ask, ask.path.id);
    // Only the state tells that a customer is lost. A defeatedAt without that state means that the
    // request still waits for its audit, which gets its own message.
    if (customer.state !== PotentialStatus.defeated) {
      return refuse(409, customer.defeatedAt ? '该客户的战败尚未审核' : '该客户未战败，无需激活');
    }
    // The new values are all computed before Object.assign writes them, so levelBefore still sees
    // the customer as it was, before formerLevel is cleared. Clearing defeatedAt takes the
    // customer off the lost list, and the next follow-up is due tomorrow.
    Object.assign(customer, {
      state: PotentialStatus.inFollowUp, level: levelBefore(customer), defeatedAt: undefined, formerLevel: undefined, action: randomUUID(),
      followOn: day(1),
    });
  });
}

function visits(api: Api, world: World) {
  const { recordOf } = visitRecords(world);

  // Shared by the list and the count below, so that both apply the same scope and filters.
  function found(ask: Ask): Reception[] {
    const { keyword = '', arrivalTimeStart, arrivalTimeEnd, purpose, isInvited, passengerArrivalTimes } = ask.query;
    const whose = visitScope(ask);
    // For the filter a first visit is 1 and a later one 2.
    return world.receptions.filter(visit =>
      whose(visit) && isWithin(visit.arrivedAt, arrivalTimeStart, arrivalTimeEnd) && `${visit.name} ${visit.phone}`.includes(keyword)
      && isIn(purpose, visit.purpose) && isIn(isInvited, !!visit.invitation) && isIn(passengerArrivalTimes, visit.first ? 1 : 2));
  }

  api.get('/api/v1/receptionOfCurrentMonth', ask => {
    // found returns a fresh array, so sorting in place doesn't touch world.receptions.
    const rows = found(ask).sort((a, b) => b.arrivedAt.localeCompare(a.arrivedAt));
    // Pages have ten visits, and recordOf runs only for those. The answer has no total, which the
    // next route gives.
    return {
      list: pageOf(rows, ask.query.pageNo, 10).list.map(visit => {
        const record = recordOf(visit);
        // An assignment time is shown only while the visit has a consultant.
        return { ...record, faceImageUrl: record.passenger.faceImageUrl, assignTime: visit.consultant ? visit.assignedAt : null };
      }),
    };
  });

  api.get('/api/v1/receptionOfCurrentMonthCount', ask => ({ total: found(ask).length }));
}
