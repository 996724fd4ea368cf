import type { TradeSide } from '../../../city/marketPrices';
import type { ConsumableSubFilter, MarketTypeFilter } from '../../../city/marketLists';

/** The filters and the page of the market's list. They are kept while the player visits other facilities of the city. */
export interface Browsing {
  readonly side: TradeSide;
  readonly type: MarketTypeFilter;
  readonly kind: ConsumableSubFilter;
  /** From 0. */
  readonly page: number;
}

export const firstPage: Browsing = { side: 'BUY', type: 'ALL', kind: 'ALL', page: 0 };

const pageSize = 6;

export interface Page<T> {
  readonly entries: readonly T[];
  readonly page: number;
  readonly pageCount: number;
}

/** The wanted page, or the last one when the list has become too short for it. */
export function pageOf<T>(items: readonly T[], wanted: number): Page<T> {
  const pageCount = Math.max(1, Math.ceil(items.length / pageSize));
  const page = Math.min(wanted, pageCount - 1);
  return { entries: items.slice(page * pageSize, (page + 1) * pageSize), page, pageCount };
}
