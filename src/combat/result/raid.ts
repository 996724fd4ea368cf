/*
 * Turns a raided caravan or patrol into gold, supplies, trade goods and promised equipment. The
 * entity gives a raid profile, the day gives an encounter tier, and the two together select one
 * row of the reward table, whose ranges bound the draws. Loading the module looks up the row of
 * each profile and scheduled tier and each profile's trade goods, and throws if one is missing.
 * Cargo is rolled from a seeded generator, while promised equipment is marked on the enemies
 * through a separate call.
 */
import { tradeGoodTemplates } from '../../data/items/catalogue';
import type { ItemInstance } from '../../data/items/types';
import { getWorldRaidProfile, worldRaidProfiles, type WorldRaidProfile } from '../../data/raidProfiles';
import { createLcgRandom, hashStringFnv1a, pickWithRng, randomIntWithRng } from '../../data/random';
import { choice, integer, readTable, text } from '../../data/table/schema';
import type { WorldEntity } from '../../world/types';
import type { BattleRewardBundle } from '../setup/campRewards';
import { enemyTierSchedule, getEncounterTier } from '../setup/enemyTiers';
import type { CombatUnit } from '../types';
import { markGuaranteedEquipmentLoot } from './equipmentDrops';

/* The loot of a nation's caravan or patrol. */

const worldRaidRewards = readTable('world_raid_rewards', {
  profileId: text(),
  tier: integer(),
  goldMode: choice<BattleRewardBundle['goldMode']>(['ADD', 'REPLACE'], 'ADD'),
  goldMin: integer(),
  goldMax: integer(),
  foodMin: integer(),
  foodMax: integer(),
  medicineMin: integer(),
  medicineMax: integer(),
  repairMin: integer(),
  repairMax: integer(),
  tradeCountMin: integer(),
  tradeCountMax: integer(),
  guaranteedEquipmentCount: integer(),
});

export type RaidRewardRow = (typeof worldRaidRewards)[number];

/**
 * Must stand above the check below, which reads this map through `tradeGoodOf` while the module is
 * still loading. The two lookup functions can stand further down because function declarations are
 * hoisted.
 */
const tradeGoods = new Map(tradeGoodTemplates.map((good) => [good.id, good]));

/** Checks the tables when the game starts, so that a missing row can't spoil the rewards of a battle. */
for (const profile of worldRaidProfiles) {
  for (const { tier } of enemyTierSchedule) rewardRowOf(profile, tier);
  for (const id of profile.tradeGoodIds) tradeGoodOf(id);
}

function rewardRowOf({ id }: WorldRaidProfile, tier: number): RaidRewardRow {
  // Profile and tier together are the key. If the table held two rows for the same pair, the first
  // would win.
  const row = worldRaidRewards.find((candidate) => candidate.profileId === id && candidate.tier === tier);
  if (!row) throw new Error(`world_raid_rewards.csv: missing ${id} tier ${tier}`);
  return row;
}

function tradeGoodOf(id: string): (typeof tradeGoodTemplates)[number] {
  const good = tradeGoods.get(id);
  if (!good) throw new Error(`world_raid_profiles.csv: missing trade good ${id}`);
  return good;
}

type Raided = WorldEntity | null | undefined;

export function findRaidRewardRow(entity: Raided, day: number): RaidRewardRow | null {
  const profile = getWorldRaidProfile(entity);
  // Without a profile this gives null and the day is not looked at.
  return profile && rewardRowOf(profile, getEncounterTier(day).tier);
}

/**
 * An entity that can't be raided has no row, so the count falls back to 0.
 */
export const markGuaranteedRaidLoot = (entity: Raided, day: number, enemies: readonly CombatUnit[]): readonly CombatUnit[] =>
  markGuaranteedEquipmentLoot(enemies, findRaidRewardRow(entity, day)?.guaranteedEquipmentCount ?? 0);

/** Drawn from the entity's id, so that a battle fought again after loading brings the same cargo. */
export function rollRaidCargo(entity: Raided, victory: boolean, isRetreat: boolean, day: number): BattleRewardBundle | null {
  const profile = getWorldRaidProfile(entity);
  // The profile alone doesn't earn anything: a defeat or a retreat gives null, which lets
  // `settleBattle` try the camp stockpile instead.
  if (!entity || !profile || !victory || isRetreat) return null;
  const row = rewardRowOf(profile, getEncounterTier(day).tier);
  // For a caravan `caravan-1` with valuables the seed text is `caravan-1:VALUABLES:cargo`.
  // Changing this format changes the cargo of entities in existing saves.
  const rng = createLcgRandom(hashStringFnv1a(`${entity.id}:${profile.id}:cargo`));
  // All draws from here on share one generator, so their order is part of the result. A draw added
  // or moved can change everything drawn after it.
  const goldReward = randomIntWithRng(row.goldMin, row.goldMax, rng);
  const resourceRewards = {
    food: randomIntWithRng(row.foodMin, row.foodMax, rng),
    medicine: randomIntWithRng(row.medicineMin, row.medicineMax, rng),
    repairSupplies: randomIntWithRng(row.repairMin, row.repairMax, rng),
  };
  const tradeCount = randomIntWithRng(row.tradeCountMin, row.tradeCountMax, rng);
  // A count of 0 gives an empty list and picks nothing.
  const lootItems = Array.from({ length: tradeCount }, (_, i): ItemInstance => {
    const good = tradeGoodOf(pickWithRng(profile.tradeGoodIds, rng)!);
    // The same good can be picked twice, so the index keeps the ids apart: `raid-caravan-1-0`,
    // `raid-caravan-1-1`. The catalogue id lives on in `templateId`.
    return { ...good, id: `raid-${entity.id}-${i}`, templateId: good.id };
  });
  return { goldMode: row.goldMode, goldReward, resourceRewards, lootItems };
}
