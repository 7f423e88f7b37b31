import type { PurchaseContractRecord } from '#api/contracts';
import type { ActualSalesBody, DeliverySheet, DeliverySheetBody } from '#api/delivery';
import type { InsurancePolicy } from '#api/insurance';
import type { FeedbackFollowRecord, MessageOptions } from '#api/messages';
import type { OrderAgreement, OrderRecord } from '#api/orders';
import type { ProfileDetails, RequirementAnalysis } from '#api/potential';

export type Role =
  | 'sales_manager'
  | 'sales_vehicle'
  | 'passenger_entertain'
  | 'sales_delivery'
  | 'sales_testdrive'
  | 'insurance_commissioner'
  | 'insurance_director'
  | 'quorvel_clue_clean'
  | 'quorvel_clue_invite'
  | 'GROUPCAR_CUSTOMER_CONSULTANT';

export type Switch = 'franchiseStore' | 'hasFaceFlow' | 'enableReceptionAssign' | 'testDriveAllocation' | 'testDriveAllocationAll';

export interface Store extends Dealer {
  city: string;
  county: string;
  /** The switches of the menu record that are on. */
  on: Switch[];
  directStore: boolean;
  enableNationalClueClean: boolean;
  /** 0, 1 or 2: how far the store delivers. */
  deliveryRange: number;
  /** A follow-up asks whether the customer buys for a fleet. */
  asksForGroupCars: boolean;
}

export interface Dealer {
  code: string;
  name: string;
}

export interface Person {
  unionId: number;
  name: string;
  /** Absent for those who never sign in. */
  account?: string;
  password: string;
  phone: string;
  woman: boolean;
  idCard: string;
  post: string;
  /** "4" takes three office entries away. */
  status: string;
  /** The roles by store code. The first store is selected at the start. */
  roles: Record<string, Role[]>;
  /** The address of the picture. */
  picture: string;
  idCardAuth: boolean;
  faceCollect: boolean;
  needFaceMatch: boolean;
  guideRead: boolean;
  /** When the user last looked at a kind of news, by its code. */
  seen: Record<string, string>;
}

/** The store and the consultant to whom a record belongs. There may be no consultant yet. */
export interface Owned {
  store: string;
  consultant?: number;
}

/** Somebody outside: a lead, a customer, a visitor. */
export interface Contact {
  name: string;
  phone: string;
  woman: boolean;
}

export interface Model {
  id: string;
  name: string;
  seriesId: string;
  seriesCode: string;
  seriesName: string;
  brandId: number;
  price: number;
  colors: { id: string; name: string }[];
}

export interface Car {
  vin: string;
  /** A store's or a foreign dealer's code. */
  store: string;
  warehouse: string;
  model: string;
  color: string;
  /** A `VehicleLock`. With any but `onTheWay`, `free` and `sold` the car is in stock but can't be sold. */
  lock: number;
  arrivedAt: string;
  /** The name of a wrong model, if the car's data contain one by mistake. */
  named?: string;
}

export interface Lead extends Owned, Contact {
  id: string;
  /** Issued by the maker, else made in the store. */
  fromMaker: boolean;
  platform: string;
  model?: string;
  /** A `ClueStatus`. */
  status: number;
  createdAt: string;
  contactBy: string;
  /** It came with an order in an online shop. */
  online: boolean;
  /** The channel of a lead made by hand. */
  channel?: string;
  level?: number;
  /** The address that the person left together with the phone number. */
  address?: string;
  /** When the same person left their number again, and where. */
  repeats: { at: string; label: string }[];
}

