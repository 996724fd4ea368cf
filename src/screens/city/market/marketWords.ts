/*
 * Turns an item, its city and its price figures into the short texts and tones shown in the
 * market. Rarity comes first from the item itself and otherwise from its total value, and the
 * praise word is looked up from that result. The short text is picked by item type, with trade
 * goods also asking the city about supply. The price hint works only from figures that its caller
 * passes in. Nothing here keeps state between calls.
 */
import type { TradePriceIntel } from '../../../city/tradeIntel';
import { getTradeSupply } from '../../../city/marketPrices';
import { rarityLabel } from '../../../data/items/rarity';
import type { ItemInstance, Rarity } from '../../../data/items/types';
import { isCaptiveItem } from '../../../people/captives';
import { itemTotalValue, stackCount } from '../../../people/inventory';
import type { City } from '../../../world/types';

/* How the market describes items. */

const worthOf: readonly (readonly [value: number, rarity: Rarity])[] = [
  [2500, 'LEGENDARY'],
  [1200, 'EPIC'],
  [500, 'RARE'],
  [100, 'UNCOMMON'],
];

/** The item's rarity. Items without one, such as trade goods, get one by their value. */
export const marketRarity = (item: ItemInstance): Rarity =>
  item.rarity || (worthOf.find(([value]) => itemTotalValue(item) >= value)?.[1] ?? 'COMMON');

/**
 * COMMON and UNCOMMON have no entry, so they get no praise. UNIQUE can come only from the item's
 * own rarity, because the value table stops at LEGENDARY.
 */
const praises: Partial<Record<Rarity, string>> = { RARE: '精品', EPIC: '珍品', LEGENDARY: '传世', UNIQUE: '传世红装' };

/**
 * An item without a rarity and worth 1200 in total counts as EPIC and gives 珍品; at 499 it is
 * UNCOMMON and gives undefined, so callers must handle a missing word.
 */
export const praiseOf = (item: ItemInstance): string | undefined => praises[marketRarity(item)];

type Words = Readonly<Record<string, string>>;

const supplyLabels: Words = { PRODUCE: '本地特产', DEMAND: '稀缺货物', NORMAL: '常规货源' };

/**
 * The default covers an omitted type only. A new supply type needs its own entry in supplyLabels,
 * or there is no text for it.
 */
export const tradeSupplyLabel = (supplyType = 'NORMAL'): string => supplyLabels[supplyType]!;

const supplies: Words = { FOOD: '粮食', MEDICINE: '医药', REPAIR_KIT: '修甲材料' };
const materials: Words = { metal: '锻造金属', leather: '筋皮材料', wood: '制具木料' };

/**
 * What the city says about supply wins; the item's subtype decides only when the city has no
 * supply record for it.
 */
function tradeGoodText(item: ItemInstance, city: City): string {
  const supply = getTradeSupply(city, item);
  if (supply) return tradeSupplyLabel(supply.supplyType);
  return item.subType === 'LUXURY' ? '奢侈货物' : '日用货物';
}

function materialText(item: ItemInstance): string {
  const count = stackCount(item);
  // A single piece shows no count: three pieces of wood give 制具木料 x3, one gives 制具木料. An unlisted
  // or absent theme falls back to 异材.
  return `${materials[item.materialTheme ?? ''] ?? '异材'}${count > 1 ? ` x${count}` : ''}`;
}

/** The most important fact about an item, in a few characters. */
export function marketItemShortText(item: ItemInstance, city: City): string {
  const { type, subType = '', effectValue, damage, durability, maxDurability, defenseBonus } = item;
  // The checks run from specific to general and the first match wins. A consumable whose subtype
  // is not in supplies is not finished here but falls through to the checks below.
  if (type === 'CONSUMABLE' && supplies[subType]) return `${supplies[subType]} +${effectValue}`;
  if (type === 'TRADE_GOOD') return tradeGoodText(item, city);
  if (type === 'MATERIAL') return materialText(item);
  if (type === 'BLUEPRINT') return `${rarityLabel(item.rarity)} 图谱`;
  if (isCaptiveItem(item)) return `${item.captive.character.background} · ${item.captive.character.name}`;
  if (damage) return `伤害 ${damage.join('-')}`;
  // Reached only by items without damage, so a weapon with damage shows that instead of its wear.
  // A maximum of 1 or less is not worth showing and leads on to the defence bonus.
  if (maxDurability > 1) return `耐久 ${durability}`;
  return defenseBonus ? `防御 +${defenseBonus}` : '';
}

export interface PriceHint {
  readonly text: string;
  readonly tone: 'good' | 'bad' | 'label';
  readonly explanation: string;
}

const tones = { FAVORABLE: 'good', UNFAVORABLE: 'bad', NEUTRAL: 'label' } as const;

/** The hint beside a price: the profit if the purchase price is known, else the difference from the standard price. */
export function describePriceIntel(intel: TradePriceIntel, item: ItemInstance, price: number): PriceHint {
  const { profitGold, referenceDeltaPercent: delta, referencePrice, currentMultiplier, level } = intel;
  // Compared with undefined because a profit of 0 is a known result and must read 买卖持平 rather than
  // fall through to the standard price.
  if (profitGold !== undefined) {
    const explanation = `购入 ${item.tradePurchasePrice} 金，当前可卖 ${price} 金；未计旅途补给与佣金`;
    if (profitGold > 0) return { text: `毛赚 +${profitGold}金`, tone: 'good', explanation };
    // The sign is turned round since the word already says loss: -30 reads 毛亏 30金.
    return profitGold < 0
      ? { text: `毛亏 ${-profitGold}金`, tone: 'bad', explanation }
      : { text: '买卖持平', tone: 'label', explanation };
  }
  const explanation = `标准价 ${referencePrice} 金；当前倍率 x${currentMultiplier.toFixed(2)}`;
  // The word carries the direction, so the number loses its sign: -12 gives 低于标准价 12% and 8 gives
  // 高于标准价 8%.
  const text = delta === 0 ? '等于标准价' : `${delta < 0 ? '低' : '高'}于标准价 ${Math.abs(delta)}%`;
  // The colour follows the level in the price data, not the sign of delta, so the same difference
  // can be good or bad.
  return { text, tone: tones[level], explanation };
}
