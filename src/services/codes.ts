/**
 * What the server's codes mean, for the app and the demo back end. Each stands in the form, number or text, in which it is
 * sent; the server itself sends either, so compare by `sameCode`. Their labels are in `codeDictionaries` and
 * `orderDictionaries`.
 */

export const YesNo = { yes: '10041001', no: '10041002' } as const;
export const Gender = { male: '10021001', female: '10021002', unit: '10021003' } as const;

// Leads
export const ClueType = { selfBuilt: 15421003 } as const;
export const ClueStatus = { unclaimed: 70001001, toWash: 70001002, pending: 70001010, valid: 70001006, invalid: 70001003 } as const;
/** What came of washing a lead. */
export const ClueValidity = { valid: '70021001', pending: '70021004', invalid: '70021005' } as const;
/** From `outside`, where the dealer doesn't sell, a customer says where exactly. */
export const InvalidClueReason = { outside: '70071008' } as const;

// Potential customers
export const PotentialStatus = { inFollowUp: 11011003, defeated: 11011002, closed: 11011001 } as const;
export const IntentLevel = {
  n: 15191005, h: 15191010, a: 15191001, b: 15191002, c: 15191003,
  defeatToAudit: 15191007, defeated: 15191006, ordered: 15191008, delivered: 15191011,
} as const;
/** How a talk was held, or the step that made the entry in the history. */
export const FollowUpWay = {
  call: 15161001, textMessage: 15161004, chat: 15161007, customersApp: 15161016, visit: 15161008,
  recordedCall: 15161018, washing: 15161017, offer: 15161012, order: 15161015, sale: 15161019,
} as const;
/** How a customer goes to another consultant. */
export const TransferType = { direct: 10041001, byInvitation: 10041002 } as const;
export const InvitationStatus = { cancelled: '70041004' } as const;

// Orders and sales
export const OrderStatus = { toComplete: 14041001, toMatch: 14041027 } as const;
/** A buyer who is `identified` has had the identity checked. */
export const SaleStatus = { rejected: 17061003, identified: [14041033, 14041034] } as const;
export const CertificateType = { idCard: '20051000', permit: '20051006', licence: '20051009' } as const;
export const PurchaseMode = { inFull: '20121001', instalments: '20121002' } as const;
export const PaymentChannel = { online: '14101001', offline: '14101002' } as const;
