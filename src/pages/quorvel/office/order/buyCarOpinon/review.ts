import type { PurchaseReview } from '#api/delivery';
import type { Code } from '#services/codeDictionaries';

/** Aspects are rated with 1 to 5 stars. Any other value counts as none. */
export const starsOf = (score?: Code | null) => ([1, 2, 3, 4, 5].includes(Number(score)) ? Number(score) : 0);

export function verdictOf(score?: Code | null): { text: string; kind: string } {
  if (Number(score) === 5) {
    return { text: '很棒', kind: 'good' };
  }
  return Number(score) >= 3 ? { text: '一般', kind: 'fair' } : { text: '真差', kind: 'bad' };
}

/** The addresses of the review's pictures, followed by those that the customer added later. */
export const picturesOf = ({ details, data }: PurchaseReview): string[] =>
  [details, ...(data ?? [])].flatMap(part => part?.images ?? []).map(({ path }) => path).filter(Boolean);
