/**
 * Names for the server's codes, also for the demo back end. Codes that the app sends have the type (number or text) that the
 * request needs. The server answers with either type, so compare codes with `sameCode`. Labels, and the codes for pickers, are in
 * `codeDictionaries`.
 */

export const YesNo = { yes: '10041001', no: '10041002' } as const;
export const Gender = { male: '10021001', female: '10021002', unit: '10021003' } as const;

/** The codes in the user's own record. */
export const UserGender = { male: '1', female: '10031002' } as const;
/** Whether a request is about the records of a manager's store or a consultant's own. */
export const RoleType = { manager: '10061001', consultant: '10061002' } as const;

// Leads
export const ClueType = { selfBuilt: 15421003 } as const;
export const ClueStatus = { unclaimed: 70001001, toWash: 70001002, pending: 70001010, valid: 70001006, invalid: 70001003 } as const;
/** The result of washing a lead. */
export const ClueValidity = { valid: '70021001', pending: '70021004', invalid: '70021005' } as const;
/** `outside`: the customer lives outside the dealer's area. The form then needs the region, too. */
export const InvalidClueReason = { outside: '70071008' } as const;

// Potential customers
export const PotentialStatus = { inFollowUp: 11011003, defeated: 11011002, closed: 11011001 } as const;
export const IntentLevel = {
  n: 15191005, h: 15191010, a: 15191001, b: 15191002, c: 15191003,
  defeatToAudit: 15191007, defeated: 15191006, ordered: 15191008, delivered: 15191011,
} as const;
/** The channel of a talk, or the step that made the entry in the history. */
export const FollowUpWay = {
  call: 15161001, textMessage: 15161004, chat: 15161007, customersApp: 15161016, visit: 15161008,
  recordedCall: 15161018, washing: 15161017, offer: 15161012, order: 15161015, sale: 15161019,
} as const;
/** The ways to give a customer to another consultant. */
export const TransferType = { direct: 10041001, byInvitation: 10041002 } as const;
export const InvitationStatus = { cancelled: '70041004' } as const;

// Orders and sales
export const OrderStatus = { toComplete: 14041001, toMatch: 14041027 } as const;
/** `identified`: the buyer's identity has been checked. */
export const SaleStatus = { rejected: 17061003, identified: [14041033, 14041034] } as const;
export const CertificateType = { idCard: '20051000', permit: '20051006', licence: '20051009' } as const;
export const PurchaseMode = { inFull: '20121001', instalments: '20121002' } as const;
export const PaymentChannel = { online: '14101001', offline: '14101002' } as const;
/** The customers' own app, or the shop of 新恒川. */
export const OrderSource = { customersApp: 90261001, shop: 90261002 } as const;
/** Whether a car is insured for the first time. */
export const RenewFlag = { first: 15071001, renewal: 15071002 } as const;

// Test drives
/** Whether the customer only rides along or drives. */
export const TestDriveType = { rides: '20261001', drives: '20261002' } as const;
export const TestDriveStatus = {
  toSign: 20211001, signed: 20211004, driving: 20211003, ended: 20211006, rated: 20211005, cancelled: 20211002,
} as const;
/** The state of a test drive's task. */
export const TestDriveTask = { open: 20271002, cancelled: 20271001 } as const;

// Warehouse
export const VehicleLock = {
  onTheWay: 30081001, free: 30081002, allocated: 30081005, moved: 30081006, showroom: 30081007, testDrive: 30081008, refitted: 30081009,
  sold: 30081010, business: 30081013,
} as const;
export const AllocationStatus = { toAudit: 30051002, rejected: 30051003, approved: 30051004, received: 30051005 } as const;
/** The sender audits a move first (`applied`), then the receiver (`inAudit`). */
export const MoveStatus = { applied: 30041001, inAudit: 30041002, rejected: 30041003, approved: 30041004, received: 30041005 } as const;
export const AuditResult = { pass: 12021001, reject: 12021002 } as const;
/** The state of a car that has left for another store. */
export const TransportStatus = { departed: 30101001, received: 30101002 } as const;
/** The state of a filed location of a store or warehouse. */
export const FilingStatus = { toAudit: 11031001, rejected: 11031002, done: 11031003 } as const;

// Messages
export const MessageType = { system: '70121001', business: '70121002', usingFeedback: '70121003', buyingFeedback: '70121004' } as const;
export const MenuCode = { onlineOrders: '60000003' } as const;
