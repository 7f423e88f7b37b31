import type { Code } from '#services/codeDictionaries';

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

/** The addresses in a list of pictures. The server sometimes sends a text or nothing instead: then there are none. */
export const picturesIn = (served: unknown) => (Array.isArray(served) ? served.filter(Boolean) : []) as string[];

/** Returns a copy without empty fields: null, undefined, NaN, blank texts and empty lists. 0 and false stay. */
export function dropEmptyFields<T extends object>(record: T): Partial<T> {
  const filled = ([, value]: [string, unknown]) => !Number.isNaN(value) && String(value ?? '').trim() !== '';
  return Object.fromEntries(Object.entries(record).filter(filled)) as Partial<T>;
}

/** `crypto.randomUUID` is missing on pages without https. */
export function newUuid(): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('');
}
