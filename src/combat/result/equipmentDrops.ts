/*
 * Decides which gear fallen enemies leave behind and in what state. A piece passes an eligibility
 * check and a chance that grows with its condition, may lose durability if it is armour, and then
 * becomes a fresh item with its own id, affixes and sockets. Guaranteed pieces skip the chance:
 * `markGuaranteedEquipmentLoot` sets a flag on copies of the units, so it must run before
 * `rollEquipmentDrops` and its result must be passed on. Boss camps draw from the unique templates
 * instead, and a last step picks what fits into the inventory.
 */
import { assignSockets } from '../../crafting/sockets';
import { applyEnemyLootAffixes, instantiateUniqueDrop } from '../../crafting/uniqueItems';
import {
  isPlayerObtainable,
  isWarBanner,
  uniqueArmorTemplates,
  uniqueHelmetTemplates,
  uniqueShieldTemplates,
  uniqueWeaponTemplates,
} from '../../data/items/catalogue';
import { gearType, gearTypes } from '../../data/items/fields';
import type { EquipmentSlot, ItemInstance, ItemType } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { pickWithRng, type RandomSource } from '../../data/random';
import { number, readTable } from '../../data/table/schema';
import { inventorySlotsAfterAdding } from '../../people/inventory';
import type { CombatUnit } from '../types';
import { hasFallen } from './fates';
import { createLootId } from './lootIds';

/* The gear that beaten enemies drop. */

const equipmentDropSlots: readonly EquipmentSlot[] = ['mainHand', 'armor', 'helmet', 'offHand'];

const isEquipmentType = (type: ItemType): boolean => gearTypes.includes(type);

const share = number(0, { min: 0, max: 1 });

/**
 * The ratios are fractions of maximum durability, the chances are compared with a random number
 * from 0 up to 1.
 */
const equipmentDropRules = readTable('equipment_drop_rules', {
  itemType: gearType,
  minDurabilityRatio: share,
  minDropChance: share,
  maxDropChance: share,
  armorCompressTriggerRatio: share,
  armorCompressChance: share,
  armorCompressFloorRatio: share,
  priority: number(),
});

type EquipmentDropRule = (typeof equipmentDropRules)[number];

/** For a type listed twice the row of the highest priority counts. */
const dropRules: ReadonlyMap<ItemType | undefined, EquipmentDropRule> = new Map(
  equipmentDropRules.toSorted((a, b) => a.priority - b.priority).map((rule) => [rule.itemType, rule]),
);

// Runs when the module loads, so a gear type without a row stops the program at once instead of
// silently never dropping.
for (const type of gearTypes) if (!dropRules.has(type)) throw new Error(`equipment_drop_rules.csv: missing ${type}`);

/**
 * The divisor is at least 1, so a maximum of 0 doesn't divide by zero; 30 of 40 gives 0.75.
 */
const durabilityRatio = ({ durability, maxDurability }: ItemInstance): number =>
  clamp(durability / Math.max(1, maxDurability), 0, 1);

/** Gear that can be owned at all, whatever its condition. */
const isSpoil = (item: ItemInstance): boolean =>
  isEquipmentType(item.type) && isPlayerObtainable(item) && item.value > 0 && item.maxDurability > 0;

/**
 * Empty slots are ruled out before any field is read. A piece exactly at the minimum ratio still
 * qualifies.
 */
const isDropEligible = (item: ItemInstance | null | undefined, rule: EquipmentDropRule | undefined): item is ItemInstance =>
  item !== null &&
  item !== undefined &&
  rule !== undefined &&
  isSpoil(item) &&
  item.durability > 0 &&
  durabilityRatio(item) >= rule.minDurabilityRatio;

