/*
 * Turns the tables on material drops, market offers and grant kits into collections that other
 * code can look things up in. Each table is read once, when the module is first loaded, and
 * nothing here rolls or hands out anything. Drops and pools are grouped into maps by a key column.
 * Some lists are narrowed on the way, so that market offers and gem grants name known items.
 */
import { materialItemsById } from '../data/items/catalogue';
import { cityType, optionalChoice } from '../data/items/fields';
import type { GemQuality, ItemType } from '../data/items/types';
import { choice, integer, number, optionalText, readTable, text } from '../data/table/schema';
import { gemQualitiesById, gemsById } from './gems';

/** Where materials come from: dead enemies, and the markets. */

const chance = number(0, { min: 0, max: 1 });
/**
 * Spread into both enemy drop tables, so that their count columns stay alike. The market offers
 * declare their own, as whole numbers from 0 up.
 */
const counts = { countMin: number(), countMax: number() };

/**
 * Rows keep their table order within a group, which matters for enemy drops, where the first row
 * of a group has a special part. A key without rows is missing from the map, so a lookup gives
 * undefined and not an empty list. Rows keyed a, b, a give a two rows and b one.
 */
const groupBy = <T>(rows: readonly T[], keyOf: (row: T) => string): ReadonlyMap<string, readonly T[]> => {
  const groups = new Map<string, T[]>();
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row]);
  return groups;
};

const materialDrops = readTable('material_drops', {
  aiType: text(),
  materialId: text(),
  weight: number(),
  ...counts,
  dropChance: number(),
});

/** An enemy drops at most one stack: the first row's chance decides whether, the weights decide what. */
export const materialDropsByAiType = groupBy(materialDrops, ({ aiType }) => aiType);

/** Rows for one boss take the place of those that name none. */
export const bossMaterialDrops = readTable('boss_material_drops', {
  materialId: text(),
  ...counts,
  dropChance: number(),
  aiConfig: optionalText(),
});

/**
 * The rows are not sorted by priority here, unlike the pool selectors below.
 */
export const equipmentDropRules = readTable('equipment_drop_rules', {
  itemType: optionalChoice<ItemType>(['WEAPON', 'ARMOR', 'HELMET', 'SHIELD']),
  minDurabilityRatio: chance,
  minDropChance: chance,
  maxDropChance: chance,
  armorCompressTriggerRatio: chance,
  armorCompressChance: chance,
  armorCompressFloorRatio: chance,
  priority: number(),
});

export type EquipmentDropRule = (typeof equipmentDropRules)[number];

/**
 * Rows without weight go before the grouping, so a pool whose rows all weigh 0 has no entry at
 * all.
 */
export const gemMaterialPools = groupBy(
  readTable('gem_material_pools', { poolId: text(), materialId: text(), weight: number() }, ['poolId', 'materialId']).filter(
    ({ weight }) => weight > 0,
  ),
  ({ poolId }) => poolId,
);

/** The narrower selectors first. */
export const gemMaterialPoolSelectors = readTable(
  'gem_material_pool_selectors',
  { selectorType: choice(['AI_TYPE', 'AI_CONFIG'], 'AI_TYPE'), selectorId: text(), poolId: text(), priority: number() },
  ['selectorType', 'selectorId', 'poolId'],
).toSorted((a, b) => b.priority - a.priority);

/**
 * An offer needs a material from the catalogue and a countMax above 0. Its countMin may still be
 * 0, and so may its chance.
 */
export const materialMarketOffers = readTable(
  'material_market_offers',
  {
    cityType,
    materialId: text(),
    chance,
    countMin: integer(0, { min: 0 }),
    countMax: integer(0, { min: 0 }),
  },
  ['cityType'],
).filter(({ materialId, countMax }) => materialItemsById.has(materialId) && countMax > 0);

/** What the GM tools hand out. */
export const gmMaterialGrantKit: ReadonlyMap<string, number> = new Map(
  readTable('gm_material_grant_kit', { materialId: text(), count: number(0, { min: 0 }) }, ['materialId']).map((row) => [
    row.materialId,
    row.count,
  ]),
);

/**
 * Stays a list, so one gem can appear in several qualities. The material kit above is a map, where
 * a later row for the same material replaces the earlier count.
 */
export const gmGemGrantKit = readTable('gm_gem_grant_kit', {
  gemId: text(),
  qualityId: choice<GemQuality>(['ROUGH', 'COMPLETE', 'REFINED', 'FLAWLESS'], 'ROUGH'),
  count: number(),
}).filter(({ gemId, qualityId, count }) => gemsById.has(gemId) && gemQualitiesById.has(qualityId) && count > 0);
