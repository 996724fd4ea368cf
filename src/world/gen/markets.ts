/*
 * Rolls what a city has for sale. The type of the city sets the counts and the odds of each
 * rarity, its biome and state shape the trade goods, and the blueprints that the band knows are
 * left out. Each kind of goods has its own roller, and `generateMarketStock` joins their results
 * and gives the items their sockets. The rollers share one random source and draw from it in turn,
 * so their order is part of what a seed produces. Items are copied from the templates, which stay
 * unchanged.
 */
import { assignSockets } from '../../crafting/sockets';
import { rollMarketUniqueItems } from '../../crafting/uniqueItems';
import { blueprintMarketRules } from '../../data/items/blueprints';
import {
  accessoryMarketChances,
  accessoryTemplates,
  armorTemplates,
  blueprintItems,
  consumableTemplates,
  helmetTemplates,
  isCommonGear,
  materialItemsById,
  netTemplates,
  shieldTemplates,
  tradeGoodTemplates,
  weaponTemplates,
} from '../../data/items/catalogue';
import { cityType } from '../../data/items/fields';
import type { ItemInstance, ItemTemplate, Rarity } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { pickWeighted, pickWithRng, randomIntWithRng, shuffled, type RandomSource } from '../../data/random';
import type { Range } from '../../data/table/cells';
import type { RawRow } from '../../data/table/pipeTable';
import { integer, number, readTable, text } from '../../data/table/schema';
import { rawRows } from '../../data/table/tables';
import type { City, CityType } from '../types';
import { biomeTradeSupply, getMarketState, type TradeSupplyEntry } from './tradeTables';

/* The goods of a city's market, replaced as a whole every few days. */

const marketRarityOrder: readonly Rarity[] = ['COMMON', 'UNCOMMON', 'RARE', 'EPIC', 'LEGENDARY'];
/**
 * Matched to `marketRarityOrder` by position, so the two lists must change together.
 */
const rarityColumns = ['rarityCommon', 'rarityUncommon', 'rarityRare', 'rarityEpic', 'rarityLegendary'];

const readCount = (row: RawRow, column: string): number => number(0, { min: 0 }).read(row[column]);
/**
 * The name is a prefix: `med` reads the columns `medMin` and `medMax`.
 */
const readRange = (row: RawRow, name: string): Range => [readCount(row, `${name}Min`), readCount(row, `${name}Max`)];

const readStock = (row: RawRow) => ({
  rarities: marketRarityOrder.map((rarity, index) => ({ rarity, weight: readCount(row, rarityColumns[index]!) })),
  weapons: readRange(row, 'weapons'),
  armors: readRange(row, 'armors'),
  helmets: readRange(row, 'helmets'),
  shields: readRange(row, 'shields'),
  food: readRange(row, 'food'),
  medicine: readRange(row, 'med'),
  repairKits: readRange(row, 'repair'),
  tradeGoodKinds: readRange(row, 'tradeGoodsKind'),
  tradeGoods: readRange(row, 'tradeGoodsTotal'),
});

/** By type of city: the least and the most of each kind of goods, and how likely each rarity is. */
const stocks = new Map(rawRows('market_stock').map((row) => [row.cityType, readStock(row)]));
/**
 * Relies on a row in `market_stock` for each type of city; without one, the callers would read
 * fields of undefined.
 */
const stockOf = (cityType: CityType) => stocks.get(cityType)!;

type Items = readonly ItemTemplate[];

/**
 * Both ends can come up: 2 to 3 gives either two or three.
 */
const countIn = ([least, most]: Range, rng: RandomSource): number => randomIntWithRng(least, most, rng);

/** Each piece is a record of its own, also where two are of a kind. */
const copyOf = (template: ItemTemplate): ItemInstance => ({ ...template });

const pickRandomCopies = (items: Items, count: number, rng: RandomSource): ItemInstance[] =>
  items.length === 0 ? [] : Array.from({ length: count }, () => copyOf(pickWithRng(items, rng)!));

/** For markets of old saves that lack a whole kind of goods. */
export const pickRandomMarketItems = (items: Items, count: number, rng: RandomSource = Math.random): ItemInstance[] =>
  shuffled(items.filter(isCommonGear), rng).slice(0, count).map(copyOf);

