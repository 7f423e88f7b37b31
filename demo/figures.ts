import { ClueStatus, IntentLevel, PotentialStatus, VehicleLock } from '#services/codes';
import { day, daysBetween, now, thisMonth } from './clock.ts';
import type { Customer, Invitation, Lead, Order, Owned, Reception, Sale, TestDrive } from './records.ts';
import { openStage } from './steps.ts';
import type { World } from './world.ts';

/** Says whether a record belongs to the people that a request is about. */
export type Whose = (row: Owned) => boolean;

/** Says whether a time is within a period. */
export type Within = (time?: string) => boolean;

/** The period is the beginning of a time: a day, a month or a year. */
export const isIn = (period: string): Within => time => !!time?.startsWith(period);

/** What the figures count. */
export type Counted = Lead | Customer | Reception | TestDrive | Order | Sale;

/** The customer whom a record is about. Most visitors aren't one. */
export const customerIn = (world: World, row: Counted) => ('source' in row ? row : world.customers.find(({ id }) => 'customer' in row && id === row.customer));

/** Whether it began with a lead. */
export const isOnline = (world: World, row: Counted) => 'platform' in row || !!customerIn(world, row)?.lead;

/** What has happened in a period, by default this month, from leads to sales. All pages count it here, so that they agree. */
export function happened(world: World, isMeant: (row: Counted) => boolean, within = isIn(thisMonth())) {
  const found = <T extends Counted>(rows: T[], timeOf: (row: T) => string | undefined) => rows.filter(row => within(timeOf(row)) && isMeant(row));
  const leads = found(world.leads, lead => lead.createdAt);
  const customers = found(world.customers, customer => customer.createdAt);
  const visits = found(world.receptions, visit => visit.arrivedAt);
  const firstVisits = visits.filter(({ first }) => first);
  const drives = found(world.testDrives, drive => (drive.status ? drive.startAt : undefined));
  const orders = found(world.orders, order => order.createdAt);
  return {
    leads, valid: leads.filter(({ status }) => status === ClueStatus.valid), invalid: leads.filter(({ status }) => status === ClueStatus.invalid),
    customers, online: customers.filter(({ lead }) => lead), offline: customers.filter(({ lead }) => !lead),
    defeated: found(world.customers, customer => customer.defeatedAt),
    /** Customers who came for the first time. */
    arrived: found(world.customers, customer => customer.firstVisitAt),
    visits, firstVisits, laterVisits: visits.filter(({ first }) => !first), walkIns: firstVisits.filter(visit => !isOnline(world, visit)),
    drives, recordedDrives: drives.filter(({ film }) => film),
    orders, cancelled: orders.filter(({ tab }) => tab === '3'),
    /** Cars are invoiced when their sale is entered, and count as sold once it has passed the audit. */
    invoiced: found(world.sales, sale => (sale.auditedAt ? sale.createdAt : undefined)),
    sold: found(world.sales, sale => sale.auditedAt),
  };
}

export type Happened = ReturnType<typeof happened>;

/** The counters of the home page. */
const counters: Record<string, keyof Happened> = {
  monthlyclue: 'leads', monthlypotential: 'customers', monthlyPassenger: 'visits', monthlytestDrive: 'drives', monthlyOrder: 'orders',
  monthlySales: 'sold', monthlydefeatCheck: 'defeated',
};

export function monthProgress(world: World, codes: string[], whose: Whose, whoseVisits: Whose) {
  const [month, today] = [thisMonth(), day()].map(period =>
    ({ ...happened(world, whose, isIn(period)), visits: happened(world, whoseVisits, isIn(period)).visits }));
  return Object.fromEntries(codes.filter(code => Object.hasOwn(counters, code)).map(code =>
    [code, { currentMonth: month[counters[code]].length, today: today[counters[code]].length }]));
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

export type CoreKpi =
  | 'potentialCloseDealRate' | 'closeDealRate' | 'firstArriveStoreWithClueRate' | 'clueEffectiveRate' | 'firstArriveStoreNaturallyWithRecordingRate';

/** Numerator and denominator of the core rates, by default of this month. */
export function coreKpis(world: World, isMeant: (row: Counted) => boolean, within?: Within): Record<CoreKpi, [number, number]> {
  const { leads, valid, customers, arrived, walkIns } = happened(world, isMeant, within);
  const closed = (rows: Customer[]) => rows.filter(({ state }) => state === PotentialStatus.closed).length;
  return {
    potentialCloseDealRate: [closed(customers), customers.length],
    closeDealRate: [closed(arrived), arrived.length],
    firstArriveStoreWithClueRate: [arrived.filter(({ lead }) => valid.some(({ id }) => id === lead)).length, valid.length],
    clueEffectiveRate: [valid.length, leads.length],
    firstArriveStoreNaturallyWithRecordingRate: [walkIns.filter(({ customer }) => customer).length, walkIns.length],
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