export interface Customer extends Owned, Contact {
  id: string;
  consultant: number;
  lead?: string;
  source: string;
  /** The third level of the source. */
  channel?: string;
  model?: string;
  /** An `IntentLevel`. */
  level: number;
  /** A `PotentialStatus`. */
  state: number;
  createdAt: string;
  /** The open action; the record of the next follow-up takes its id. */
  action: string;
  /** The day of the next follow-up, while one is due. */
  followOn?: string;
  /** The day of the last one. */
  followedOn?: string;
  /** Set if the customer was handed over by invitation. Without a visit by `until` they go back to the consultant `by`. */
  lent?: { by: number; store: string; at: string; until: string };
  firstVisitAt?: string;
  defeatedAt?: string;
  /** The level before the defeat. */
  formerLevel?: number;
  starred: boolean;
  groupCar: boolean;
  /** With "Z50" neither the phone number nor the consultant can be changed. */
  orderType?: string;
  /** Nobody may change the customer any more. */
  locked: boolean;
  /** The online shops in which the customer has ordered. */
  shops: string[];
  /** A company. */
  unit?: boolean;
  age?: number;
  /** The picture from a camera. Customers of the seed have a drawn one instead. */
  face?: string;
  wechat?: string;
  /** The messaging id in the customers' own app. */
  userId?: string;
  /** The details under the names with which they are saved. */
  profile: Partial<ProfileDetails>;
  /** The demand analysis as it was saved. */
  demand?: RequirementAnalysis;
  /** Labels from the maker's systems. */
  labels: string[];
  /** Tags from the consultants. */
  tags: string[];
}

/** One entry of a customer's history. */
export interface FollowUp {
  id: string;
  /** Id of the customer, or of the lead that they were before. */
  customer: string;
  consultant: number;
  at: string;
  /** A `FollowUpWay`. */
  way: number;
  level?: number;
  result?: string;
  /** The vehicle bought elsewhere. */
  lostTo?: string;
  loseReason?: string;
  /** A manager's decision on a defeat. */
  decision?: 'passed' | 'rejected';
  remark: string;
  /** Extra data: `telTime`, `telUrl`, `inviteResult`, `reason`. */
  more: Record<string, string | number>;
  pictures: string[];
}

/** What a consultant and a customer wrote to each other on one day, or a notice about it. */
export interface ChatRecord {
  customer: string;
  at: string;
  lines?: { from: string; text: string; at: string }[];
  notice?: { title: string; content: string };
}

export interface Collision extends Owned {
  id: string;
  customer: string;
  /** The second consultant, who created the same customer again. */
  rival: number;
  /** The visit in which that happened. */
  visit?: string;
  createdAt: string;
  /** Whether the rival gets the customer, by `YesNo`. */
  decision?: number;
  decidedAt?: string;
}

export interface Invitation extends Owned {
  id: string;
  customer: string;
  at: string;
  state: '待接待' | '已取消' | '已到店';
  /** The customer hasn't agreed to a day yet. */
  undated?: boolean;
}

export interface Reception extends Owned, Contact {
  id: string;
  arrivedAt: string;
  /** When the visitor was given to the consultant. */
  assignedAt?: string;
  /** Nothing while the visit is open. */
  result?: number;
  /** The visitor's first time in the store. */
  first: boolean;
  customer?: string;
  /** 1 to look at cars, 2 to fetch one, 8 for paperwork, -1 nobody to receive. */
  purpose?: number;
  persons?: number;
  remark?: string;
  wechat?: string;
  /** Only set once the visit has been saved. Before that the visitor's own counts. */
  gender?: string;
  age?: string;
  ageRange?: string;
  /** The customer whom somebody has linked. */
  linked?: string;
  /** The face that was confirmed as the visitor's. */
  ownFace?: string;
  invitation?: string;
  /** When the visitor left, recorded by the front desk and by the consultant. */
  frontLeftAt?: string;
  leftAt?: string;
  /** The id of the form that created the visit. If it sends the visit again, no second one is created. */
  uuid?: string;
}

/** A face that a camera has seen. */
export interface Face {
  id: string;
  store: string;
  /** Those who came in together share it. */
  arrival: string;
  at: string;
  picture: string;
  woman: boolean;
  age: number;
  /** How often the face has come. */
  times: number;
  customer?: string;
  /** The visit that it has been added to. */
  visit?: string;
}

