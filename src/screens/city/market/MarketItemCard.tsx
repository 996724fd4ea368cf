/*
 * Draws one row of the market's list as a button: icon, name, a few facts and the price for the
 * current side. Price, lock and price hint are worked out here on each render from the item, the
 * city and the party, while selection belongs to the parent, which gets the raw click event.
 */
import type { MouseEvent } from 'react';
import { quoteMarketBuyPrice, quoteMarketSellPrice, type TradeSide } from '../../../city/marketPrices';
import { getTradePriceIntel, hasTradePriceIntel } from '../../../city/tradeIntel';
import { isSocketableItem } from '../../../crafting/gems';
import { itemDisplayName, itemTypeLabel } from '../../../data/items/labels';
import { isLockedGear } from '../../../data/items/locks';
import type { ItemInstance } from '../../../data/items/types';
import { ItemIcon } from '../../../ui/items/ItemIcon';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { useCity, useParty } from '../cityState';
import { describePriceIntel, marketItemShortText, marketRarity, praiseOf } from './marketWords';

interface Props {
  readonly item: ItemInstance;
  readonly side: TradeSide;
  readonly isSelected: boolean;
  /**
   * Takes the event itself because the parent also uses it to recognise a second tap.
   */
  readonly onSelect: (event: MouseEvent) => void;
}

/** An item in the market's list, with its price. */
export function MarketItemCard({ item, side, isSelected, onSelect }: Props) {
  const city = useCity();
  const party = useParty();
  const price = side === 'BUY' ? quoteMarketBuyPrice(item, city, party) : quoteMarketSellPrice(item, city, party);
  // A lock matters only when selling; on the buying side it is false whatever the item is.
  const isLocked = side === 'SELL' && isLockedGear(item);
  // Gold equal to the price is enough: with 100 gold an item at 100 can be bought and one at 101
  // cannot. When selling, only the lock counts. A false value turns the price red and adds the
  // reason, but the card can still be clicked to see its details.
  const canTrade = side === 'BUY' ? party.gold >= price : !isLocked;
  // Stays undefined for a party without price intel, and the hint below is then left out.
  const intel = hasTradePriceIntel(party) ? getTradePriceIntel(item, price, side, party) : undefined;
  const hint = intel && describePriceIntel(intel, item, price);
  const praise = praiseOf(item);
  return (
    <button
      type="button"
      className="card good-card"
      data-rarity={marketRarity(item)}
      aria-current={isSelected}
      onClick={onSelect}
    >
      <span className="slot">
        <ItemIcon item={item} />
      </span>
      <span className="name">
        <span>{itemDisplayName(item)}</span>
        {praise && <small>★{praise}</small>}
      </span>
      <span className="facts">
        <span>{itemTypeLabel(item.type)}</span>
        {isSocketableItem(item) && (item.socketCount ?? 0) > 0 && <span>◇ {item.socketCount}</span>}
        <span>{marketItemShortText(item, city)}</span>
        {hint && (
          <b className={hint.tone} title={hint.explanation}>
            {hint.text}
          </b>
        )}
      </span>
      <span className="price">
        {!canTrade && <small className="bad">{isLocked ? '已锁定' : '金币不足'}</small>}
        <ResourceAmount id="gold" className={canTrade ? '' : 'bad'}>
          {price}
        </ResourceAmount>
      </span>
    </button>
  );
}
