import type { Code } from '../codeDictionaries';

/** Opens a list page for one consultant, whose records the manager may look at but not change; else the list is the user's own. */
export interface ManagerViewParams {
  consultantId?: Code;
  consultantName?: string;
  salesManagerFlg?: true;
}

/**
 * Whose records a list page shows: the consultant's of the manager view, else, under the page's own title, the user's, for
 * whom most requests want no id.
 */
export function managerView(params: ManagerViewParams, title: string, ownId: Code = ''): { title: string; unionId: Code; salesManagerFlg?: true } {
  const { salesManagerFlg, consultantId = '', consultantName } = params;
  return salesManagerFlg ? { title: consultantName || title, unionId: consultantId, salesManagerFlg } : { title, unionId: ownId };
}
