import { useState } from 'react';
import { cityFacilitiesById } from '../../../city/facilities';
import { consumableSubFilters, filterMarketItems, marketTypeFilters } from '../../../city/marketLists';
import { buyMarketItem, getPurchaseQuote, getSaleQuote, listGoods, sellInventoryItem } from '../../../city/trade';
import { isEquipmentItem } from '../../../data/items/locks';
import type { ItemInstance } from '../../../data/items/types';
import { onUseMarketRefreshAd } from '../../../game/placements';
import { onTutorialEvent } from '../../../game/tutorialEvents';
import { countInventorySlots, getInventoryCapacity } from '../../../people/inventory';
import { IconGlyph } from '../../../ui/IconGlyph';
import { perform, useCity, useParty } from '../cityState';
import { RefreshButton } from '../RefreshButton';
import { pageOf, type Browsing } from './browsing';
import { BulkSale } from './BulkSale';
import { MarketItemCard } from './MarketItemCard';
import { MarketItemDetail } from './MarketItemDetail';

interface Props {
  readonly browsing: Browsing;
  readonly onBrowse: (browsing: Browsing) => void;
  readonly onReforge: (itemId: string) => void;
}

const sides = [
  ['BUY', '货物供应'],
  ['SELL', '出售物资'],
] as const;

export function MarketView({ browsing, onBrowse, onReforge }: Props) {
  const city = useCity();
  const party = useParty();
  const { side, type, kind } = browsing;
  const [picked, setPicked] = useState<ItemInstance | null>(null);
  const browse = (change: Partial<Browsing>) => {
    onBrowse({ ...browsing, page: 0, ...change });
    if (!('page' in change)) setPicked(null);
  };

  const stock = side === 'BUY' ? listGoods(party, city) : party.inventory;
  const shown = filterMarketItems(stock, type, kind);
  const { entries, page, pageCount } = pageOf(shown, browsing.page);
  // many goods of a market are alike, id and all; the band's things each have their own, but are made anew with every change
  const selected = picked && (side === 'BUY' ? stock.find((item) => item === picked) : stock.find(({ id }) => id === picked.id));

  const trade = (item: ItemInstance) => {
    const done = perform(
      (party, city) => (side === 'BUY' ? buyMarketItem(party, city, item) : sellInventoryItem(party, city, item.id)),
      '交易失败',
    );
    if (done) setPicked(null);
    if (done && side === 'BUY' && isEquipmentItem(item)) onTutorialEvent('MARKET_BUY_EQUIPMENT');
  };

  return (
    <div className="panes market">
      <section className="stall">
        <header className="bar">
          <h2 className="label">市集货单</h2>
          <div className="tabs" role="tablist">
            {sides.map(([each, label]) => (
              <button
                key={each}
                type="button"
                role="tab"
                className="tab"
                aria-selected={each === side}
                onClick={() => browse({ side: each })}
              >
                {label}
              </button>
            ))}
          </div>
          <span className="label count">
            {side === 'BUY'
              ? `${stock.length} 件货物`
              : `背包 ${countInventorySlots(party.inventory)}/${getInventoryCapacity(party)}`}
          </span>
          {side === 'BUY' ? (
            <RefreshButton placement="MARKET_REFRESH" refresh={onUseMarketRefreshAd} />
          ) : (
            <BulkSale onSold={() => setPicked(null)} />
          )}
        </header>
        <div className="chips" role="group" aria-label="种类">
          {marketTypeFilters.map(({ key, label }) => (
            <button
              key={key}
              type="button"
              className="chip"
              aria-pressed={key === type}
              onClick={() => browse({ type: key, ...(key !== 'CONSUMABLE' && { kind: 'ALL' }) })}
            >
              {label}
            </button>
          ))}
        </div>
        {type === 'CONSUMABLE' && (
          <div className="chips" role="group" aria-label="消耗品">
            {consumableSubFilters.map(({ key, label }) => (
              <button key={key} type="button" className="chip" aria-pressed={key === kind} onClick={() => browse({ kind: key })}>
                {label} {filterMarketItems(stock, 'CONSUMABLE', key).length}
              </button>
            ))}
          </div>
        )}
        <div className="goods scroll">
          {entries.map((item, place) => (
            <MarketItemCard
              key={`${side} ${place} ${item.id}`}
              item={item}
              side={side}
              isSelected={item === selected}
              onSelect={() => setPicked(item)}
              onTrade={() => trade(item)}
            />
          ))}
          {entries.length === 0 && (
            <p className="nothing">
              {side === 'BUY' ? '已被抢购一空' : '行囊空空如也'}
              <small>{side === 'BUY' ? '下次来或许会有新货' : '先去买些装备吧'}</small>
            </p>
          )}
        </div>
        <footer className="pager">
          <button type="button" className="btn" disabled={page === 0} onClick={() => browse({ page: page - 1 })}>
            上一页
          </button>
          <span className="label">
            第 {page + 1} / {pageCount} 页 · {shown.length} 件
          </span>
          <button type="button" className="btn" disabled={page === pageCount - 1} onClick={() => browse({ page: page + 1 })}>
            下一页
          </button>
        </footer>
      </section>
      <div className="sheet" data-open={Boolean(selected)}>
        {selected ? (
          <MarketItemDetail
            item={selected}
            side={side}
            quote={side === 'BUY' ? getPurchaseQuote(party, city, selected) : getSaleQuote(party, city, selected)}
            onTrade={() => trade(selected)}
            onReforge={onReforge}
          />
        ) : (
          <section className="panel pane">
            <p className="nothing">
              <IconGlyph icon={cityFacilitiesById.get('MARKET')!.icon} size={64} />
              从列表中选择一件物品
              <small>查看详情或进行交易</small>
              <small>双击可直接交易</small>
            </p>
          </section>
        )}
      </div>
    </div>
  );
}
