/**
 * What the server's codes mean, for the app and the demo back end. Each stands in the form, number or text, in which it is
 * sent; the server itself sends either, so compare by `sameCode`. Their labels are in `codeDictionaries` and
 * `orderDictionaries`.
 */

export const Gender = { male: '10021001', female: '10021002', unit: '10021003' } as const;

// Orders and sales
export const OrderStatus = { toComplete: 14041001, toMatch: 14041027 } as const;
/** A buyer who is `identified` has had the identity checked. */
export const SaleStatus = { rejected: 17061003, identified: [14041033, 14041034] } as const;
export const CertificateType = { idCard: '20051000', permit: '20051006', licence: '20051009' } as const;
export const PurchaseMode = { inFull: '20121001', instalments: '20121002' } as const;
export const PaymentChannel = { online: '14101001', offline: '14101002' } as const;
