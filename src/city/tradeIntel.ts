import type { ItemInstance } from '../data/items/types';
import { itemTotalValue } from '../people/inventory';
import { origins } from '../world/gen/origins';
import type { Party } from '../world/types';
import { partyPriceFactor, tradeConfig, type TradeSide } from './marketPrices';

/* A band of merchants is shown how good the price of a trade good is. */

export const hasTradePriceIntel = ({ originId, originName }: Party): boolean =>
  origins.some(({ id, name, tradePriceIntel }) => tradePriceIntel === true && (originId ? originId === id : originName === name));

export interface TradePriceIntel {
  /** The price as a multiple of the good's value. */
  readonly currentMultiplier: number;
  /** The price for this band in a city that neither raises nor lowers it. */
  readonly referencePrice: number;
  readonly referenceDeltaPercent: number;
  readonly level: 'FAVORABLE' | 'NEUTRAL' | 'UNFAVORABLE';
  /** Only when selling a good whose purchase price is stored. */
  readonly profitGold?: number;
}

/** `price` is the one that is shown, with any haggling. Undefined for anything but trade goods. */
export function getTradePriceIntel(
  item: ItemInstance,
  price: number,
  side: TradeSide,
  party: Party,
): TradePriceIntel | undefined {
  const value = itemTotalValue(item);
  if (item.type !== 'TRADE_GOOD' || value <= 0) return undefined;
  const base = side === 'BUY' ? tradeConfig.buyBaseMult : tradeConfig.sellBaseMult;
  const referencePrice = Math.max(1, Math.floor(value * base * partyPriceFactor(party, side)));
  const ratio = price / referencePrice;
  const isCheap = ratio <= tradeConfig.intelCheapRatioMax;
  const isDear = ratio >= tradeConfig.intelExpensiveRatioMin;
  const [isGood, isBad] = side === 'BUY' ? [isCheap, isDear] : [isDear, isCheap];
  const paid = side === 'SELL' ? (item.tradePurchasePrice ?? 0) : 0;
  return {
    currentMultiplier: price / value,
    referencePrice,
    referenceDeltaPercent: Math.round((ratio - 1) * 100),
    level: isGood ? 'FAVORABLE' : isBad ? 'UNFAVORABLE' : 'NEUTRAL',
    ...(paid > 0 ? { profitGold: price - paid } : {}),
  };
}
