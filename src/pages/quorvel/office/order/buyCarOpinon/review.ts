import type { PurchaseReview } from '#api/delivery';
import type { Code } from '#services/codeDictionaries';

/** Aspects are rated with whole stars; any other value has none. */
export const starsOf = (score?: Code | null) => ([1, 2, 3, 4, 5].includes(Number(score)) ? Number(score) : 0);

export function verdictOf(score?: Code | null): { text: string; kind: string } {
  if (Number(score) === 5) {
    return { text: '很棒', kind: 'good' };
  }
  return Number(score) >= 3 ? { text: '一般', kind: 'fair' } : { text: '真差', kind: 'bad' };
}

/** The addresses of the review's own pictures, and then of those that were added later. */
export const picturesOf = ({ details, data }: PurchaseReview): string[] =>
  [details, ...(data ?? [])].flatMap(part => part?.images ?? []).map(({ path }) => path).filter(Boolean);
