/*
 * Provides the controls around the list and keeps no state itself. Each control reports the fields
 * it changes, and the parent merges them into the browsing state and returns it as props. The
 * header and the filters work on the whole stock of the side, while the pager gets a page that is
 * already cut.
 */
import { consumableSubFilters, filterMarketItems, marketTypeFilters } from '../../../city/marketLists';
import type { ItemInstance } from '../../../data/items/types';
import { onUseMarketRefreshAd } from '../../../game/placements';
import { countInventorySlots, getInventoryCapacity } from '../../../people/inventory';
import { showInStrip } from '../../../ui/strips';
import { Tabs } from '../../../ui/Tabs';
import { useParty } from '../cityState';
import { RefreshButton } from '../RefreshButton';
import type { Browsing, Page } from './browsing';
import { BulkSale } from './BulkSale';

/* The controls around the list of goods: buying or selling, filters, and pages. */

interface Props {
  readonly browsing: Browsing;
  readonly stock: readonly ItemInstance[];
  /**
   * Takes only the changed fields; the page need not be sent, as the parent resets it.
   */
  readonly onBrowse: (change: Partial<Browsing>) => void;
}

/**
 * `as const` keeps the ids as the literal types BUY and SELL instead of string, as the browsing
 * side requires.
 */
const sides = [
  { id: 'BUY', label: '货物供应' },
  { id: 'SELL', label: '出售物资' },
] as const;

/**
 * When selling, the stock is the party's inventory, so it is counted in slots against the
 * capacity; when buying, the entries are simply counted. Bulk sale is offered only on the selling
 * side.
 */
export function StallHead({ browsing: { side }, stock, onBrowse, onSold }: Props & { readonly onSold: () => void }) {
  const party = useParty();
  const isSelling = side === 'SELL';
  return (
    <header className="bar">
      <h2 className="label">市集货单</h2>
      <Tabs tabs={sides} chosen={side} onChoose={(each) => onBrowse({ side: each })} />
      <span className="label count">
        {isSelling ? `背包 ${countInventorySlots(stock)}/${getInventoryCapacity(party)}` : `${stock.length} 件货物`}
      </span>
      <RefreshButton placement="MARKET_REFRESH" refresh={onUseMarketRefreshAd} />
      {isSelling && <BulkSale onSold={onSold} />}
    </header>
  );
}

/**
 * Choosing any type but consumables sets kind back to ALL, so that no sub-filter stays in force
 * while its row of chips is hidden. Pressing the consumables chip again keeps the chosen kind. The
 * numbers on the sub-filters are counted over the whole stock, not over the current page.
 */
export const Filters = ({ browsing: { type, kind }, stock, onBrowse }: Props) => (
  <>
    <div className="chips" role="group" aria-label="种类">
      {marketTypeFilters.map(({ key, label }) => (
        <button
          key={key}
          type="button"
          className="chip"
          aria-pressed={key === type}
          ref={key === type ? showInStrip : undefined}
          onClick={() => onBrowse(key === 'CONSUMABLE' ? { type: key } : { type: key, kind: 'ALL' })}
        >
          {label}
        </button>
      ))}
    </div>
    {type === 'CONSUMABLE' && (
      <div className="chips" role="group" aria-label="消耗品">
        {consumableSubFilters.map(({ key, label }) => (
          <button key={key} type="button" className="chip" aria-pressed={key === kind} onClick={() => onBrowse({ kind: key })}>
            {label} {filterMarketItems(stock, 'CONSUMABLE', key).length}
          </button>
        ))}
      </div>
    )}
  </>
);

interface PagerProps {
  readonly page: Page<ItemInstance>;
  /**
   * The length of the filtered list over all pages, not the number of entries on this one.
   */
  readonly count: number;
  readonly onLeaf: (page: number) => void;
}

/**
 * Pages count from 0 inside and from 1 on screen. An empty list still has one page, so it reads 第
 * 1 / 1 页 and both buttons are disabled.
 */
export const Pager = ({ page: { page, pageCount }, count, onLeaf }: PagerProps) => (
  <footer className="pager">
    <button type="button" className="btn" disabled={page === 0} onClick={() => onLeaf(page - 1)}>
      上一页
    </button>
    <span className="label">
      第 {page + 1} / {pageCount} 页 · {count} 件
    </span>
    <button type="button" className="btn" disabled={page === pageCount - 1} onClick={() => onLeaf(page + 1)}>
      下一页
    </button>
  </footer>
);
