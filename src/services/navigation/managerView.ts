import type { Code } from '../codeDictionaries';

/** With these a manager opens a list page for one consultant, whose records can then be viewed but not changed. */
export interface ManagerViewParams {
  consultantId?: Code;
  consultantName?: string;
  salesManagerFlg?: true;
}

/**
 * Title and user id for a list page: those of the consultant whom a manager is viewing, else the page's own title and `ownId`.
 * That is empty by default, since most requests take a missing id for the user's own.
 */
export function managerView(params: ManagerViewParams, title: string, ownId: Code = ''): { title: string; unionId: Code; salesManagerFlg?: true } {
  const { salesManagerFlg, consultantId = '', consultantName } = params;
  return salesManagerFlg ? { title: consultantName || title, unionId: consultantId, salesManagerFlg } : { title, unionId: ownId };
}
