/*
 * Quotes and carries out trades between a band and a city's market. Each quote works out a price
 * and the first reason against the deal, and the matching action asks for that same quote again
 * before it changes anything, so what was shown and what is done follow one set of rules. Nothing
 * is modified in place: actions return new party and city objects that the caller has to store.
 * Bulk sales by rarity take a separate path, with their own pricing and refusals.
 */
import { isPlayerObtainable } from '../data/items/catalogue';
import { itemDisplayName } from '../data/items/labels';
import { isLockedGear, unlockedEquipmentOfRarity } from '../data/items/locks';
import { withoutInventoryItems } from '../data/items/ownedItems';
import { isRarityAllowedFor, rarityLabel, rarityOptionsFor, type RarityRule } from '../data/items/rarity';
import type { ItemInstance, Rarity } from '../data/items/types';
import { firstRefusal, refuse } from '../data/refusals';
import { addItemToParty, blueprintIdOf, type AddItemResult } from '../people/inventory';
import type { City, Party } from '../world/types';
import { quoteMarketBuyPrice, quoteMarketSellPrice, spendBargain } from './marketPrices';

/* Buying and selling on a city's market. What the band sells can't be bought back. */

export interface TradeQuote {
  readonly price: number;
  readonly canTrade: boolean;
  readonly reason?: string;
}

/**
 * A missing reason is the sole sign that a trade may go ahead; canTrade is derived from it, so the
 * two can't disagree.
 */
const quoteOf = (price: number, reason: string | undefined): TradeQuote => ({ price, canTrade: reason === undefined, reason });

/**
 * A band without a list of unlocked blueprints counts as knowing none.
 */
export const isKnownBlueprint = ({ unlockedBlueprintIds = [] }: Party, item: ItemInstance): boolean =>
  item.type === 'BLUEPRINT' && unlockedBlueprintIds.includes(blueprintIdOf(item));

/** What the market shows to this band. */
export const listGoods = (party: Party, city: City): ItemInstance[] =>
  city.market.filter((item) => isPlayerObtainable(item) && !isKnownBlueprint(party, item));

const noPlace = { blueprint_already_unlocked: '已习得该图谱，无需重复购买', inventory_full: '背包已满，无法购买该物品！' };

/**
 * The refusals in getPurchaseQuote are built eagerly, so this also runs for an item that was
 * accepted, and a result without failureReason has to be tolerated.
 */
const refusalOf = ({ failureReason }: AddItemResult): string => (failureReason ? noPlace[failureReason] : '');

/** `item` is the market's own record: many of its goods are alike and share their ids. */
export function getPurchaseQuote(party: Party, city: City, item: ItemInstance): TradeQuote {
  const price = quoteMarketBuyPrice(item, city, party);
  // A trial run: adding the item to the band shows whether there is room for it, and only the
  // outcome is read here. The resulting party is dropped, and buyMarketItem adds the item again
  // after payment.
  const received = addItemToParty(party, item);
  // Order decides which message wins when several apply. Gold equal to the price is enough: 100
  // gold buys a good at 100 and leaves 0.
  const reason = firstRefusal([
    [!city.market.includes(item), '此货已不在市上'],
    [!isPlayerObtainable(item), '该物品不可购买'],
    [party.gold < price, '金币不足！'],
    [!received.added, refusalOf(received)],
  ]);
  return quoteOf(price, reason);
}

/**
 * Store both halves together. Keeping only nextParty would leave the good on the market as well as
 * with the band.
 */