export interface TestDrive extends Owned {
  id: string;
  customer?: string;
  name: string;
  phone: string;
  startAt: string;
  createdAt: string;
  /** A `TestDriveStatus`. Missing until somebody begins the task. */
  status?: number;
  /** Id of the task. A consultant's own test drive has one, too. */
  task: string;
  cancelled?: boolean;
  /** Who was given the drive as a task. */
  specialist?: number;
  /** A `TestDriveType`. */
  type?: number;
  vin?: string;
  /** Number of the driving licence or, if the customer only rides along, of the ID card. */
  number?: string;
  /** Its pictures, front and back. */
  papers?: (string | undefined)[];
  /** The reception during which it was arranged. */
  visit?: string;
  /** The address of the voice recording. */
  film?: string;
  /** Where the car has been: longitude, latitude and epoch milliseconds, as sent. */
  track?: Record<'x' | 'y' | 'tm', string>[];
  metres?: number;
}

export interface FleetCar {
  vin: string;
  store: string;
  plate: string;
  /** 0 free, 1 being driven, 2 in the workshop. */
  state: number;
  /** The name of the consultant who has it. */
  driver?: string;
}

export interface Order extends Owned {
  orderNo: string;
  customer: string;
  vin?: string;
  /** "0" to match, "1" matched, "2" sold, "3" cancelled. */
  tab: '0' | '1' | '2' | '3';
  createdAt: string;
  /** The record as the form has saved it. If it contradicts the other fields here, those count. */
  record: OrderRecord;
  /** An `OrderSource`. */
  channel?: number;
  paid: boolean;
  invoiced: boolean;
  /** The delivery sheet: 0 none, 2 saved, 3 signed, 1 completed. */
  sheet: 0 | 1 | 2 | 3;
  /** Somebody is to deliver the car. */
  assigned: boolean;
  /** The agreement as it was saved. Missing until there is one. */
  agreement?: OrderAgreement;
  contract?: PurchaseContractRecord;
}

/** A buyer's application for a loan. */
export interface Instalment {
  id: string;
  store: string;
  orderNo: string;
  /** "00" to "06", "09" cancelled, "10" to complete on the lender's page, "11" waits for the contract. */
  status: string;
  lender: '1' | '2';
  percent: number;
  months: number;
  /** The address of its picture. */
  invoice?: string;
}

/** An order that a customer made in an online shop. */
export interface ShopOrder {
  number: string;
  customer: string;
  series: string;
  price: number;
  createdAt: string;
}

export interface Sale extends Owned {
  /** Of its order. */
  actualNo: string;
  customer: string;
  vin: string;
  audit: 'waiting' | 'passed' | 'rejected';
  /** The car is on its way back, "1", or has come back, "2". */
  returned?: '1' | '2';
  createdAt: string;
  auditedAt?: string;
  /** As the form saved it. */
  record?: ActualSalesBody;
  /** The first record lacks something. */
  unfinished?: boolean;
  /** The buyer's identity has been checked, so the form must not change it. */
  identified?: boolean;
  /** Somebody asked to change a passed sale. */
  change?: { rejected: boolean; reason?: string };
}

/** A photo of a hand-over, which the `consultant` has uploaded. */
export interface DeliveryPhoto extends Owned {
  id: string;
  consultant: number;
  at: string;
  picture?: string;
  address?: string;
  latitude: number;
  longitude: number;
  remark?: string;
  /** The sale to which it belongs. */
  bound?: { actualNo: string; by: number; at: string };
}

/** The insurance of a car that was sold. */
export interface Policy extends Owned {
  id: string;
  orderNo: string;
  customer: string;
  vin?: string;
  state: 'waiting' | 'issued' | 'cancelled';
  /** Once it is issued. */
  record?: InsurancePolicy;
}

/** A saved delivery sheet with its signature and document. */
export type StoredSheet = DeliverySheetBody & Pick<DeliverySheet, 'isSign' | 'signPicture' | 'confirmTime' | 'pdfUrl' | 'isPushFlag'>;

/** The task to deliver the car of an order. Here `consultant` is the delivery person. */
export interface DeliveryTask extends Owned {
  id: string;
  orderNo: string;
  consultant: number;
  at: string;
  /** "3" assigned, "0" accepted, "1" delivered, "2" cancelled. */
  state: '0' | '1' | '2' | '3';
  reason?: string;
}

export interface CareTask extends Owned {
  id: string;
  vin: string;
  customer: string;
  /** The four stages in their order: 1 to come, 2 begun, 3 finished, 4 missed. */
  stages: { dueOn: string; status: 1 | 2 | 3 | 4 }[];
  records: CareRecord[];
}

