/*
 * Lists the lost-customer requests of a store for its sales manager and records the verdict on
 * them. A request is a follow-up record with the result 战败; it is pending while it has no decision
 * and its customer still stands at defeatToAudit. The list route turns matching records into rows.
 * The audit route checks every requested id before it changes any record, then writes the verdict
 * to both the record and the customer, because the pending test reads both.
 */
import type { LostFollowItem } from '#api/audits';
import { IntentLevel, PotentialStatus } from '#services/codes';
import { refuse, textsOf, type Api } from '../api.ts';
import { day } from '../clock.ts';
import { tell } from '../messages.ts';
import { rowsFrom } from '../paging.ts';
import type { FollowUp } from '../records.ts';
import { aboutCustomer } from '../seed/customers.ts';
import { levelBefore } from '../steps.ts';
import { modelOf, nameOf, type World } from '../world.ts';

/** Customers whom consultants have reported as lost, and the decisions of the store's managers. */
export function defeats(api: Api, world: World) {
  const customerOf = ({ customer }: FollowUp) => world.customers.find(({ id }) => id === customer);
  const isPending = (entry: FollowUp) => !entry.decision && customerOf(entry)?.level === IntentLevel.defeatToAudit;

  function rowOf(entry: FollowUp): LostFollowItem {
    const customer = customerOf(entry)!;
    // Customers whose id ends in 4, such as 14 or 204, get null for the model and the consultant,
    // so rows with gaps occur too.
    const isBare = Number(customer.id) % 10 === 4;
    return {
      ACTION_ID: entry.id, POTENTIAL_CUSTOMERS_ID: customer.id, CUSTOMER_NAME: customer.name, MOBILE_PHONE: customer.phone,
      ORIGINAL_LEVEL: levelBefore(customer), CONFIG_NAME: isBare ? null! : modelOf(world, customer)?.name,
      CONSULTANT_NAME: isBare ? null! : nameOf(world, entry.consultant)!, FACT_ACTION_DATE_STR: entry.at,
      LOSE_STATUS_STR: isPending(entry) ? undefined : entry.decision === 'rejected' ? '已驳回' : '已战败',
    };
  }

  api.get('/api/v1/plLostFollowList', ({ store, roles, query }) => {
    if (!roles.includes('sales_manager')) {
      return refuse(403, '只有销售经理可以审核');
    }
    const { isAudit, offset, limit, contentQry = '' } = query;
    const found = world.followUps.filter(entry => {
      const customer = entry.result === '战败' ? customerOf(entry) : undefined;
      // The store test comes first: it fails for a missing customer, so the name and phone are not
      // read from undefined. Only isAudit '1' selects the audited requests; any other value, or
      // none, selects the pending ones.
      return customer?.store === store.code && isPending(entry) === (isAudit !== '1') && `${customer.name} ${customer.phone}`.includes(contentQry);
    }).sort((a, b) => b.at.localeCompare(a.at));
    return rowsFrom(found, rowOf, offset, limit);
  });

  api.post('/api/v1/plLostFollowAudit', ({ person, body }) => {
    const { operationMark = '', ids = '', reviewResult } = textsOf(body);
    const requests = ids.split(',').map(id => world.followUps.find(entry => entry.id === id && entry.result === '战败') ?? refuse(404, '没有找到该战败申请'));
    // Roles are held per store, so the user must be a manager in the store of each customer, not
    // just in the one currently selected.
    if (!requests.every(entry => person.roles[customerOf(entry)?.store ?? '']?.includes('sales_manager'))) {
      return refuse(403, '只有销售经理可以审核');
    }
    if (!['0', '2'].includes(operationMark)) {
      return refuse(400, '审核结果无效');
    }
    if (!requests.every(isPending)) {
      return refuse(409, '该战败申请已审核，请刷新');
    }
    for (const entry of requests) {
      const customer = customerOf(entry)!;
      entry.decision = operationMark === '2' ? 'passed' : 'rejected';
      // The new values are computed before they are assigned, so levelBefore still sees the
      // customer waiting for the audit. A rejected request puts the customer back at that level
      // with a follow-up due tomorrow.
      Object.assign(customer, operationMark === '2'
        ? { level: IntentLevel.defeated, state: PotentialStatus.defeated, formerLevel: levelBefore(customer) }
        : { level: levelBefore(customer), defeatedAt: undefined, followOn: day(1) });
      if (entry.decision === 'rejected') {
        tell(world, customer.consultant, 4, { ...aboutCustomer(customer), customerId: customer.id, operatorName: person.name, remark: reviewResult });
      }
    }
  });
}
