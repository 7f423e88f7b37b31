/** A code or id, which some endpoints send as number and others as text. */
export type Code = number | string;

export interface Page<T> {
  list: T[];
  total: number;
  hasNextPage: boolean;
}

export interface Rows<T> {
  rows: T[];
  total: number;
}

export interface UploadResult {
  /** The address under which the server stored the file. */
  objectUrl: string;
}

/** Who buys a vehicle. */
export interface Buyer {
  customerId?: Code;
  cusName?: string;
  phone?: string;
  gender?: Code;
  cusBirthday?: string;
  cusLevel?: string;
  /** Label of the customer's source. */
  resource?: string;
  ttbId?: string;

  /** Type of the certificate; `identity` is its number. */
  ctCode?: Code;
  identity?: string;
  positivePicture?: string;
  negativePicture?: string;
  /** Region and address on the certificate. */
  province?: string;
  city?: string;
  county?: string;
  address?: string;
}

/** A potential customer whom a consultant gave up. */
export interface DefeatedCustomer {
  POTENTIAL_CUSTOMERS_ID?: Code;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  ORIGINAL_LEVEL?: Code;
  CONFIG_NAME?: string;
  CONSULTANT_NAME: string;
  FACT_ACTION_DATE_STR: string;
}