/** A contact with a buyer at one stage. */
export interface CareRecord {
  at: string;
  /** 1 by phone, 2 in the customers' app, 3 chat, 4 text message, 5 any other. */
  way: number;
  /** Index of the stage. */
  stage: number;
  satisfied: string;
  /** The address of a recording or picture. */
  material?: string;
  comment: string;
}

export interface Message {
  id: string;
  to: number;
  /** A `MessageType`. */
  type: string;
  createdAt: string;
  /** What it is about. */
  format: number;
  options?: MessageOptions;
}

/** What a customer wrote in the community app. */
export interface Feedback {
  id: string;
  store: string;
  /** A `MessageType`. */
  type: string;
  createdAt: string;
  mobile: string;
  nickname: string | null;
  series?: string;
  model?: string;
  text?: string;
  pictures: string[];
  replies: FeedbackFollowRecord[];
}

export interface WorkOrder {
  id: string;
  store: string;
  /** 1 awaits a response, 2 followed up, 3 closed. */
  state: 1 | 2 | 3;
  createdAt: string;
  contact: Contact;
  complaint: boolean;
  title: string;
  /** Id of the problem type. It is shorter if not all of its four levels are known. */
  type: string;
  /** The type, and for a complaint the state of the repair, is still to be supplied. */
  lacking: boolean;
  respondedAt?: string;
  steps: { at: string; content: string; files: { url: string }[] }[];
}

export interface Inspection {
  id: string;
  store: string;
  title: string;
  done: boolean;
  picture?: string;
}

export interface Course {
  id: string;
  title: string;
  description: string;
  picture: string;
  comments: number;
  likes: number;
  hot: boolean;
  /** The server recommends it to all users. */
  recommended: boolean;
  /** The month "YYYY-MM" in which the user took the course. */
  takenIn?: string;
}

/** Staff feedback that made it onto the wall. */
export interface WallEntry {
  summary: string;
  /** "01" done, "02" adopted. */
  status: string;
  authors: { name: string; dealerName: string }[];
}

/** Cars that go to another dealer: by an allocation, or by a move into one of its warehouses. */
export interface Transfer {
  no: string;
  from: string;
  to: string;
  /** An `AllocationStatus` or a `MoveStatus`. */
  status: number;
  departed: boolean;
  /** Only allocations have a type. */
  type?: number;
  linkBy?: string;
  linkTel?: string;
  remark?: string;
  appliedAt: string;
  cars: { vin: string; warehouse?: string; received: boolean }[];
  /** The stores that have audited a move, by side. */
  outAudit?: string;
  inAudit?: string;
}

/** The place of a store's outlet, or of one of its warehouses, as the maker knows it. */
export interface Filing {
  store: string;
  warehouse?: string;
  /** A `FilingStatus`. */
  state: number;
  explain: string;
  remark?: string;
  at: string;
}

/** Something that users often ask the makers of the app. */
export interface FrequentQuestion {
  id: string;
  question: string;
  answer: string;
  pictures?: string[];
}

/** What a member of staff has written to them. */
export interface Question {
  id: string;
  by: number;
  type: string;
  text: string;
  pictures: string[];
  at: string;
  replies: { text: string; at: string; pictures?: string[] }[];
}

/** A change of the app that such feedback has led to. */
export interface Optimisation {
  text: string;
  dealer?: string;
}

/** Somebody who has added a consultant in the enterprise chat. */
export interface ChatFriend {
  id: string;
  owner: number;
  name: string;
  phone: string;
  woman: boolean;
  picture: string;
  /** The customer to whom the friend is bound. */
  bound?: string;
  /** The app's back end has already fetched this friend from the enterprise chat. */
  fetched: boolean;
}

export interface Coupon {
  code: string;
  title: string;
  worth: string;
  customer: string;
  redeemedAt?: string;
}

/** What staff have to do with the makers of the app and with the enterprise chat, and what they redeem. */
export interface StaffRecords {
  frequentQuestions: FrequentQuestion[];
  /** The newest first. */
  questions: Question[];
  optimisations: Optimisation[];
  friends: ChatFriend[];
  coupons: Coupon[];
}
