import type { ClueRecord } from '#api/leads';
import { sameCode } from '#services/codeDictionaries';
import { ClueStatus } from '#services/codes';

export const isValid = ({ clueStatus }: ClueRecord): boolean => sameCode(clueStatus, ClueStatus.valid);

/** Who got the customer that a valid lead has become, and when. */
export function distributionOf({ saleMan, empMan, custDistributionDateStr: at }: ClueRecord): string {
  const more = [saleMan && empMan && `顾问:${empMan}`, at].filter(Boolean).join(' ');
  return (saleMan ? '已分配' : '未分配') + (more && `(${more})`);
}
