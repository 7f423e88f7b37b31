import { ClueStatus, IntentLevel, PotentialStatus, VehicleLock } from '#services/codes';
import { day, daysBetween, now, thisMonth } from './clock.ts';
import type { Invitation, Lead, Owned } from './records.ts';
import { openStage } from './steps.ts';
import type { World } from './world.ts';

/** Says whether a record belongs to the people that a request is about. */
export type Whose = (row: Owned) => boolean;

const isIn = (period: string) => (time?: string) => !!time?.startsWith(period);

export function monthProgress(world: World, codes: string[], whose: Whose, whoseVisits: Whose) {
  const own = <T extends Owned>(rows: T[]) => rows.filter(whose);
  /** For each kind of record the times by which it is counted. */
  const times: Record<string, (string | undefined)[]> = {
    monthlyclue: own(world.leads).map(lead => lead.createdAt),
    monthlypotential: own(world.customers).map(customer => customer.createdAt),
    monthlyPassenger: world.receptions.filter(whoseVisits).map(visit => visit.arrivedAt),
    monthlytestDrive: own(world.testDrives).filter(({ status }) => status).map(drive => drive.startAt),
    monthlyOrder: own(world.orders).map(order => order.createdAt),
    monthlySales: own(world.sales).map(sale => sale.auditedAt),
    monthlydefeatCheck: own(world.customers).map(customer => customer.defeatedAt),
  };
  return Object.fromEntries(codes.filter(code => Object.hasOwn(times, code)).map(code => [code, {
    currentMonth: times[code].filter(isIn(thisMonth())).length,
    today: times[code].filter(isIn(day())).length,
  }]));
}

export const isToWash = ({ status }: Lead) => status === ClueStatus.toWash || status === ClueStatus.pending;
const isExpected = ({ at, state }: Invitation) => at >= day() && state === '待接待';

/** The records that the team view counts for each menu type. They are the same as in the consultant's own list. */
export const teamRecords: Record<string, (world: World) => Owned[]> = {
  POTENTIAL_CUSTOMER: world => world.customers.filter(({ followOn }) => followOn),
  CLUE_WASH: world => world.leads.filter(isToWash),
  INVITATIONS_TO_SHOP: world => world.invitations.filter(isExpected),
  TEST_DRIVE_RECORD: world => world.testDrives,
  ACTUAL_SALES: world => world.sales,
  ORDER: world => world.orders,
  PASSENGER_FLOW_RECEPTION: world =>
    world.receptions.filter(({ arrivedAt, result }) => arrivedAt.startsWith(day()) || result === undefined),
  CUSTOMER_TASK: world => world.careTasks.filter(openStage),
};

const count = <T extends Owned>(rows: T[], whose: Whose, waits: (row: T) => boolean) => rows.filter(row => whose(row) && waits(row)).length;

/** How much there is to do, by the code of the office entry. */
export function toDo(world: World, whose: Whose, whoseVisits: Whose, inStore: Whose): Record<string, number> {
  return {
    potentialFollow: count(world.customers, whose, ({ followOn }) => !!followOn && followOn <= day()),
    passengerFlow: count(world.receptions, whoseVisits, ({ result }) => result === undefined),
    InvitationToStore: count(world.invitations, whose, task => isExpected(task) && task.at.startsWith(day())),
    defeatCheck: count(world.customers, inStore, ({ level }) => level === IntentLevel.defeatToAudit),
    orderConflictCheck: count(world.collisions, inStore, ({ decision }) => !decision),
    order: count(world.orders, whose, ({ tab }) => tab === '0'),
    deal: count(world.sales, whose, ({ audit }) => audit === 'rejected'),
    actualSalesCheck: count(world.sales, inStore, ({ audit }) => audit === 'waiting'),
  };
}

/** Numerator and denominator of the core rates of this month. */
export function coreKpis(world: World, whose: Whose): Record<string, [number, number]> {
  const month = isIn(thisMonth());
  const leads = world.leads.filter(lead => whose(lead) && month(lead.createdAt));
  const valid = leads.filter(({ status }) => status === ClueStatus.valid);
  const customers = world.customers.filter(customer => whose(customer) && month(customer.createdAt));
  const arrived = world.customers.filter(customer => whose(customer) && month(customer.firstVisitAt));
  const firstVisits = world.receptions.filter(visit => whose(visit) && visit.first && month(visit.arrivedAt));
  const closed = (rows: typeof customers) => rows.filter(({ state }) => state === PotentialStatus.closed).length;
  return {
    potentialCloseDealRate: [closed(customers), customers.length],
    closeDealRate: [closed(arrived), arrived.length],
    firstArriveStoreWithClueRate: [arrived.filter(({ lead }) => valid.some(({ id }) => id === lead)).length, valid.length],
    clueEffectiveRate: [valid.length, leads.length],
    firstArriveStoreNaturallyWithRecordingRate: [firstVisits.filter(({ customer }) => customer).length, firstVisits.length],
  };
}

const { onTheWay, sold } = VehicleLock;

export function stockFigures(world: World, stores: (code: string) => boolean) {
  const cars = world.cars.filter(car => stores(car.store) && car.lock !== sold);
  const dealerTransit = cars.filter(({ lock }) => lock === onTheWay).length;
  return {
    dealerTransit,
    dealerWarehouse: cars.length - dealerTransit,
    SaleMonthData: world.sales.filter(sale => stores(sale.store) && sale.auditedAt?.startsWith(thisMonth())).length,
    catSumData: cars.length,
  };
}

/** How long the cars have been in stock. */
export function stockAges(world: World, stores: (code: string) => boolean) {
  const ages = world.cars
    .filter(({ store, lock }) => stores(store) && lock !== sold && lock !== onTheWay)
    .map(car => daysBetween(car.arrivedAt, now()));
  const data120 = ages.filter(age => age > 120).length;
  const data90 = ages.filter(age => age < 90).length;
  const data91 = ages.length - data120 - data90;
  const share = (part: number) => `${ages.length ? Math.round((part / ages.length) * 100) : 0}%`;
  return {
    data120, data91, data90,
    data120percentage: share(data120), data91percentage: share(data91), data90percentage: share(data90),
  };
}
