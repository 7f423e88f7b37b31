import { randomUUID } from 'node:crypto';
import { PotentialStatus } from '#services/codes';
import { day, now } from './clock.ts';
import { tell } from './messages.ts';
import type { CareTask, Customer, Reception, Sale } from './records.ts';
import { spans } from './seed/care.ts';
import { aboutCustomer, openLevels } from './seed/customers.ts';
import { nameOf, type World } from './world.ts';

export const openInvitation = (world: World, { id }: Customer) =>
  world.invitations.find(({ customer, state, at }) => customer === id && state === '待接待' && at >= day());

/** Moves the customer's open invitation to a day, or creates one. */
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

/** The next stage of a care task that isn't over. */
export const openStage = ({ stages }: CareTask) => stages.find(({ status }) => status < 3);

/** The level before a customer was lost. The lists show this one. */
export const levelBefore = ({ id, formerLevel }: Customer) => formerLevel ?? openLevels[Number(id) % openLevels.length];

/** Adds the care task for a buyer. Its first stage is due tomorrow. */
export function addCareTask(world: World, { store, consultant, customer, vin }: Sale) {
  const stages = spans.map((span): CareTask['stages'][number] => ({ dueOn: day(span), status: 1 }));
  world.careTasks.unshift({ id: String(600_001 + world.careTasks.length), store, consultant, customer, vin, stages, records: [] });
}

/** Gives a customer and the open invitation to another consultant, who gets a message. */
export function handOver(world: World, customer: Customer, store: string, consultant: number) {
  const operatorName = nameOf(world, customer.consultant);
  Object.assign(openInvitation(world, customer) ?? {}, { store, consultant });
  Object.assign(customer, { store, consultant, lent: undefined });
  tell(world, consultant, 2, { ...aboutCustomer(customer), operatorName });
}

/** Gives customers who were handed over by invitation back, if they haven't come by that day. */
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

/** The visit has no result yet, was reopened (-2), or the visitor left no data (6). */
export const isUnfinished = ({ result }: Reception) => result === undefined || result === -2 || result === 6;

type NewCustomer = Pick<Customer, 'store' | 'consultant' | 'name' | 'phone' | 'woman' | 'source' | 'level' | 'model'> & Partial<Customer>;

/** Adds a potential customer, whose first follow-up is due tomorrow. They come first in the lists. */
export function addCustomer(world: World, given: NewCustomer): Customer {
  const customer: Customer = {
    id: String(100_001 + world.customers.length), state: PotentialStatus.inFollowUp, createdAt: now(), action: randomUUID(), followOn: day(1),
    starred: false, groupCar: false, locked: false, shops: [], profile: {}, labels: [], tags: [], ...given,
  };
  world.customers.unshift(customer);
  return customer;
}
