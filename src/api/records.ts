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
