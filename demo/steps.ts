import { randomUUID } from 'node:crypto';
import { PotentialStatus } from '#services/codes';
import { day, now } from './clock.ts';
import { aboutCustomer, tell } from './messages.ts';
import type { CareTask, Customer, Reception, Sale } from './records.ts';
import { spans } from './seed/care.ts';
import { openLevels } from './seed/customers.ts';
import { nameOf, type World } from './world.ts';

export const openInvitation = (world: World, { id }: Customer) =>
  world.invitations.find(({ customer, state, at }) => customer === id && state === '待接待' && at >= day());

/** Moves the customer's open invitation to that day, or makes one. */
export function invite(world: World, customer: Customer, on: string) {
  const { id, store, consultant } = customer;
  const at = `${on} 09:00:00`;
  const open = openInvitation(world, customer);
  if (open) {
    Object.assign(open, { at, undated: false });
  } else {
    world.invitations.push({ id: randomUUID(), store, consultant, customer: id, at, state: '待接待' });
  }
}

/** The stage at which a buyer is to be looked after next. */
export const openStage = ({ stages }: CareTask) => stages.find(({ status }) => status < 3);

/** Those who are lost have a level of their own; the lists show the one before. */
export const levelBefore = ({ id, formerLevel }: Customer) => formerLevel ?? openLevels[Number(id) % openLevels.length];

/** A buyer is to be looked after from tomorrow on. */
export function addCareTask(world: World, { store, consultant, customer, vin }: Sale) {
  const stages = spans.map((span): CareTask['stages'][number] => ({ dueOn: day(span), status: 1 }));
  world.careTasks.unshift({ id: String(600_001 + world.careTasks.length), store, consultant, customer, vin, stages, records: [] });
}

/** Gives a customer, with the open invitation, to another consultant, who is told. */
export function handOver(world: World, customer: Customer, store: string, consultant: number) {
  const operatorName = nameOf(world, customer.consultant);
  Object.assign(openInvitation(world, customer) ?? {}, { store, consultant });
  Object.assign(customer, { store, consultant, lent: undefined });
  tell(world, consultant, 2, { ...aboutCustomer(customer), operatorName });
}

/** Customers handed over by invitation go back when its day has passed without a visit. */
export function returnCustomers(world: World) {
  for (const customer of world.customers) {
    const { id, lent } = customer;
    if (lent && lent.until < day()) {
      customer.lent = undefined;
      if (!world.receptions.some(visit => visit.customer === id && visit.arrivedAt > lent.at)) {
        handOver(world, customer, lent.store, lent.by);
      }
    }
  }
}

/** Nothing has come of the visit yet, it was taken up again, or the visitor only left no data. */
export const isUnfinished = ({ result }: Reception) => result === undefined || result === -2 || result === 6;

type NewCustomer = Pick<Customer, 'store' | 'consultant' | 'name' | 'phone' | 'woman' | 'source' | 'level' | 'model'> & Partial<Customer>;

/** Makes a potential customer, due for a first follow-up tomorrow; the newest stands first in the lists. */
export function addCustomer(world: World, given: NewCustomer): Customer {
  const customer: Customer = {
    id: String(100_001 + world.customers.length), state: PotentialStatus.inFollowUp, createdAt: now(), action: randomUUID(), followOn: day(1),
    starred: false, groupCar: false, locked: false, shops: [], profile: {}, labels: [], tags: [], ...given,
  };
  world.customers.unshift(customer);
  return customer;
}
