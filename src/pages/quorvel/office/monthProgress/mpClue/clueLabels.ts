import type { MonthClue } from '#api/month';
import { clueTypeLabel, labelOf, options } from '#services/codeDictionaries';

const states = options([70001006, '有效'], [70001003, '无效'], [70001010, '待定']);

export const tagsOf = ({ clueType, clueStatus }: MonthClue): string[] =>
  [clueTypeLabel(clueType), labelOf(states, clueStatus)].filter(tag => tag !== undefined && tag !== '') as string[];

/** A text about the state of a lead, and the style class for its colour. */
export function progressOf(clue: MonthClue): { kind: string; text?: string } {
  switch (clue.clueStatusStr) {
    case '已清洗':
      return { kind: 'washed', text: distributionOf(clue) };
    case '待清洗':
      return { kind: 'to-wash', text: clue.contactByDateStr };
    case '待认领':
      return { kind: 'to-claim', text: clue.issuedDateStr };
    default:
      return { kind: '' };
  }
}

function distributionOf({ saleMan, empMan, custDistributionDateStr }: MonthClue): string {
  const at = custDistributionDateStr ?? '';
  const who = (empMan ?? '') + at;
  return saleMan ? who && `已分配(顾问:${who})` : `未分配(${at})`;
}
