/*
 * Checks the wording and rarity shown for market items, the hint beside a price, and the cutting
 * of a list into pages. Items are built from a plain weapon with a few fields replaced, so each
 * case names only what matters to it.
 */
import { describe, expect, test } from 'vitest';
import { getTradePriceIntel } from '../../../city/tradeIntel';
import type { ItemInstance } from '../../../data/items/types';
import { makeParty } from '../../../people/testPeople';
import { makeCity } from '../../../world/testWorld';
import { pageOf } from './browsing';
import { describePriceIntel, marketItemShortText, marketRarity, praiseOf } from './marketWords';

/**
 * The given fields are spread last and so override the defaults. There is no rarity among the
 * defaults, which the first test relies on.
 */
const make = (own: Partial<ItemInstance>): ItemInstance => ({
  id: 'thing',
  name: '物',
  type: 'WEAPON',
  value: 100,
  weight: 1,
  durability: 1,
  maxDurability: 1,
  description: '',
  ...own,
});

/**
 * Has no purchase price, so hints about it fall back on the standard price; the profit test adds
 * one to a copy.
 */
const horse = make({ type: 'TRADE_GOOD', tradeGoodId: 'tg_horse', value: 1400 });

test('an item without a rarity is shown with one that suits its value', () => {
  const fineness = (item: ItemInstance) => [marketRarity(item), praiseOf(item)];
  expect(fineness(horse)).toEqual(['EPIC', '珍品']);
  expect(fineness(make({ type: 'CONSUMABLE', value: 150 }))).toEqual(['UNCOMMON', undefined]);
  // A rarity of its own wins over the value: 3000 is more than the horse's 1400, yet the item
  // stays UNCOMMON.
  expect(fineness(make({ rarity: 'UNCOMMON', value: 3000 }))).toEqual(['UNCOMMON', undefined]);
});

test.each<[Partial<ItemInstance>, string]>([
  [{ type: 'CONSUMABLE', subType: 'FOOD', effectValue: 12 }, '粮食 +12'],
  [horse, '稀缺货物'],
  [{ type: 'MATERIAL', materialTheme: 'leather', stackCount: 5 }, '筋皮材料 x5'],
  [{ type: 'BLUEPRINT', rarity: 'RARE' }, '珍品 图谱'],
  [{ damage: [30, 50], maxDurability: 60 }, '伤害 30-50'],
  [{ type: 'ACCESSORY' }, ''],
])('the short text of %j is %s', (item, text) => {
  // The biome is fixed so that the city is the same for each row of the table.
  expect(marketItemShortText(make(item), makeCity({ biome: 'CENTRAL_PLAINS' }))).toBe(text);
});

describe('the hint beside a price', () => {
  // The `!` states that intel is expected for every item used here; the wording is then tested on
  // its result.
  const hint = (item: ItemInstance, price: number, side: 'BUY' | 'SELL') =>
    describePriceIntel(getTradePriceIntel(item, price, side, makeParty())!, item, price);

  test('tells the profit if the purchase price is known', () => {
    const bought = { ...horse, tradePurchasePrice: 300 };
    // 280 - 300 = -20, shown as a loss without a minus sign, whereas the gain below carries a
    // plus.
    expect(hint(bought, 280, 'SELL')).toMatchObject({ text: '毛亏 20金', tone: 'bad' });
    expect(hint(bought, 300, 'SELL').text).toBe('买卖持平');
    expect(hint(bought, 350, 'SELL')).toMatchObject({ text: '毛赚 +50金', tone: 'good' });
  });

  test('else compares with the standard price: a low price is good for buying and bad for selling', () => {
    // Both prices read as 50% low although they differ, so the standard price depends on the side:
    // about 1610 for buying and 1470 for selling.
    expect(hint(horse, 805, 'BUY')).toMatchObject({ text: '低于标准价 50%', tone: 'good' });
    expect(hint(horse, 735, 'SELL')).toMatchObject({ text: '低于标准价 50%', tone: 'bad' });
  });
});

test('a list that has become shorter than the wanted page shows its last page', () => {
  const things = Array.from({ length: 8 }, (_, place) => place);
  // Eight entries at six to a page make two pages. The wanted page 3 is lowered to 1, whose slice
  // starts at entry 6 and holds the last two.
  expect(pageOf(things, 3)).toEqual({ entries: [6, 7], page: 1, pageCount: 2 });
  // Even an empty list has one page, so the page number never falls below 0.
  expect(pageOf([], 3)).toEqual({ entries: [], page: 0, pageCount: 1 });
});
