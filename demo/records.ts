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
  /** The switches of the menu record that are on. */
  on: Switch[];
  directStore: boolean;
  enableNationalClueClean: boolean;
  /** 0, 1 or 2: how far the store delivers. */
  deliveryRange: number;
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
  /** By store code; the first store is the selected one. */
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

/** Who is in charge of a record, and in which store; no consultant yet where nobody has taken it. */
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
  /** 30081001 on its way, …02 free, …10 sold; the other locks keep it in stock but not on offer. */
  lock: number;
  arrivedAt: string;
}

export interface Lead extends Owned, Contact {
  id: string;
  /** Issued by the maker, else made in the store. */
  fromMaker: boolean;
  platform: string;
  model: string;
  /** 70001001 to claim, …02 to wash, …10 undecided, …06 valid, …03 invalid. */
  status: number;
  createdAt: string;
  contactBy: string;
  /** It came with an order in an online shop. */
  online: boolean;
}

export interface Customer extends Owned, Contact {
  id: string;
  consultant: number;
  lead?: string;
  source: string;
  model: string;
  /** 15191005 N, …10 H, …01 A, …02 B, …03 C, …07 defeat to audit, …06 defeated, …08 ordered, …11 delivered. */
  level: number;
  /** 11011003 in follow-up, …02 defeated, …01 closed. */
  state: number;
  createdAt: string;
  /** The day of the next follow-up, while one is due. */
  followOn?: string;
  firstVisitAt?: string;
  defeatedAt?: string;
}

export interface Collision extends Owned {
  id: string;
  customer: string;
  /** The other consultant, who made the customer again. */
  rival: number;
  createdAt: string;
  /** 10041002 keeps the old consultant, 10041001 takes the new one. */
  decision?: number;
}

export interface Invitation extends Owned {
  id: string;
  customer: string;
  at: string;
  state: '待接待' | '已取消' | '已到店';
}

export interface Reception extends Owned, Contact {
  id: string;
  arrivedAt: string;
  /** Nothing while the visit is open. */
  result?: number;
  /** The visitor's first time in the store. */
  first: boolean;
  customer?: string;
}

export interface TestDrive extends Owned {
  id: string;
  customer: string;
  startAt: string;
  /** 20211001 to sign, …04 signed, …03 driving, …06 ended, …05 surveyed. */
  status: number;
}

export interface Order extends Owned {
  orderNo: string;
  customer: string;
  model: string;
  vin?: string;
  /** "0" to match, "1" matched, "2" sold, "3" cancelled. */
  tab: '0' | '1' | '2' | '3';
  createdAt: string;
}

export interface Sale extends Owned {
  /** Of its order. */
  actualNo: string;
  customer: string;
  vin: string;
  audit: 'waiting' | 'passed' | 'rejected';
  createdAt: string;
  auditedAt?: string;
}

export interface CareTask extends Owned {
  id: string;
  vin: string;
  dueOn: string;
  done: boolean;
}

export interface Message {
  id: string;
  to: number;
  /** 70121001 system message, …02 business notice. */
  type: string;
  createdAt: string;
}

/** What a customer wrote in the community app. */
export interface Feedback {
  id: string;
  store: string;
  /** 70121003 about using, …04 about buying a car. */
  type: string;
  createdAt: string;
}

export interface WorkOrder {
  id: string;
  store: string;
  /** 1 awaits a response, 2 followed up, 3 closed. */
  state: 1 | 2 | 3;
  createdAt: string;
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
  /** Recommended to everyone by their latest figures. */
  recommended: boolean;
  /** The month "YYYY-MM" in which the staff took it. */
  takenIn?: string;
}

/** Staff feedback that made it onto the wall. */
export interface WallEntry {
  summary: string;
  /** "01" done, "02" adopted. */
  status: string;
  authors: { name: string; dealerName: string }[];
}
