import { inject } from '@angular/core';
import type { Code } from '../codeDictionaries';
import { PageStack } from './pageStack';

/** Opens a list page for one consultant, whose records the manager may look at but not change. */
export interface ManagerViewParams {
  consultantId: Code;
  consultantName: string;
  salesManagerFlg: true;
}

/**
 * Whose records a list page shows: the consultant's of the manager view, else, under the page's own title, the user's, for
 * whom most requests want no id.
 */
export function managerView(title: string, ownId: Code = ''): { title: string; unionId: Code; salesManagerFlg?: true } {
  const { salesManagerFlg, consultantId = '', consultantName } = inject(PageStack).params as Partial<ManagerViewParams>;
  return salesManagerFlg ? { title: consultantName || title, unionId: consultantId, salesManagerFlg } : { title, unionId: ownId };
}
