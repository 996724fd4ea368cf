/*
 * Checks the make-up of markets by drawing many of them and comparing the least and the most of
 * each kind with exact ranges. All draws come from one seeded source that the tests share in
 * order, so adding a draw or moving a test changes what the later ones see. The remaining tests
 * cover the bias of trade goods, the fallback between rarities, blueprints already known and the
 * restocking of a city.
 */
import { expect, test } from 'vitest';
import { blueprintItems } from '../../data/items/catalogue';
import type { ItemInstance } from '../../data/items/types';
import { stringSeededRandom } from '../../data/random';
import { makeCity } from '../testWorld';
import type { CityState, CityType } from '../types';
import { generateMarketStock, pickItemOfRarity, refreshCityMarket, rollMarketBlueprints } from './markets';

const rng = stringSeededRandom('markets');
/**
 * With 150 markets per case, both ends of a small range can be expected to turn up.
 */
const stocksOf = (type: CityType, state: CityState = 'NORMAL', biome = 'CENTRAL_PLAINS') =>
  Array.from({ length: 150 }, () => generateMarketStock({ type, biome, state }, [], rng));

/** The least and the most that a market had. */
const spread = (stocks: readonly ItemInstance[][], isCounted: (item: ItemInstance) => boolean) => {
  const counts = stocks.map((stock) => stock.filter(isCounted).length);
  return [Math.min(...counts), Math.max(...counts)];
};

/**
 * The order of these keys is the order of the pairs in the table below.
 */
const kinds: Record<string, (item: ItemInstance) => boolean> = {
  // Unique items are rolled on top of the regular stock, so they are kept out of the counts for
  // weapons and armours.
  weapons: ({ type, rarity }) => type === 'WEAPON' && rarity !== 'UNIQUE',
  armours: ({ type, rarity }) => type === 'ARMOR' && rarity !== 'UNIQUE',
  food: ({ subType }) => subType === 'FOOD',
  medicine: ({ subType }) => subType === 'MEDICINE',
  kits: ({ subType }) => subType === 'REPAIR_KIT',
  goods: ({ type }) => type === 'TRADE_GOOD',
};

test.each<[CityType, CityState, number[][]]>([
  [
    'VILLAGE',
    'NORMAL',
    [
      [2, 3],
      [1, 2],
      [5, 7],
      [2, 3],
      [2, 3],
      [0, 2],
    ],
  ],
  [
    'TOWN',
    'NORMAL',
    [
      [3, 5],
      [2, 3],
      [6, 9],
      [3, 4],
      [2, 4],
      [2, 4],
    ],
  ],
  [
    'CAPITAL',
    'NORMAL',
    [
      [5, 7],
      [3, 4],
      [8, 12],
      [4, 6],
      [3, 5],
      [3, 6],
    ],
  ],
  [
    'CAPITAL',
    'FAMINE',
    [
      [5, 7],
      [3, 4],
      [8, 12],
      [4, 6],
      [3, 5],
      [2, 5],
    ],
  ],
])('what a %s in times of %s has', (type, state, expected) => {
  const stocks = stocksOf(type, state);
  // Equality works both ways: a market outside the range fails, and so does an end of the range
  // that never comes up. Famine changes the trade goods alone, from 3 to 6 down to 2 to 5.
  expect(Object.values(kinds).map((isCounted) => spread(stocks, isCounted))).toEqual(expected);
  for (const stock of stocks) {
    const weapons = stock.filter(kinds.weapons!);
    // As many classes as weapons means that no class appears twice.
    expect(new Set(weapons.map(({ weaponClass }) => weaponClass)).size).toBe(weapons.length);
    expect(stock.every(({ type: kind, socketCount }) => kind !== 'WEAPON' || socketCount !== undefined)).toBe(true);
  }
});

test('a market has more of the goods that its biome produces than of those that it needs', () => {
  // The markets are pooled, because a single one holds too few goods to show a bias.
  const goods = stocksOf('CAPITAL', 'PROSPEROUS', 'NORTHERN_TUNDRA').flat().filter(kinds.goods!);
  const countOf = (id: string) => goods.filter((good) => good.id === id).length;
  expect(countOf('tg_fur')).toBeGreaterThan(1.5 * countOf('tg_tea'));
  // A biome without a supply table gets no trade goods, rather than an error.
  expect(spread(stocksOf('CAPITAL', 'NORMAL', 'NOWHERE'), kinds.goods!)).toEqual([0, 0]);
});

test('a rarity that is missing gives way to the next lower one, then to any', () => {
  // The cast is enough because the choice looks at nothing but `rarity`.
  const [common, epic] = [{ rarity: 'COMMON' }, { rarity: 'EPIC' }] as ItemInstance[];
  // From rare the search goes down through uncommon to common. The epic item is passed over
  // although it comes first in the list.
  expect(pickItemOfRarity([epic!, common!], 'RARE', rng)).toEqual(common);
  expect(pickItemOfRarity([epic!], 'RARE', rng)).toEqual(epic);
  expect(pickItemOfRarity([], 'RARE', rng)).toBeNull();
});

test('only blueprints that the band lacks are offered, none twice', () => {
  const commonIds = blueprintItems.filter(({ rarity }) => rarity === 'COMMON').map(({ id }) => id);
  for (let draw = 0; draw < 50; draw++) {
    // All common blueprints but the first are known, so the first is the one common blueprint left
    // to offer. Other tiers may come along with it.
    const ids = rollMarketBlueprints('CAPITAL', commonIds.slice(1), rng).map(({ id }) => id);
    // This must hold in all 50 draws, so it depends on an offer in the table that is certain for
    // capitals.
    expect(ids).toContain(commonIds[0]);
    // The sizes add up only if the offered ids are distinct and none of them is known already.
    expect(new Set([...ids, ...commonIds.slice(1)]).size).toBe(ids.length + commonIds.length - 1);
  }
});

test('a restocked market has a new price modifier between 0.8 and 1.2', () => {
  // A modifier of 3 lies outside the range, so keeping the old value would fail.
  const city = makeCity({ market: [], priceModifier: 3 });
  const refreshed = refreshCityMarket(city, 9, [], rng);
  // The day of the recruits stays as it was: restocking the market doesn't touch it.
  expect(refreshed).toMatchObject({ lastMarketRefreshDay: 9, lastRecruitRefreshDay: 1 });
  // The modifier is a whole number of hundredths, compared loosely because 100 times such a
  // fraction may not be exact.
  expect(refreshed.priceModifier * 100).toBeCloseTo(Math.round(refreshed.priceModifier * 100));
  expect(refreshed.priceModifier).toBeGreaterThanOrEqual(0.8);
  expect(refreshed.priceModifier).toBeLessThanOrEqual(1.2);
});
