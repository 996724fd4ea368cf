/*
 * Adds up the effects of the building levels that working strongholds have reached into one set of
 * bonuses for the band. Rows of the building table are picked by each stronghold's level, their
 * effect types are mapped to bonus fields, and the values are summed over the strongholds.
 */
import { remembered } from '../../data/remember';
import type { CampaignState } from '../campaign/types';
import { strongholdBuildings, type StrongholdBuildingLevel } from './tables';
import type { Stronghold } from './types';

/** What the buildings of all working strongholds do for the band together. */
export interface StrongholdBonuses {
  readonly defenseScore: number;
  /** Shares: -0.05 is a twentieth less food. */
  readonly foodMult: number;
  readonly repairMult: number;
  readonly healBonus: number;
  readonly xpMult: number;
  readonly moveMult: number;
  readonly influenceMult: number;
}

/**
 * An effect type that is missing here adds nothing to the sums, so a new one needs an entry as
 * well as a field.
 */
const bonusOfEffect: Readonly<Record<string, keyof StrongholdBonuses>> = {
  DEFENSE_SCORE: 'defenseScore',
  FOOD_MULT: 'foodMult',
  REPAIR_MULT: 'repairMult',
  HEAL_BONUS: 'healBonus',
  XP_MULT: 'xpMult',
  MOVE_MULT: 'moveMult',
  INFLUENCE_MULT: 'influenceMult',
};

export const getBuildingLevel = ({ buildingLevels }: Pick<Stronghold, 'buildingLevels'>, buildingId: string): number =>
  buildingLevels[buildingId] ?? 0;

/** Every level that its buildings have reached; their effects add up. */
export const reachedBuildingLevels = (stronghold: Pick<Stronghold, 'buildingLevels'>): StrongholdBuildingLevel[] =>
  strongholdBuildings.filter(({ buildingId, level }) => getBuildingLevel(stronghold, buildingId) >= level);

/**
 * A raided stronghold gives no bonuses, even while its status is still ACTIVE.
 */
const isWorking = ({ status, raidPhase }: Stronghold): boolean => status === 'ACTIVE' && raidPhase !== 'RAIDED';

/**
 * Shares are added, not multiplied: two effects of -0.05 on food make -0.1. Without a working
 * stronghold every sum stays 0.
 */
const sumBonuses = remembered((strongholds: readonly Stronghold[]): StrongholdBonuses => {
  const sums: Record<keyof StrongholdBonuses, number> = {
    defenseScore: 0,
    foodMult: 0,
    repairMult: 0,
    healBonus: 0,
    xpMult: 0,
    moveMult: 0,
    influenceMult: 0,
  };
  for (const { effectType, effectValue } of strongholds.filter(isWorking).flatMap(reachedBuildingLevels)) {
    const bonus = bonusOfEffect[effectType];
    if (bonus) sums[bonus] += effectValue;
  }
  return sums;
});

export const getStrongholdBonuses = ({ strongholds }: CampaignState): StrongholdBonuses => sumBonuses(strongholds);
