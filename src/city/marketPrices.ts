import { getIncomeMultiplier } from '../data/difficulty';
import type { ItemInstance } from '../data/items/types';
import { getPerkEffectValue } from '../data/perks';
import { from, number } from '../data/table/schema';
import { readSettings } from '../data/table/settings';
import { itemTotalValue } from '../people/inventory';
import { biomeTradeSupply, getMarketState, type TradeSupplyEntry } from '../world/gen/tradeTables';
import { relationPriceMultiplier } from '../world/sim/nations';
import type { City, Party } from '../world/types';

/* What a city asks and what it pays. No price is stored: each follows from the item, the city and the band. */

export const tradeConfig = readSettings('trade_config', {
  buyBaseMult: from('trade_buy_base_mult', number(1.2)),
  sellBaseMult: from('trade_sell_base_mult', number(1)),
  intelCheapRatioMax: from('trade_intel_cheap_ratio_max', number(0.85)),
  intelExpensiveRatioMin: from('trade_intel_expensive_ratio_min', number(1.15)),
});

/** Factors on the value of items other than trade goods: for buying, and for selling. */
const markup = 1.5;
const sellShare = 0.5;

/** Factor by factor, in the given order: prices are rounded down, and floating point shows there. */
const product = (factors: readonly number[]): number => factors.reduce((price, factor) => price * factor);

export const getDurabilityRatio = ({ durability, maxDurability }: ItemInstance): number =>
  maxDurability > 0 ? durability / maxDurability : 1;

/** Goods from old saves have only their own id, with the good's somewhere inside. */
export function tradeGoodIdOf({ type, tradeGoodId, id }: ItemInstance): string | undefined {
  return type === 'TRADE_GOOD' ? tradeGoodId || (/tg_\w+/i.exec(id)?.[0] ?? id) : undefined;
}

/** How common the good is in the city's biome. */
export const getTradeSupply = (city: City, item: ItemInstance): TradeSupplyEntry | undefined =>
  biomeTradeSupply.get(city.biome)?.get(tradeGoodIdOf(item) ?? '');

export type TradeSide = 'BUY' | 'SELL';

const cityFactor = ({ priceModifier }: City): number => priceModifier || 1;

/** The factor that the band's origin puts on prices. */
export const partyPriceFactor = (party: Party, side: TradeSide): number =>
  (side === 'BUY' ? party.marketBuyPriceMultiplier : party.marketSellPriceMultiplier) ?? 1;

const relationFactor = (party: Party, { faction }: City, side: TradeSide): number =>
  relationPriceMultiplier(party, faction, side === 'BUY' ? 'buy' : 'sell');

function tradeGoodPrice(item: ItemInstance, city: City, party: Party, side: TradeSide): number {
  const { buyMult, sellMult } = getMarketState(city.state);
  const price = product([
    itemTotalValue(item),
    side === 'BUY' ? tradeConfig.buyBaseMult : tradeConfig.sellBaseMult,
    getDurabilityRatio(item),
    cityFactor(city),
    partyPriceFactor(party, side),
    getTradeSupply(city, item)?.priceMult ?? 1,
    side === 'BUY' ? buyMult : sellMult,
    relationFactor(party, city, side),
  ]);
  return Math.floor(price);
}

function captivePrice(item: ItemInstance, city: City, party: Party, side: TradeSide): number {
  const factors = [itemTotalValue(item), cityFactor(city), partyPriceFactor(party, side), relationFactor(party, city, side)];
  return Math.floor(product(factors));
}

/** What the city asks, before any haggling. */
export function getBuyPrice(item: ItemInstance, city: City, party: Party): number {
  if (item.type === 'TRADE_GOOD') return tradeGoodPrice(item, city, party, 'BUY');
  if (item.type === 'CAPTIVE') return captivePrice(item, city, party, 'BUY');
  const price = product([
    item.marketBaseBuyPrice || itemTotalValue(item) * markup,
    getDurabilityRatio(item),
    cityFactor(city),
    partyPriceFactor(party, 'BUY'),
    relationFactor(party, city, 'BUY'),
  ]);
  return Math.floor(price);
}

/** What the city pays, before any haggling. For a trade good that is always less than it costs there. */
export function getMarketSellPrice(item: ItemInstance, city: City, party: Party): number {
  if (item.type === 'TRADE_GOOD') {
    return Math.min(tradeGoodPrice(item, city, party, 'SELL'), Math.max(0, tradeGoodPrice(item, city, party, 'BUY') - 1));
  }
  if (item.type === 'CAPTIVE') return captivePrice(item, city, party, 'SELL');
  const factors = [itemTotalValue(item), sellShare, getDurabilityRatio(item), cityFactor(city)];
  return Math.floor(product([...factors, relationFactor(party, city, 'SELL')]));
}

const hagglerPerk = 'bg_social_bargain';

/** Once a day the band gets a better price, if a member who travels along has the perk. */
export const isBargainAvailable = ({ day, lastBargainDay, mercenaries }: Party): boolean =>
  lastBargainDay !== Math.floor(day) &&
  mercenaries.some(({ perks, stationedStrongholdId }) => !stationedStrongholdId && perks.includes(hagglerPerk));

export const spendBargain = (party: Party): Party =>
  isBargainAvailable(party) ? { ...party, lastBargainDay: Math.floor(party.day) } : party;

export function applyBargain(price: number, party: Party, side: TradeSide): number {
  if (!isBargainAvailable(party)) return price;
  const bonus = getPerkEffectValue(hagglerPerk, 'priceBonus');
  return Math.max(1, Math.floor(price * (side === 'BUY' ? 1 - bonus : 1 + bonus)));
}

/** What the player sees and pays. */
export const quoteMarketBuyPrice = (item: ItemInstance, city: City, party: Party): number =>
  applyBargain(getBuyPrice(item, city, party), party, 'BUY');

/** What the player sees and gets. Bulk sales are made without haggling. */
export function quoteMarketSellPrice(item: ItemInstance, city: City, party: Party, withBargain = true): number {
  const offer = getMarketSellPrice(item, city, party);
  const price = withBargain ? applyBargain(offer, party, 'SELL') : offer;
  return item.type === 'TRADE_GOOD' ? price : Math.floor(price * getIncomeMultiplier(party.difficulty));
}
