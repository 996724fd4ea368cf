import { materialItemsById } from '../../data/items/catalogue';
import type { ItemInstance } from '../../data/items/types';
import { createLcgRandom, hashStringFnv1a, pickWithRng, randomIntWithRng } from '../../data/random';
import { integer, list, number, readTable, text } from '../../data/table/schema';
import type { Camp, WorldEntity } from '../../world/types';
import { getEncounterTier } from './enemyTiers';

/* The rewards in an ordinary camp's stores, for beating its guards. */

const campRewardRules = readTable(
  'normal_camp_rewards',
  {
    entityType: text(),
    tier: integer(),
    enemyCountMultiplier: number(1),
    goldMin: integer(),
    goldMax: integer(),
    foodMin: integer(),
    foodMax: integer(),
    medicineMin: integer(),
    medicineMax: integer(),
    repairMin: integer(),
    repairMax: integer(),
    materialIds: list(),
    materialCountMin: integer(),
    materialCountMax: integer(),
  },
  ['entityType'],
);

export type CampRewardRule = (typeof campRewardRules)[number];

/** Checks the table when the game starts, so that a wrong id can't spoil the rewards of a battle. */
for (const { materialIds } of campRewardRules) materialIds.forEach(materialOf);

function materialOf(id: string) {
  const material = materialItemsById.get(id);
  if (!material) throw new Error(`normal_camp_rewards.csv: unknown material ${id}`);
  return material;
}

/** Rewards of a battle besides the drops of its enemies. */
export interface BattleRewardBundle {
  /** Added to the battle's own gold, or in its place. */
  readonly goldMode: 'ADD' | 'REPLACE';
  readonly goldReward: number;
  readonly resourceRewards: { readonly food: number; readonly medicine: number; readonly repairSupplies: number };
  readonly lootItems: readonly ItemInstance[];
}

/** Only for the guards of an ordinary camp that still stands. */
export function getCampRewardRule(entity: WorldEntity, camps: readonly Camp[], day: number): CampRewardRule | null {
  if (!entity.isCampGuard || entity.isBossEntity || entity.strongholdAction) return null;
  const camp = camps.find(({ id }) => id === entity.campId);
  if (!camp || camp.isBoss || camp.destroyed || camp.faction === 'NEUTRAL') return null;
  const { tier } = getEncounterTier(day);
  return campRewardRules.find((rule) => rule.entityType === camp.entityType && rule.tier === tier) ?? null;
}

/** Drawn from the camp's id, so that the same camp always holds the same. */
export function rollCampStockpileReward(
  entity: WorldEntity,
  camps: readonly Camp[],
  day: number,
  victory: boolean,
  retreated = false,
): BattleRewardBundle | null {
  const rule = victory && !retreated ? getCampRewardRule(entity, camps, day) : null;
  if (!rule) return null;
  const rng = createLcgRandom(hashStringFnv1a(`${entity.campId}:stockpile`));
  const goldReward = randomIntWithRng(rule.goldMin, rule.goldMax, rng);
  const resourceRewards = {
    food: randomIntWithRng(rule.foodMin, rule.foodMax, rng),
    medicine: randomIntWithRng(rule.medicineMin, rule.medicineMax, rng),
    repairSupplies: randomIntWithRng(rule.repairMin, rule.repairMax, rng),
  };
  const material = materialOf(pickWithRng(rule.materialIds, rng)!);
  const stackCount = randomIntWithRng(rule.materialCountMin, rule.materialCountMax, rng);
  const id = `stockpile-${entity.campId}-${material.id}`;
  return { goldMode: 'ADD', goldReward, resourceRewards, lootItems: [{ ...material, id, templateId: material.id, stackCount }] };
}

export function computeBattleGoldReward(
  baseGold: number,
  bundle: BattleRewardBundle | null,
  bonusPercent: number,
  incomeFactor: number,
): number {
  const gold = (bundle?.goldMode === 'REPLACE' ? 0 : baseGold) + (bundle?.goldReward ?? 0);
  return Math.floor(Math.floor(gold * Math.max(0, 1 + bonusPercent / 100)) * incomeFactor);
}