export interface Purchase {
  readonly nextParty: Party;
  readonly nextCity: City;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function buyMarketItem(party: Party, city: City, item: ItemInstance): Purchase {
  const { price, reason } = getPurchaseQuote(party, city, item);
  refuse(reason);
  // A trade good remembers what was paid, on a copy. Bought at 120 and later offered at 150, it
  // lets getTradePriceIntel report a profit of 30.
  const bought = item.type === 'TRADE_GOOD' ? { ...item, tradePurchasePrice: price } : item;
  // The price was quoted before spendBargain, so the haggling counts for this purchase and is used
  // up by it.
  const received = addItemToParty({ ...spendBargain(party), gold: party.gold - price }, bought);
  // indexOf compares records, not ids, so exactly one of several like goods leaves the market. The
  // quote has already refused an item that isn't listed; otherwise the index -1 would remove the
  // last good instead.
  const nextCity = { ...city, market: city.market.toSpliced(city.market.indexOf(item), 1) };
  return { nextParty: received.party, nextCity, message: purchaseMessage(item, received) };
}

const supplyNames: Readonly<Record<string, string>> = { food: '粮食', medicine: '医药', repairSupplies: '修甲材料' };

function purchaseMessage(item: ItemInstance, { target, amount }: AddItemResult): string {
  const name = itemDisplayName(item);
  if (target === 'blueprints') return `习得图谱：${name}`;
  // Undefined for targets that aren't supplies, which then get the plain message without an
  // amount.
  const supply = supplyNames[target];
  return supply ? `购买了 ${name}（${supply} +${amount}）` : `购买了 ${name}`;
}

/**
 * Doesn't check that the band owns the item; sellInventoryItem does so by looking it up first.
 */
export function getSaleQuote(party: Party, city: City, item: ItemInstance): TradeQuote {
  const price = quoteMarketSellPrice(item, city, party);
  // A price of NaN or infinity is refused because it would otherwise be added to the band's gold.
  const reason = firstRefusal([
    [isLockedGear(item), '装备已锁定，无法出售'],
    [!Number.isFinite(price), '售价异常，无法出售'],
  ]);
  return quoteOf(price, reason);
}

export interface Sale {
  readonly nextParty: Party;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function sellInventoryItem(party: Party, city: City, itemId: string): Sale {
  const item = party.inventory.find(({ id }) => id === itemId);
  if (!item) throw new Error('该物品已不在背包中');
  const { price, reason } = getSaleQuote(party, city, item);
  refuse(reason);
  const nextParty = { ...withoutInventoryItems(spendBargain(party), [itemId]), gold: party.gold + price };
  return { nextParty, message: `出售了 ${itemDisplayName(item)} (+${price})` };
}

/**
 * Prices each item separately and adds them up, so 12, 12 and 30 give 54, and no items give 0.
 */
const bulkPrice = (items: readonly ItemInstance[], city: City, party: Party): number =>
  items.reduce((sum, item) => sum + quoteMarketSellPrice(item, city, party, false), 0);

export interface BulkSaleTier extends RarityRule {
  readonly count: number;
  readonly gold: number;
}

/** What one press would sell of each rarity, and for how much. */
export const listBulkSaleTiers = (party: Party, city: City): BulkSaleTier[] =>
  rarityOptionsFor('SELL').map((rule) => {
    // The same selection and pricing as in sellAllOfRarity, so the announced count and gold hold
    // as long as party and city stay the same. Rarities with nothing to sell remain listed with a
    // count of 0.
    const items = unlockedEquipmentOfRarity(party, rule.rarity);
    return { ...rule, count: items.length, gold: bulkPrice(items, city, party) };
  });

/** Doesn't use up the day's haggling. */
export function sellAllOfRarity(party: Party, city: City, rarity: Rarity): Sale {
  const items = unlockedEquipmentOfRarity(party, rarity);
  refuse(
    firstRefusal([
      [!isRarityAllowedFor('SELL', rarity), '该品质不支持一键卖出'],
      [items.length === 0, '没有可卖出的该品质装备'],
    ]),
  );
  const gold = bulkPrice(items, city, party);
  const itemIds = items.map(({ id }) => id);
  return {
    nextParty: { ...withoutInventoryItems(party, itemIds), gold: party.gold + gold },
    message: `已一键卖出${rarityLabel(rarity)}装备 ${items.length} 件 (+${gold})`,
  };
}
