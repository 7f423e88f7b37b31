import { type DealerInfoQuery, getAllocationDealerInfoOne } from '#api/allocation';
import { figure } from '#data/figure';
import { coverWhile } from '../coverWhile';

/** Loads the short name of the user's store, for a new order. */
export function ownName(dealerCode: string, more: Partial<DealerInfoQuery> = {}): () => Promise<string> {
  const dealers = figure(getAllocationDealerInfoOne);
  coverWhile(dealers.busy);
  return async () => {
    await dealers.load({ dealerCode, pageNum: 1, limit: 10, ...more });
    return dealers()?.rows?.[0]?.companySimplename ?? '';
  };
}