/** Rises with the condition of the piece, from the least that can drop to the untouched. */
function dropChanceFor(item: ItemInstance, rule: EquipmentDropRule): number {
  // Sorting the two chances keeps the result rising with condition even if the table has them the
  // wrong way round.
  const low = Math.min(rule.minDropChance, rule.maxDropChance);
  const high = Math.max(rule.minDropChance, rule.maxDropChance);
  const floor = clamp(rule.minDurabilityRatio, 0, 1);
  // Rescales the range from the floor to 1 onto 0 to 1. With a floor of 0.2, a ratio of 0.6 gives
  // 0.4 / 0.8 = 0.5, and chances of 0.2 and 0.8 then give 0.5. The 0.0001 keeps the divisor above
  // zero when the floor is 1.
  const condition = clamp((durabilityRatio(item) - floor) / Math.max(0.0001, 1 - floor), 0, 1);
  return low + (high - low) * condition;
}

/** Armour in good condition often loses durability when it drops. */
function compressArmorDurability(item: ItemInstance, rule: EquipmentDropRule, rng: RandomSource): ItemInstance {
  const { armorCompressTriggerRatio: trigger, armorCompressChance: chance, armorCompressFloorRatio } = rule;
  // The random number is drawn last, so pieces ruled out earlier don't use one up. Changing the
  // order would shift all later results of a seeded source.
  if (item.type !== 'ARMOR' || trigger <= 0 || chance <= 0 || durabilityRatio(item) <= trigger || rng() > chance) return item;
  const low = Math.max(1, Math.floor(item.maxDurability * armorCompressFloorRatio));
  const top = Math.max(low, item.durability);
  // Picks a whole number from `low` to `top`, both included. With a maximum of 100, a floor ratio
  // of 0.3 and 80 left, a roll of 0.5 gives 30 + floor(0.5 × 51) = 55. The outer minimum stops a
  // piece already below `low` from gaining durability.
  return { ...item, durability: Math.min(item.durability, low + Math.floor(rng() * (top - low + 1))) };
}

/** Marks the best pieces of the fallen, so that they drop without a roll. */
export function markGuaranteedEquipmentLoot(units: readonly CombatUnit[], count: number): readonly CombatUnit[] {
  if (count <= 0) return units;
  // Ranks by value times condition, so a piece worth 900 at half condition ranks below one worth
  // 500 untouched. Unique and already marked pieces don't use up the count, which is rounded down.
  // The set holds the item objects themselves, and `markWorn` finds them by identity, so they must
  // not be copied in between.
  const best = new Set(
    units
      .filter((unit) => hasFallen(unit) && unit.team === 'ENEMY')
      .flatMap((unit) => equipmentDropSlots.map((slot) => unit.equipment[slot]))
      .filter((item): item is ItemInstance => isDropEligible(item, item ? dropRules.get(item.type) : undefined))
      .filter((item) => item.rarity !== 'UNIQUE' && !item.guaranteedEquipmentLoot)
      .sort((a, b) => b.value * durabilityRatio(b) - a.value * durabilityRatio(a))
      .slice(0, Math.floor(count)),
  );
  return units.map((unit) => markWorn(unit, best));
}

/**
 * Copies the unit and its marked pieces, leaving the originals unflagged; a unit without any is
 * returned as it is.
 */
function markWorn(unit: CombatUnit, best: ReadonlySet<ItemInstance>): CombatUnit {
  const marked = equipmentDropSlots.flatMap((slot) => {
    const item = unit.equipment[slot];
    return item && best.has(item) ? [[slot, { ...item, guaranteedEquipmentLoot: true }] as const] : [];
  });
  return marked.length === 0 ? unit : { ...unit, equipment: { ...unit.equipment, ...Object.fromEntries(marked) } };
}

export const rollEquipmentDrops = (enemies: readonly CombatUnit[], rng: RandomSource = Math.random): ItemInstance[] =>
  enemies.filter(hasFallen).flatMap((enemy) => rollDropsOf(enemy, rng));