/** None twice. */
function pickWeightedMarketItems(
  items: Items,
  count: number,
  weightOf: (item: ItemTemplate) => number,
  rng: RandomSource,
): ItemTemplate[] {
  const picked: ItemTemplate[] = [];
  // The smaller of the two numbers ends the loop. Asking for 5 out of 3 items yields 3, and `rest`
  // is never empty inside.
  while (picked.length < Math.min(count, items.length)) {
    const rest = items.filter((item) => !picked.includes(item));
    // If the weighted draw yields nothing, an even one takes its place, so each round adds an
    // item.
    picked.push(pickWeighted(rest, weightOf, rng) ?? pickWithRng(rest, rng)!);
  }
  return picked;
}

export const rollMarketRarity = (cityType: CityType, rng: RandomSource = Math.random): Rarity =>
  pickWeighted(stockOf(cityType).rarities, ({ weight }) => weight, rng)!.rarity;

/** Of the wanted rarity, else of the next lower one that there is, else whatever there is. */
export function pickItemOfRarity(items: Items, wanted: Rarity, rng: RandomSource = Math.random): ItemInstance | null {
  // For RARE this tries rare, uncommon and common in turn and keeps the first that has items. A
  // rarity that isn't in the order, such as UNIQUE, leaves nothing to try, so any item may be
  // picked.
  const candidates = marketRarityOrder
    .slice(0, marketRarityOrder.indexOf(wanted) + 1)
    .toReversed()
    .map((rarity) => items.filter((item) => item.rarity === rarity))
    .find((found) => found.length > 0);
  // With an empty list there is nothing to fall back on, and the result is null.
  const picked = pickWithRng(candidates ?? items, rng);
  return picked ? copyOf(picked) : null;
}

const weaponsForSale = weaponTemplates.filter(isCommonGear);
/**
 * Taken from the weapons for sale, so each class has at least one weapon to offer.
 */
const weaponClassesForSale = [...new Set(weaponsForSale.map(({ weaponClass }) => weaponClass))];

/** Every weapon is of another class, as far as there are enough classes. */
function stockWeapons(cityType: CityType, rng: RandomSource): ItemInstance[] {
  const count = countIn(stockOf(cityType).weapons, rng);
  // Shuffling before cutting gives different classes each time and none twice.
  const classes = shuffled(weaponClassesForSale, rng).slice(0, count);
  const shelves = classes.map((wanted) => weaponsForSale.filter(({ weaponClass }) => weaponClass === wanted));
  // With 7 weapons and 5 classes, the last two shelves hold all weapons, and a class may then
  // repeat.
  while (shelves.length < count) shelves.push(weaponsForSale);
  // The rarity is rolled for each shelf and then sought within that class alone, so a class
  // without it falls back to a lower one.
  return shelves.flatMap((shelf) => pickItemOfRarity(shelf, rollMarketRarity(cityType, rng), rng) ?? []);
}

/**
 * Unlike weapons, these pieces are drawn independently, so the same one may appear more than once.
 */
function stockGear(items: Items, count: Range, cityType: CityType, rng: RandomSource): ItemInstance[] {
  const forSale = items.filter(isCommonGear);
  // A null from an empty list becomes an empty array, which `flatMap` drops.
  return Array.from({ length: countIn(count, rng) }).flatMap(
    () => pickItemOfRarity(forSale, rollMarketRarity(cityType, rng), rng) ?? [],
  );
}

/**
 * Names the column of a net's template that holds its chance in each type of city.
 */
const netChances = {
  VILLAGE: 'marketChanceVillage',
  TOWN: 'marketChanceTown',
  CAPITAL: 'marketChanceCapital',
} as const satisfies Record<CityType, keyof ItemTemplate>;

/**
 * Each net is rolled by itself, so a market may have several kinds or none. A net without a chance
 * counts as 0 and never appears.
 */
const stockNets = (cityType: CityType, rng: RandomSource): ItemInstance[] =>
  netTemplates.filter((net) => rng() < (net[netChances[cityType]] ?? 0)).map(copyOf);

/**
 * The type is tested before the roll, so rows for other cities use up no random numbers.
 */
export const rollCityTypeSpecialItems = (cityType: CityType, rng: RandomSource = Math.random): ItemInstance[] =>
  accessoryMarketChances
    .filter((row) => row.cityType === cityType && rng() <= row.chance)
    .flatMap(({ itemId }) => accessoryTemplates.filter((item) => item.id === itemId && isCommonGear(item)))
    .map(copyOf);

