import { Gender } from '#services/codes';
import type {
  CareTask, Car, ChatRecord, Collision, Course, Customer, Dealer, DeliveryPhoto, DeliveryTask, Face, Feedback, FleetCar, FollowUp, Inspection,
  Invitation, Lead, Message, Model, Order, Person, Policy, Reception, Sale, ShopOrder, StaffRecords, Store, StoredSheet, TestDrive, WallEntry, WorkOrder,
} from './records.ts';
import { deliveryPhotos } from './seed/audits.ts';
import { careTasks } from './seed/care.ts';
import { collisions, customers, invitations, leads, receptions } from './seed/customers.ts';
import { deliveryTasks, reviews } from './seed/deliveries.ts';
import { chatRecords, followUps } from './seed/history.ts';
import { policies } from './seed/insurance.ts';
import { feedback, messages } from './seed/messages.ts';
import { staffRecords } from './seed/my.ts';
import { shopOrders } from './seed/orders.ts';
import { dealers, people, stores } from './seed/people.ts';
import { faces } from './seed/receptions.ts';
import { orders, sales } from './seed/sales.ts';
import { courses, inspections, wall, workOrders } from './seed/service.ts';
import { fleet, testDrives } from './seed/testDrives.ts';
import { brands, cars, models } from './seed/vehicles.ts';
import type { Filing, Instalment, Transfer } from './records.ts';
import { instalments } from './seed/instalments.ts';
import { allocations, filings, moves } from './seed/transfers.ts';

/** All data of the demo back end. Each server has its own, which is lost when it stops. */
export interface World extends StaffRecords {
  /** Without a `latest` one, that which asks is the latest. */
  appVersion: { latest?: string; force: boolean };
  allocations: Transfer[];
  moves: Transfer[];
  filings: Filing[];
  instalments: Instalment[];
  stores: Store[];
  people: Person[];
  /** All dealers, the demo's stores included. */
  dealers: Dealer[];
  models: Model[];
  cars: Car[];
  leads: Lead[];
  customers: Customer[];
  /** The oldest first. */
  followUps: FollowUp[];
  chatRecords: ChatRecord[];
  collisions: Collision[];
  invitations: Invitation[];
  receptions: Reception[];
  faces: Face[];
  testDrives: TestDrive[];
  /** The cars for test drives; they are among the `cars`, too. */
  fleet: FleetCar[];
  orders: Order[];
  shopOrders: ShopOrder[];
  sales: Sale[];
  deliveryTasks: DeliveryTask[];
  /** The newest first. */
  deliveryPhotos: DeliveryPhoto[];
  /** By order number. */
  deliverySheets: Record<string, StoredSheet | undefined>;
  /** Reviews of purchases, by VIN. */
  reviews: typeof reviews;
  /** The newest first. */
  policies: Policy[];
  careTasks: CareTask[];
  messages: Message[];
  feedback: Feedback[];
  workOrders: WorkOrder[];
  inspections: Inspection[];
  courses: Course[];
  wall: WallEntry[];
  /** The saved shares of online sales, by store. */
  onlineShares: Record<string, number>;
  /** Uploaded pictures by name. */
  uploads: Map<string, Uint8Array<ArrayBuffer>>;
}

export function createWorld(): World {
  return structuredClone({
    allocations, moves, filings, instalments,
    appVersion: { force: false },
    stores, people, dealers, models, cars, leads, customers, followUps, chatRecords, collisions, invitations, receptions, faces, testDrives,
    fleet, orders, shopOrders, sales, deliveryTasks, deliveryPhotos, deliverySheets: {}, reviews, policies, careTasks, messages, feedback, workOrders, inspections, courses,
    wall, ...staffRecords,
    onlineShares: {},
    uploads: new Map(),
  });
}

export const nameOf = (world: World, unionId?: number) => world.people.find(person => person.unionId === unionId)?.name;

export const modelOf = (world: World, { model }: { model?: string }) => world.models.find(({ id }) => id === model);

export const genderOf = ({ woman, unit }: { woman: boolean; unit?: boolean }) =>
  Number(unit ? Gender.unit : woman ? Gender.female : Gender.male);

/** An entry of a history, as it is served. */
export const entryOf = (world: World, entry: FollowUp) => ({
  ID: entry.id, CREATED_AT_STR: entry.at, FOLLOW_TYPE: entry.way, INTENT_LEVEL: entry.level, FOLLOW_REMARK: entry.remark,
  FOLLOW_RESULT: entry.result, LOSE_REASON: entry.loseReason, configName: entry.lostTo, CONSULTANT_NAME: nameOf(world, entry.consultant),
  EXT_INFO: JSON.stringify(entry.more).replaceAll('"', "'"), EVIDENCE: `[${entry.pictures.join()}]`,
});

/** The wanted vehicle in the form of the customer's record, whose fields are misnamed: the brand is in those of the series, and so on. */
export function intentOf(world: World, customer: Customer) {
  const { id, name, seriesId, seriesName, brandId } = modelOf(world, customer) ?? {};
  return {
    INTENT_SERIES_ID: brandId, SERIES_NAME: brands.find(brand => brand.id === brandId)?.name,
    INTENT_MODEL_ID: seriesId, MODEL_NAME: seriesName, INTENT_PACKAGE_ID: id, CONFIG_NAME: name,
  };
}
