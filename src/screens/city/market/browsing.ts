import type { TradeSide } from '../../../city/marketPrices';
import type { ConsumableSubFilter, MarketTypeFilter } from '../../../city/marketLists';

/** Where the player was leafing; the market keeps it while he visits other houses of the city. */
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

/** Lists shrink while one leafs: then it is the last page. */
export function pageOf<T>(items: readonly T[], wanted: number): Page<T> {
  const pageCount = Math.max(1, Math.ceil(items.length / pageSize));
  const page = Math.min(wanted, pageCount - 1);
  return { entries: items.slice(page * pageSize, (page + 1) * pageSize), page, pageCount };
}