const consumablesOf = (kind: string): Items => consumableTemplates.filter(({ subType }) => subType === kind);

/**
 * Offers of unknown materials are dropped here, which is why `rollMarketMaterials` can look up
 * each material without a check. An offer whose `countMax` is 0 goes too, since the counts there
 * are raised to at least 1.
 */
const materialMarketOffers = readTable(
  'material_market_offers',
  {
    cityType,
    materialId: text(),
    chance: number(0, { min: 0, max: 1 }),
    countMin: integer(0, { min: 0 }),
    countMax: integer(0, { min: 0 }),
  },
  ['cityType'],
).filter(({ materialId, countMax }) => materialItemsById.has(materialId) && countMax > 0);

/** One stack of each. */
export const rollMarketMaterials = (cityType: CityType, rng: RandomSource = Math.random): ItemInstance[] =>
  materialMarketOffers
    .filter((offer) => offer.cityType === cityType && rng() <= offer.chance)
    .map(({ materialId, countMin, countMax }) => ({
      ...materialItemsById.get(materialId)!,
      id: ['market-material', materialId, Date.now(), rng().toString(36).slice(2, 6)].join('-'),
      templateId: materialId,
      stackCount: countIn([Math.max(1, countMin), Math.max(1, countMax)], rng),
    }));

/** As much of a city as its market depends on. */
export type MarketSite = Pick<City, 'type' | 'biome' | 'state'>;

/**
 * Scales the size of a lot, not the number of goods, which `market_stock` already sets by type of
 * city.
 */
const sizeFactors: Readonly<Record<CityType, number>> = { VILLAGE: 0.5, TOWN: 1, CAPITAL: 1.5 };
/**
 * In each draw, a good that the biome produces is three times as likely as one that it needs.
 */
const supplyWeights: Readonly<Record<string, number>> = { PRODUCE: 3, NORMAL: 1.6, DEMAND: 1 };
/**
 * The most units of one good in a lot. The last lot is exempt, as it takes whatever remains.
 */
const mostUnits: Readonly<Record<string, number>> = { PRODUCE: 4, NORMAL: 3, DEMAND: 2 };

/**
 * Rounds outwards, so that a small range doesn't vanish: 3 to 6 at a factor of 0.8 becomes 2 to 5.
 * The upper end never falls below the lower, even where `floor` lifts it.
 */
const widen = ([least, most]: Range, factor: number, floor: number): Range => {
  const low = Math.max(floor, Math.floor(least * factor));
  return [low, Math.max(low, Math.ceil(most * factor))];
};

/** Goods that the biome produces are offered more often and in larger lots than those that it needs. */
function stockTradeGoods({ type, biome, state }: MarketSite, rng: RandomSource): ItemInstance[] {
  const supply = biomeTradeSupply.get(biome);
  if (!supply) return [];
  const { tradeGoodKinds, tradeGoods } = stockOf(type);
  // Softens the effect of the state: a multiplier of 1 gives 1, 0.5 gives 0.8, and even 0 leaves
  // 0.6.
  const stateFactor = 0.6 + getMarketState(state).stockMult * 0.4;
  const total = countIn(widen(tradeGoods, stateFactor, 0), rng);
  // Never more kinds than units, so that each kind can have at least one. The floor of 1 keeps a
  // market with units from having no kinds.
  const kinds = total === 0 ? 0 : Math.min(total, countIn(widen(tradeGoodKinds, stateFactor, 1), rng));
  // Limited to goods in the supply table, which is what lets the lookups below do without a check.
  const goods = tradeGoodTemplates.filter(({ id }) => supply.has(id));
  const drawn = pickWeightedMarketItems(goods, kinds, ({ id }) => supplyWeights[supply.get(id)!.supplyType] ?? 1, rng);

  let rest = total;
  return drawn.flatMap((good, index) => {
    const later = drawn.length - index - 1;
    // One unit is held back for each later kind. With 6 units and 3 kinds, the first lot has at
    // most 4; if it takes 2, the second has at most 3, and the last gets the rest. The lots thus
    // add up to `total`.
    const lot = later === 0 ? rest : rollLot(supply.get(good.id)!, sizeFactors[type] * stateFactor, rest - later, rng);
    rest -= lot;
    return Array.from({ length: lot }, () => copyOf(good));
  });
}

