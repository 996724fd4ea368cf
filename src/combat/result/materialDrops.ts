/*
 * Turns beaten enemies into crafting materials and gem materials, with chances and weights read
 * from tables when the module loads. Crafting materials become item stacks, by the enemy's type or
 * by boss. Gem materials take another path: an enemy is matched to a pool, pieces are drawn from
 * it, and the result is a record of counts that `addGemMaterials` merges into the party. Random
 * sources can be passed in, and the order of draws matters for repeatable results.
 */
import { gemMaterialsById, getGemParam } from '../../crafting/gems';
import { materialItemsById } from '../../data/items/catalogue';
import type { ItemInstance } from '../../data/items/types';
import { pickWeighted, randomIntWithRng, type RandomSource } from '../../data/random';
import { choice, number, optionalText, readTable, text } from '../../data/table/schema';
import type { Party } from '../../world/types';
import type { CombatUnit } from '../types';
import { hasFallen } from './fates';
import { createLootId } from './lootIds';

/* Materials that beaten enemies drop: those for crafting, and those for gems. */

const counts = { countMin: number(), countMax: number() };

/**
 * Rows keep their table order within a group. `rollMaterialDropByAiType` relies on this, since it
 * reads the chance from the first row.
 */
function groupBy<T>(rows: readonly T[], keyOf: (row: T) => string): ReadonlyMap<string, readonly T[]> {
  const groups = new Map<string, T[]>();
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row]);
  return groups;
}

/** An enemy drops at most one stack: the first row's chance decides whether, the weights decide what. */
export const materialDropsByAiType = groupBy(
  readTable('material_drops', { aiType: text(), materialId: text(), weight: number(), ...counts, dropChance: number() }),
  ({ aiType }) => aiType,
);

/** Rows for one boss take the place of those that name none. */
export const bossMaterialDrops = readTable('boss_material_drops', {
  materialId: text(),
  ...counts,
  dropChance: number(),
  aiConfig: optionalText(),
});

/**
 * Rows without a positive weight are left out, so a pool that has no others is absent from the
 * map.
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

function createMaterialLoot(materialId: string, count: number, rng: RandomSource = Math.random): ItemInstance | null {
  const material = materialItemsById.get(materialId);
  // An unknown material or an empty stack gives null, which callers must handle.
  if (!material || count <= 0) return null;
  return {
    ...material,
    id: createLootId(`loot-material-${materialId}`, rng),
    templateId: material.templateId ?? material.id,
    stackCount: count,
  };
}

interface CountRange {
  readonly materialId: string;
  readonly countMin: number;
  readonly countMax: number;
}

/**
 * The size of the stack is drawn before the random part of its id.
 */
const dropOf = ({ materialId, countMin, countMax }: CountRange, rng: RandomSource): ItemInstance | null =>
  createMaterialLoot(materialId, randomIntWithRng(countMin, countMax, rng), rng);

/** One chance for the enemy's whole kind, then one of its materials by weight. */
export function rollMaterialDropByAiType(aiType = 'BANDIT', rng: RandomSource = Math.random): ItemInstance | null {
  const materials = materialDropsByAiType.get(aiType) ?? [];
  const [first] = materials;
  // A type without rows stops here before drawing a number. Chances in later rows of the same type
  // have no effect.
  if (!first || rng() > first.dropChance) return null;
  // With weights 3 and 1, the first material is taken in three of four successful rolls.
  const picked = pickWeighted(materials, ({ weight }) => weight, rng);
  return picked && dropOf(picked, rng);
}

/** Some bosses have drops of their own. All others share the rows without an `aiConfig`. */
export function rollEnemyMaterialDrops(bossConfigIds: Iterable<string>, rng: RandomSource = Math.random): ItemInstance[] {
  const ids = new Set(bossConfigIds);
  // A single matching row is enough to shut out all the shared ones, even if its own roll then
  // fails.
  const own = bossMaterialDrops.filter(({ aiConfig }) => aiConfig && ids.has(aiConfig));
  const drops = own.length > 0 ? own : bossMaterialDrops.filter(({ aiConfig }) => !aiConfig);
  // Each row rolls for itself, so a boss can leave several stacks or none. Empty lists vanish in
  // `flatMap`, as do rows whose stack came out null.
  return drops.flatMap((drop) => (rng() > drop.dropChance ? [] : (dropOf(drop, rng) ?? [])));
}

export function gemMaterialPoolFor({ aiConfig = [], aiType = 'BANDIT' }: CombatUnit): string | null {
  const selectors = {
    AI_CONFIG: (id: string): boolean => aiConfig.includes(id),
    AI_TYPE: (id: string): boolean => aiType === id,
  };
  // The selectors are sorted by falling priority, so the first match is the strongest of its type.
  const poolBy = (type: keyof typeof selectors): string | undefined =>
    gemMaterialPoolSelectors.find(({ selectorType, selectorId }) => selectorType === type && selectors[type](selectorId))?.poolId;
  // Any match by config beats a match by type, whatever their priorities; priority only decides
  // within one type. Null means that no pool fits.
  return poolBy('AI_CONFIG') ?? poolBy('AI_TYPE') ?? null;
}

function pickGemMaterialFromPool(poolId: string, rng: RandomSource): string | null {
  const picked = pickWeighted(gemMaterialPools.get(poolId) ?? [], ({ weight }) => weight, rng);
  // A picked material that the gem catalogue doesn't know is dropped, and no other is drawn in its
  // place.
  return picked && gemMaterialsById.has(picked.materialId) ? picked.materialId : null;
}

export type GemMaterialCounts = Readonly<Record<string, number>>;

/** Bosses always drop some, others seldom. Enemies who escaped drop none. */
export function rollGemMaterialRewards(enemies: readonly CombatUnit[], rng: RandomSource = Math.random): GemMaterialCounts {
  const counts: Record<string, number> = {};
  for (const enemy of enemies.filter(hasFallen)) {
    const kind = enemy.isBossUnit ? 'boss' : 'ordinary';
    // The comparison is strict, so a chance of 0 never drops anything, even on a roll of 0.
    const isDropped = rng() < getGemParam(`${kind}DropChance`, 0);
    const poolId = isDropped ? gemMaterialPoolFor(enemy) : null;
    if (!poolId) continue;
    // The count is rounded down but is at least 1: 2.7 gives two draws, 0 gives one. Each draw is
    // made from the full pool, so the same material can come up again and its counter grows.
    for (let left = Math.max(1, Math.floor(getGemParam(`${kind}DropCount`, 1))); left > 0; left--) {
      const materialId = pickGemMaterialFromPool(poolId, rng);
      if (materialId) counts[materialId] = (counts[materialId] ?? 0) + 1;
    }
  }
  return counts;
}

/**
 * Undefined and NaN become 0, negative counts too, and fractions are cut off: 2.9 counts as 2.
 */
const wholeCount = (count: number | undefined): number => Math.max(0, Math.floor(count || 0));

/** Gem materials are counters of the party, not items. */
export function addGemMaterials(party: Party, counts: GemMaterialCounts): Party {
  // Unknown ids are filtered out first, so they can't create counters in the party.
  const known = Object.entries(counts).filter(([id]) => gemMaterialsById.has(id));
  if (known.length === 0) return party;
  const owned = party.gemMaterialCounts;
  const added = known.map(([id, count]) => [id, wholeCount(owned[id]) + wholeCount(count)]);
  // The new sums are spread last to replace the old ones, and counters not in `counts` stay as
  // they were. The given party isn't changed.
  return { ...party, gemMaterialCounts: { ...owned, ...Object.fromEntries(added) } };
}
