import type { ActualSalesRow } from '#api/audits';
import { reviewLabel, sameCode } from '#services/codeDictionaries';
import { SaleStatus } from '#services/codes';

/** The labels and buttons of a sale in the list. */
export function controlsOf(sale: ActualSalesRow, tab: string, isLookedAt: boolean) {
  const { actStatus, applyUpdate, isComment, isComplete } = sale;
  if (tab === '1') {
    const rejected = sameCode(applyUpdate, 1);
    return { state: rejected ? '被驳回' : sameCode(applyUpdate, 0) ? '修改审核中' : '', reason: rejected };
  }
  const rejected = sameCode(actStatus, SaleStatus.rejected);
  return {
    state: rejected ? '被驳回' : '',
    review: reviewLabel(isComment),
    next: isLookedAt ? '' : isComplete ? '修改' : isComplete === false && !rejected ? '完善' : '',
  };
}

/** Whether the buyer's identity has been checked, so that the form must not change it. */
export const isIdentified = ({ actStatus }: ActualSalesRow) => SaleStatus.identified.some(code => sameCode(actStatus, code));