function rollDropsOf(enemy: CombatUnit, rng: RandomSource): ItemInstance[] {
  const prize = enemy.isChampion ? enemy.championEquipmentLoot : undefined;
  const worn = equipmentDropSlots.map((slot) => enemy.equipment[slot]);
  const drops: ItemInstance[] = [];
  // `isSpoil` ignores durability, so a champion's broken prize still drops.
  if (prize && isSpoil(prize)) {
    // Looks for the prize as it is now, worn first and then in the bag, to keep its present
    // durability. If it is in neither, it counts as worn down to 0 and `patchedUp` lifts it to 1.
    const carried = [...worn, ...enemy.bag].find((item) => item?.id === prize.id);
    drops.push(instantiateLootItem(patchedUp(carried ?? { ...prize, durability: 0 }), rng));
  }
  for (const item of worn) {
    // A worn piece with the prize's id is passed over, otherwise the prize could drop twice.
    const drop = item && item.id !== prize?.id ? rollDrop(item, rng) : null;
    if (drop) drops.push(drop);
  }
  return drops;
}

/** A guaranteed piece has at least 1 durability. */
const patchedUp = (item: ItemInstance): ItemInstance => ({ ...item, durability: clamp(item.durability, 1, item.maxDurability) });

function rollDrop(item: ItemInstance, rng: RandomSource): ItemInstance | null {
  // Comes before the rule is looked up, so a marked piece avoids the minimum condition, the chance
  // and the loss of durability.
  if (item.guaranteedEquipmentLoot && isSpoil(item)) return instantiateLootItem(patchedUp(item), rng);
  const rule = dropRules.get(item.type);
  // Only an eligible piece draws a number. A chance of 1 can't fail, because the roll stays below
  // 1.
  if (!rule || !isDropEligible(item, rule) || rng() > dropChanceFor(item, rule)) return null;
  return instantiateLootItem(compressArmorDurability(item, rule, rng), rng);
}

function instantiateLootItem(item: ItemInstance, rng: RandomSource): ItemInstance {
  // The flag has done its work and must not stay on an item that the player may own.
  const { guaranteedEquipmentLoot: _, ...piece } = item;
  // Forged pieces and those from a legendary camp keep the source they have.
  const isEnemyUnique = item.rarity === 'UNIQUE' && !item.forgedFromBlueprintId && item.affixSource !== 'LEGENDARY_CAMP';
  // The id is replaced, so a piece without a `templateId` takes its old id as one; otherwise the
  // link to its template would be lost.
  const loot: ItemInstance = {
    ...piece,
    id: createLootId(`loot-${item.id}`, rng),
    templateId: item.templateId ?? item.id,
    ...(isEnemyUnique ? { affixSource: 'ENEMY_LOOT' } : {}),
  };
  // Sockets are assigned to the piece that the affix step returns, so the two calls can't be
  // swapped freely.
  return assignSockets(applyEnemyLootAffixes(loot, rng), 'DROPPED', rng);
}

const campTreasures = [
  ...uniqueWeaponTemplates,
  ...uniqueArmorTemplates,
  ...uniqueHelmetTemplates,
  ...uniqueShieldTemplates,
].filter((item) => !isWarBanner(item));

/** One of the unique pieces that the boss camp holds. */
export function rollBossCampLoot(bossLootIds: readonly string[], rng: RandomSource = Math.random): ItemInstance | null {
  if (bossLootIds.length === 0) return null;
  // There is one pick only: an id that isn't among the treasures gives null, not a second try.
  const id = pickWithRng(bossLootIds, rng);
  const treasure = campTreasures.find((template) => template.id === id);
  return treasure ? instantiateUniqueDrop(treasure, createLootId(`loot-unique-${treasure.id}`, rng), rng) : null;
}

/** Selects loot in its order while there is room. Returns positions, because two pieces may be equal. */
export function selectLootWithinCapacity(
  loot: readonly ItemInstance[],
  inventory: readonly ItemInstance[],
  capacity: number,
): ReadonlySet<number> {
  const selected = new Set<number>();
  let chosen: readonly ItemInstance[] = [];
  loot.forEach((item, i) => {
    // Counts the room for all chosen pieces together. A piece that doesn't fit is skipped without
    // ending the loop, so a later one that needs no new slot can still be taken.
    if (inventorySlotsAfterAdding(inventory, [...chosen, item]) > capacity) return;
    selected.add(i);
    chosen = [...chosen, item];
  });
  return selected;
}
