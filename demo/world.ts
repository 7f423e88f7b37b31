import type {
  CareTask, Car, Collision, Course, Customer, Dealer, Feedback, Inspection, Invitation, Lead, Message, Model, Order, Person, Reception,
  Sale, Store, TestDrive, WallEntry, WorkOrder,
} from './records.ts';
import { collisions, customers, invitations, leads, receptions, testDrives } from './seed/customers.ts';
import { dealers, people, stores } from './seed/people.ts';
import { careTasks, orders, sales } from './seed/sales.ts';
import { courses, feedback, inspections, messages, wall, workOrders } from './seed/service.ts';
import { cars, models } from './seed/vehicles.ts';

/** Everything that the demo back end knows. Each server has one of its own, which ends with it. */
export interface World {
  appVersion: { latest: string; force: boolean };
  stores: Store[];
  people: Person[];
  /** All dealers whose cars can be asked for, the stores among them. */
  dealers: Dealer[];
  models: Model[];
  cars: Car[];
  leads: Lead[];
  customers: Customer[];
  collisions: Collision[];
  invitations: Invitation[];
  receptions: Reception[];
  testDrives: TestDrive[];
  orders: Order[];
  sales: Sale[];
  careTasks: CareTask[];
  messages: Message[];
  feedback: Feedback[];
  workOrders: WorkOrder[];
  inspections: Inspection[];
  courses: Course[];
  wall: WallEntry[];
  /** Uploaded pictures by name. */
  uploads: Map<string, Uint8Array<ArrayBuffer>>;
}

export function createWorld(): World {
  return structuredClone({
    appVersion: { latest: '1.39.0', force: false },
    stores, people, dealers, models, cars, leads, customers, collisions, invitations, receptions, testDrives, orders, sales, careTasks,
    messages, feedback, workOrders, inspections, courses, wall,
    uploads: new Map(),
  });
}
