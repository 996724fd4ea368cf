/*
 * Builds both sides of a raid as map entities: the army that sets out from a hostile camp, and the
 * guard that circles its stronghold. The kind of camp picks a profile, which sets the look of the
 * army and scales its strength; the rank of the stronghold sets the difficulty. The forecast and
 * the real army use the same strength formula, so they agree as long as rank, camp and settings
 * stay the same. The strongholdAction of an entity is what later marks it as raider or guard.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { clamp } from '../../data/numbers';
import { clampToTiles, standingAt } from '../sim/places';
import type { Camp, WorldEntity } from '../types';
import { strongholdDefenseScore } from './defence';
import { activityRadii } from './patrols';
import { getStrongholdRaidRadius } from './stronghold';
import { findStrongholdRank, raidSourceProfiles, type RaidSourceProfile } from './tables';
import type { Stronghold } from './types';

/* The armies that raid strongholds, and the guards that defend them. */

const profileOfKind = (entityType: string): RaidSourceProfile | undefined =>
  raidSourceProfiles.find(({ sourceWorldAIType }) => sourceWorldAIType === entityType);

/** A hostile camp that still has people to send. */
export const isRaidSourceCamp = ({ destroyed, cleared, currentAlive = 0, templateIndex, faction, entityType }: Camp): boolean =>
  !destroyed &&
  !cleared &&
  (currentAlive > 0 || templateIndex !== undefined) &&
  (faction ?? 'HOSTILE') === 'HOSTILE' &&
  profileOfKind(entityType) !== undefined;

/**
 * An unknown kind of camp is treated as BANDIT, and failing that gets the first profile, so the
 * table must not be empty.
 */
export const getRaidSourceProfile = ({ entityType }: Camp): RaidSourceProfile =>
  profileOfKind(entityType) ?? profileOfKind('BANDIT') ?? raidSourceProfiles[0]!;

/**
 * Empty names are skipped as well as missing ones.
 */
export const getRaidSourceCampName = ({ bossName, namePool }: Camp): string => bossName || namePool?.[0] || '未知敌营';

/** A stronghold of higher rank draws stronger raiders. */
const raidDifficulty = ({ rank }: Stronghold, camp: Camp): number =>
  clamp(findStrongholdRank(rank).defenseDifficulty + getRaidSourceProfile(camp).difficultyBonus, 1, 3);

/**
 * With the default settings, difficulty 2 and a multiplier of 1.2 give (45 + 2 * 20) * 1.2 = 102.
 * The result is a whole number of at least 1.
 */
export function getRaidArmyStrength(camp: Camp, difficulty: number): number {
  const base = getCampaignConfig('strongholdRaidStrengthBase', 45);
  const perDifficulty = getCampaignConfig('strongholdRaidStrengthPerDifficulty', 20);
  return Math.max(1, Math.round((base + difficulty * perDifficulty) * getRaidSourceProfile(camp).strengthMultiplier));
}

/** The strength of the army that this camp would send. */
export const expectedRaidStrength = (stronghold: Stronghold, camp: Camp): number =>
  getRaidArmyStrength(camp, raidDifficulty(stronghold, camp));

export const raidTravelSpeed = (): number => getCampaignConfig('strongholdRaidTravelSpeed', 0.62);

/**
 * The id consists of stronghold, camp and whole day, so building the same raid twice on one day
 * gives the same id.
 */
export function buildRaidArmyEntity(stronghold: Stronghold, camp: Camp, day: number): WorldEntity {
  const profile = getRaidSourceProfile(camp);
  const difficulty = raidDifficulty(stronghold, camp);
  // The army starts at the camp and is aimed at the stronghold. The MARCHING phase set here is
  // what makes the raid fights pick it up.
  return {
    ...activityRadii(),
    id: `stronghold-raid-${stronghold.id}-${camp.id}-${Math.floor(day)}`,
    name: profile.targetEntityName,
    type: profile.enemyType,
    worldAIType: profile.worldAIType,
    faction: 'HOSTILE',
    ...standingAt(camp),
    targetX: stronghold.x,
    targetY: stronghold.y,
    speed: raidTravelSpeed(),
    aiState: 'TRAVEL',
    strength: getRaidArmyStrength(camp, difficulty),
    forcedVariantId: profile.forcedVariantId,
    combatEncounterKind: profile.combatEncounterKind,
    strongholdId: stronghold.id,
    strongholdAction: 'RAID_ASSAULT',
    strongholdRaidDifficulty: difficulty,
    strongholdRaidSourceCampId: camp.id,
    strongholdRaidPhase: 'MARCHING',
  };
}

/** Places an army in the stronghold, where it stands while it loots. */
export const parkRaidArmy = (army: WorldEntity, { x, y }: Stronghold): WorldEntity => ({
  ...army,
  x,
  y,
  targetX: null,
  targetY: null,
  speed: 0,
  aiState: 'IDLE',
  strongholdRaidPhase: 'RAIDING',
});

/**
 * Holds on the march and during looting, as parkRaidArmy keeps the action and changes only the
 * phase.
 */
export const isRaidArmy = ({ strongholdAction }: WorldEntity): boolean => strongholdAction === 'RAID_ASSAULT';
export const isGarrisonGuard = ({ strongholdAction }: WorldEntity): boolean => strongholdAction === 'GARRISON_GUARD';

/**
 * A defence score of 35 gives 30 + 35 = 65 by default. Raiders have to exceed this to get past the
 * guard.
 */
export const getGarrisonGuardStrength = (stronghold: Stronghold): number =>
  Math.max(1, Math.round(getCampaignConfig('strongholdGuardBaseStrength', 30) + strongholdDefenseScore(stronghold)));

/**
 * The id carries no day, unlike that of an army, so a guard that returns has the same id as the
 * one before it.
 */
export function buildGarrisonGuardEntity(stronghold: Stronghold, day: number): WorldEntity {
  const { id, name, x, y } = stronghold;
  // One tile to each side; points beyond the edge of the map are moved back by clampToTiles below.
  const rounds = [
    { x: x + 1, y },
    { x, y: y + 1 },
    { x: x - 1, y },
    { x, y: y - 1 },
  ];
  // The starting point changes with the day: day 6 gives 6 % 4 = 2, the western point. Rounding
  // down and dropping the sign keep the index valid for any finite day. The territory is a tenth
  // of the raid radius, held between 1 and 3.
  return {
    ...activityRadii(),
    id: `stronghold-guard-${id}`,
    name: `${name}守卫队`,
    type: 'ARMY',
    worldAIType: 'ARMY',
    faction: 'ALLY',
    ...standingAt(stronghold),
    speed: getCampaignConfig('strongholdPatrolSpeed', 0.64),
    aiState: 'PATROL',
    territoryRadius: clamp(getStrongholdRaidRadius(stronghold) / 10, 1, 3),
    strongholdId: id,
    strongholdAction: 'GARRISON_GUARD',
    patrolPoints: rounds.map((point) => clampToTiles(point)),
    patrolIndex: Math.abs(Math.floor(day)) % rounds.length,
    strength: getGarrisonGuardStrength(stronghold),
  };
}