function rollLot({ supplyType, stockMin, stockMax }: TradeSupplyEntry, factor: number, room: number, rng: RandomSource): number {
  // For stock of 10 to 20 at a factor of 1, this gives 2, and the line below gives 5, cut to 4 for
  // a good that the biome produces.
  const least = Math.max(1, Math.round(stockMin * 0.2 * factor));
  const most = clamp(Math.round(stockMax * 0.25 * factor), least, mostUnits[supplyType] ?? 2);
  const high = Math.min(most, room);
  // Where room is short, the lower end gives way too, so the range stays in order. The caller
  // leaves room for at least 1.
  return countIn([Math.min(least, high), high], rng);
}

export function rollMarketBlueprints(
  cityType: CityType,
  knownBlueprintIds: readonly string[] = [],
  rng: RandomSource = Math.random,
): ItemInstance[] {
  // Starts with what the band knows and grows with each offer. It is a new set, so the caller's
  // list isn't changed.
  const taken = new Set(knownBlueprintIds);
  return blueprintMarketRules
    .filter((offer) => offer.cityType === cityType && rng() <= offer.chance)
    .flatMap(({ tier, blueprintId, countMin, countMax }) => {
      // An offer without a `blueprintId` covers its whole tier; with one, it covers that blueprint
      // alone, and still only if the tier matches.
      const isOffered = ({ id, rarity }: ItemTemplate): boolean =>
        rarity === tier && !taken.has(id) && (!blueprintId || blueprintId === id);
      const count = countIn([countMin, countMax], rng);
      const drawn = pickWeightedMarketItems(
        blueprintItems.filter(isOffered),
        count,
        ({ marketWeight }) => marketWeight ?? 1,
        rng,
      );
      // Must happen before the next offer is worked out, or two offers for the same tier could
      // bring the same blueprint.
      for (const { id } of drawn) taken.add(id);
      return drawn.map(copyOf);
    });
}

/**
 * Moving a line in the list below changes the stock that a seeded source gives, because each
 * roller takes its numbers where the one before stopped. Sockets come last and draw from the same
 * source. The ids of materials contain the current time, so those differ even with the same seed.
 */
export function generateMarketStock(
  site: MarketSite,
  knownBlueprintIds: readonly string[] = [],
  rng: RandomSource = Math.random,
): ItemInstance[] {
  const { type } = site;
  const stock = stockOf(type);
  return [
    ...stockWeapons(type, rng),
    ...stockGear(armorTemplates, stock.armors, type, rng),
    ...stockGear(helmetTemplates, stock.helmets, type, rng),
    ...stockGear(shieldTemplates, stock.shields, type, rng),
    ...stockNets(type, rng),
    ...rollCityTypeSpecialItems(type, rng),
    ...pickRandomCopies(consumablesOf('FOOD'), countIn(stock.food, rng), rng),
    ...pickRandomCopies(consumablesOf('MEDICINE'), countIn(stock.medicine, rng), rng),
    ...pickRandomCopies(consumablesOf('REPAIR_KIT'), countIn(stock.repairKits, rng), rng),
    ...rollMarketMaterials(type, rng),
    ...stockTradeGoods(site, rng),
    ...rollMarketBlueprints(type, knownBlueprintIds, rng),
    ...rollMarketUniqueItems(type, rng),
  ].map((item) => assignSockets(item, 'DROPPED', rng));
}

/** The city's factor on prices until the market is replaced: 0.80 to 1.20. */
export const rollPriceModifier = (rng: RandomSource = Math.random): number => Math.round((0.8 + rng() * 0.4) * 100) / 100;

/**
 * Returns a new city and leaves the given one alone. The old stock is dropped, not added to, and
 * the price modifier is rolled after the stock from the same source.
 */
export const refreshCityMarket = (
  city: City,
  day: number,
  unlockedBlueprintIds: readonly string[] = [],
  rng: RandomSource = Math.random,
): City => ({
  ...city,
  market: generateMarketStock(city, unlockedBlueprintIds, rng),
  lastMarketRefreshDay: day,
  priceModifier: rollPriceModifier(rng),
});
