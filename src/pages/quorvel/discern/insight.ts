import { Injectable, signal } from '@angular/core';
import type { InsightQuery } from '#api/insight';
import { storedStoreList } from '#services/session/sessionStore';

/** What the sections of the insight page share. */
@Injectable()
export class Insight {
  readonly dealerCodeListStr = (storedStoreList() ?? []).map(({ code }) => code).join();
  /** Sections add their own fields. Every section sends all of them. */
  readonly params: InsightQuery = { dealerCodes: this.dealerCodeListStr, channels: '', warehouse: [], series: '', type: 1, sellingType: 1 };
  /** 1 sales, 2 stock, 3 the store's operation, 4 its customers, to which no tab leads yet. */
  readonly tabIndex = signal(1);
}

/** A part of the insight page. The page loads all of them together. */
export interface InsightSection {
  load(): void;
}

export const TOO_OFTEN = '查询过于频繁，请稍候!';
