/*
 * Turns a stored member, perhaps from an older save, into a complete one. Missing fields are
 * filled with defaults and items pass through the caller's function; the result then runs through
 * a chain of normalizing and migrating steps. Since a member is restored again on later loads, the
 * chain has to leave an already restored one as it is.
 */
import { equipmentSlotKeys } from '../data/items/labels';
import type { Equipment, ItemInstance } from '../data/items/types';
import { isLevelUpStat, normalizePendingLevelUps, readLevelUpRoll } from './levels';
import { normalizeInitiative } from './mercenary';
import { applyColossusBonus } from './perkLearning';
import { ensurePerkPoints, migrateBackgroundPerks } from './perkMigration';
import type { LevelUpAllocation, Mercenary } from './types';

/** What records of older saves may lack. */
type LateField = 'pendingLevelUps' | 'pendingLevelUpRolls' | 'levelUpAllocations' | 'temporaryInjuries' | 'bag' | 'perkPoints';
export type SavedMember = Omit<Mercenary, LateField> & Partial<Pick<Mercenary, LateField>>;

/**
 * Null means that the item is not kept, and its slot ends up empty.
 */
type RestoreItem = (item: ItemInstance) => ItemInstance | null;

/** A person as a save holds him, brought to what the rules of today expect. Injuries are the healers' business. */
export function restoreMember(saved: SavedMember, restoreItem: RestoreItem): Mercenary {
  const restore = (item: ItemInstance | null | undefined): ItemInstance | null => (item ? restoreItem(item) : null);
  // The cooldown is taken out first, so that a value that is no finite number leaves no such field
  // behind.
  const { trainingCooldownUntilDay, ...kept } = saved;
  // The hp are capped by the stored maximum, before the colossus step below. Without a stored
  // count, each level above the first is owed one level-up, so level 4 gives 3; a missing level
  // counts as 1. A bag that is lacking becomes four empty places.
  const member: Mercenary = {
    ...kept,
    ...(Number.isFinite(trainingCooldownUntilDay) ? { trainingCooldownUntilDay } : {}),
    hp: Math.min(saved.hp, saved.maxHp),
    pendingLevelUps: Math.max(0, saved.pendingLevelUps ?? (saved.level || 1) - 1),
    pendingLevelUpRolls: saved.pendingLevelUpRolls ?? [],
    levelUpAllocations: restoreAllocations(saved.levelUpAllocations),
    temporaryInjuries: saved.temporaryInjuries ?? [],
    perkPoints: saved.perkPoints ?? 0,
    equipment: Object.fromEntries(equipmentSlotKeys.map((slot) => [slot, restore(saved.equipment?.[slot])])) as Equipment,
    bag: saved.bag?.map(restore) ?? [null, null, null, null],
  };
  // The calls run from the inside out: initiative, pending level-ups, then perk points. The
  // colossus bonus and the migration of background perks build on that result.
  const grown = ensurePerkPoints(normalizePendingLevelUps(normalizeInitiative(member)));
  return migrateBackgroundPerks(applyColossusBonus(grown));
}

/** Spent level-ups that can still be taken back. */
const restoreAllocations = (saved: readonly LevelUpAllocation[] = []): LevelUpAllocation[] =>
  saved
    .filter((allocation) => allocation?.roll && Array.isArray(allocation.selectedStats))
    .map(({ selectedStats, roll }) => ({ selectedStats: selectedStats.filter(isLevelUpStat), roll: readLevelUpRoll(roll) }))
    .filter(({ selectedStats }) => selectedStats.length > 0);
