/*
 * Puts the market together: the list with its filters and pages on one side, the sheet of the
 * selected item on the other. The stock of the current side is filtered, then cut into a page, and
 * the cards are drawn from that page. Filters and page live in the parent and change through
 * onBrowse, while the picked item is local state. A trade can start from the sheet's button or
 * from a second tap on a card, and both go through the same function.
 */
import './market.css';
import { useState } from 'react';
import { cityFacilitiesById } from '../../../city/facilities';
import { filterMarketItems } from '../../../city/marketLists';
import { buyMarketItem, getPurchaseQuote, getSaleQuote, listGoods, sellInventoryItem } from '../../../city/trade';
import { isEquipmentItem } from '../../../data/items/locks';
import type { ItemInstance } from '../../../data/items/types';
import { onTutorialEvent } from '../../../game/tutorialEvents';
import { IconGlyph } from '../../../ui/IconGlyph';
import { onSecondTap } from '../../../ui/secondTap';
import { perform, useCity, useParty } from '../cityState';
import { pageOf, type Browsing } from './browsing';
import { MarketItemCard } from './MarketItemCard';
import { MarketItemDetail } from './MarketItemDetail';
import { Filters, Pager, StallHead } from './Stall';

interface Props {
  readonly browsing: Browsing;
  /**
   * Expects the complete state. The controls of the stall send partial changes, which `browse`
   * merges before calling this.
   */
  readonly onBrowse: (browsing: Browsing) => void;
  readonly onReforge: (itemId: string) => void;
}

export function MarketView({ browsing, onBrowse, onReforge }: Props) {
  const city = useCity();
  const party = useParty();
  const { side, type, kind } = browsing;
  const isBuying = side === 'BUY';
  const stock = isBuying ? listGoods(party, city) : party.inventory;
  const shown = filterMarketItems(stock, type, kind);
  // Only the displayed page is limited to the list's length; browsing.page itself is not written
  // back.
  const page = pageOf(shown, browsing.page);

  // Holds the record as it was when tapped. Read `selected` instead, which is looked up in the
  // current stock and becomes undefined once the item is gone.
  const [picked, setPicked] = useState<ItemInstance | null>(null);
  // goods of a market may share an id, so records are compared; the band's items have unique ids, but become new records with each change
  const selected = stock.find((item) => (isBuying ? item === picked : item.id === picked?.id));

  // A new side or filter gives a different list, so the old page number and selection are dropped.
  // Turning a page bypasses this function and therefore keeps the selection.
  const browse = (change: Partial<Browsing>) => {
    onBrowse({ ...browsing, ...change, page: 0 });
    setPicked(null);
  };
  const trade = (item: ItemInstance) => {
    // Buying passes the record itself because an id may not be unique among goods, while an id is
    // enough for the band's own items.
    const done = isBuying ? buy(item) : perform((now, here) => sellInventoryItem(now, here, item.id), '交易失败');
    // After a failed trade the selection stays, so the player still sees the item.
    if (done) setPicked(null);
  };
  // The first text is the message for an empty list, the second a smaller line below it. On the
  // selling side, a stock with items means that the filters hide them all, and only a truly empty
  // bag leads to the advice to buy.
  const [nothing, advice] = isBuying
    ? ['已被抢购一空', '下次来或许会有新货']
    : stock.length > 0
      ? ['行囊中没有这类物品', '']
      : ['行囊空空如也', '先去买些装备吧'];
  // Computed from the current party and city on each render, so it follows changes in gold.
  const quote = selected && (isBuying ? getPurchaseQuote(party, city, selected) : getSaleQuote(party, city, selected));

  return (
    <div className="panes market">
      <section className="stall">
        <StallHead browsing={browsing} stock={stock} onBrowse={browse} onSold={() => setPicked(null)} />
        <Filters browsing={browsing} stock={stock} onBrowse={browse} />
        <div className="goods scroll">
          {page.entries.map((item, place) => (
            <MarketItemCard
              key={`${side} ${place} ${item.id}`}
              item={item}
              side={side}
              isSelected={item === selected}
              onSelect={(event) => {
                // Trades the item of this card directly, so it does not depend on which item is
                // selected.
                onSecondTap(event, () => trade(item));
                setPicked(item);
              }}
            />
          ))}
          {shown.length === 0 && (
            <p className="nothing">
              {nothing}
              <small>{advice}</small>
            </p>
          )}
        </div>
        <Pager page={page} count={shown.length} onLeaf={(next) => onBrowse({ ...browsing, page: next })} />
      </section>
      <div className="sheet" data-open={selected !== undefined}>
        {selected && quote ? (
          <MarketItemDetail item={selected} side={side} quote={quote} onTrade={() => trade(selected)} onReforge={onReforge} />
        ) : (
          shown.length > 0 && <NothingPicked />
        )}
      </div>
    </div>
  );
}

/**
 * Reports the tutorial event only after a successful purchase of equipment; other goods do not
 * count. The result is returned so that the caller can clear the selection.
 */
function buy(item: ItemInstance) {
  const done = perform((party, city) => buyMarketItem(party, city, item), '交易失败');
  if (done && isEquipmentItem(item)) onTutorialEvent('MARKET_BUY_EQUIPMENT');
  return done;
}

const NothingPicked = () => (
  <section className="panel pane">
    <p className="nothing">
      <IconGlyph icon={cityFacilitiesById.get('MARKET')!.icon} size={64} />
      从列表中选择一件物品
      <small>查看详情或进行交易</small>
      <small>双击可直接交易</small>
    </p>
  </section>
);
