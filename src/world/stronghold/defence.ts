/*
 * Turns a stronghold's troubles into a fight: a HUNT contract for the band and one hostile entity
 * for the map. The contract comes first, because the enemy takes its name, kind, difficulty and
 * part of its id from it, and then the contract gets that enemy's id, which ties the two together.
 * Which enemy comes and where it starts are hashed from the stronghold's position and the whole
 * day, so the same day gives the same fight. A refused start hands back the party it was given
 * with an error, and a successful one returns a new party plus the entity.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { clamp } from '../../data/numbers';
import { pickWeighted } from '../../data/random';
import { namedEnemiesByName } from '../../combat/setup/namedEnemies';
import { hashToUnitFloat } from '../campaign/campaignState';
import type { RouteId } from '../campaign/types';
import { clampToTiles, pointAt, standingAt } from '../sim/places';
import { clearOfTowns } from '../sim/towns';
import type { City, Party, Quest, WorldEntity } from '../types';
import { reachedBuildingLevels } from './bonuses';
import { strongholdActionLabels } from './labels';
import { activateStronghold, findStronghold } from './stronghold';
import { findStrongholdRank, strongholdDefenseEnemies, type StrongholdDefenseEnemy } from './tables';
import type { Stronghold, StrongholdDefense, StrongholdStatus } from './types';

/* The fight that a stronghold must win before it works: a contract, and an enemy on the map. */

/** How well it is defended: its walls and those who man them. */
export function strongholdDefenseScore(stronghold: Pick<Stronghold, 'buildingLevels' | 'garrison'>): number {
  const walls = reachedBuildingLevels(stronghold).filter(({ effectType }) => effectType === 'DEFENSE_SCORE');
  // A fractional garrison counts only whole men and a negative one counts as none. With the
  // fallback of 12, a garrison of 2 adds 24 points.
  const manned = Math.max(0, Math.floor(stronghold.garrison)) * getCampaignConfig('strongholdGarrisonDefenseScore', 12);
  // The sum starts from the garrison's points, so a stronghold without walls still gets credit for
  // its men.
  return walls.reduce((sum, { effectValue }) => sum + effectValue, manned);
}

/**
 * Mixed into the hash so that the three kinds of defence roll separately at the same place on the
 * same day. Changing a number changes which enemies are picked.
 */
const saltOfDefense: Readonly<Record<StrongholdDefense, number>> = {
  FOUNDATION_DEFENSE: 41,
  UPGRADE_DEFENSE: 43,
  RAID_DEFENSE: 47,
};

/** Always the same enemy for the same day. Before the band has a route, the list UNLOCKED is used. */
export function pickStrongholdDefenseEnemy(
  { x, y, level }: Pick<Stronghold, 'x' | 'y' | 'level'>,
  day: number,
  action: StrongholdDefense,
  lockedRoute: RouteId | null,
): StrongholdDefenseEnemy | null {
  const enemiesOf = (routeId: string): StrongholdDefenseEnemy[] =>
    strongholdDefenseEnemies.filter((enemy) => enemy.routeId === routeId);
  // A route without any enemies in the table also falls back to UNLOCKED, through the length check
  // below.
  const ofRoute = enemiesOf(lockedRoute ?? 'UNLOCKED');
  return pickWeighted(
    ofRoute.length > 0 ? ofRoute : enemiesOf('UNLOCKED'),
    ({ weight }) => weight,
    () => hashToUnitFloat(Math.round(x), Math.round(y), day, level, saltOfDefense[action]),
  );
}

/**
 * Rounding comes before the limits, so 0.4 becomes 0 and then 1, while 3.4 becomes 3 and 5 is held
 * at 3.
 */
export const clampContractDifficulty = (difficulty: number): number => clamp(Math.round(difficulty), 1, 3);

export function buildStrongholdDefenseContract(
  stronghold: Stronghold,
  day: number,
  action: StrongholdDefense,
  lockedRoute: RouteId | null,
): Quest {
  const { id, name, rank, pendingRank } = stronghold;
  // The whole day goes into both the pick and the id, so two contracts for the same action and
  // stronghold on one day get the same id, whatever the hour.
  const today = Math.floor(day);
  const enemy = pickStrongholdDefenseEnemy(stronghold, today, action, lockedRoute);
  // Without a picked enemy the contract still needs a name to show, and an upgrade gets a
  // different one from the other two actions.
  const enemyName = enemy?.targetEntityName ?? (action === 'UPGRADE_DEFENSE' ? '攻寨敌军' : '袭寨流寇');
  // A stronghold that is being extended is judged by the rank it is growing into, so the fight is
  // as hard as that higher rank asks for.
  const { defenseDifficulty } = findStrongholdRank(pendingRank ?? rank);
  return {
    id: `stronghold-${action.toLowerCase()}-${id}-${today}`,
    questGroup: 'STRONGHOLD',
    strongholdId: id,
    strongholdAction: action,
    type: 'HUNT',
    title: `【据点】${strongholdActionLabels[action]}：${name}`,
    description: `${name} 的扩张引来了「${enemyName}」。击退袭击后，据点才能继续稳定运转。`,
    difficulty: clampContractDifficulty(defenseDifficulty + (enemy?.difficultyBonus ?? 0)),
    rewardGold: 0,
    sourceCityId: `stronghold-${id}`,
    targetEntityName: enemyName,
    targetEnemyType: enemy?.enemyType,
    targetWorldAIType: enemy?.worldAIType,
    autoTurnInOnComplete: true,
    isCompleted: false,
    daysLeft: getCampaignConfig('strongholdDefenseDays', 8),
  };
}

const mindOfEnemyType: Readonly<Record<string, string>> = {
  QIN_ARMY: 'ARMY',
  FEUDATORY_ARMY: 'ARMY',
  ARMY: 'ARMY',
  NOMAD: 'NOMAD',
  BEAST: 'BEAST',
  CULT: 'CULT',
  UNDEAD: 'UNDEAD',
  TRADER: 'TRADER',
};

/**
 * Types missing from the table above behave as bandits, so a new enemy type needs an entry there
 * if it should act otherwise.
 */
export const worldAITypeForEnemyType = (enemyType: string): string => mindOfEnemyType[enemyType] ?? 'BANDIT';

export interface QuestTargetKind {
  readonly enemyType: string;
  readonly worldAIType: string;
}

/** The kind of enemy that the contract names, else the one that the table has for the target's name. */
export function getQuestTargetKind(
  quest: Pick<Quest, 'targetEnemyType' | 'targetWorldAIType' | 'targetEntityName'>,
): QuestTargetKind {
  const { targetEnemyType: enemyType, targetWorldAIType, targetEntityName } = quest;
  // An empty AI type is treated like a missing one and derived from the enemy type.
  if (enemyType) return { enemyType, worldAIType: targetWorldAIType || worldAITypeForEnemyType(enemyType) };
  const known = namedEnemiesByName.get(targetEntityName ?? '');
  return { enemyType: known?.enemyType ?? 'BANDIT', worldAIType: known?.worldAIType ?? 'BANDIT' };
}

/** The enemy starts near the stronghold, but not near a town. A good defence makes him weaker. */
export function buildStrongholdDefenseTarget(
  stronghold: Stronghold,
  quest: Quest,
  day: number,
  cities: readonly City[],
): WorldEntity {
  const today = Math.floor(day);
  const [x, y] = [Math.round(stronghold.x), Math.round(stronghold.y)];
  const angle = hashToUnitFloat(x, y, today, 29) * 2 * Math.PI;
  // The swapped coordinates and the other salt keep the distance from following the angle. It
  // falls between 2.2 and 4.6 tiles.
  const distance = 2.2 + hashToUnitFloat(y, x, today, 31) * 2.4;
  // Moving clear of towns comes last, so the final start can lie farther out than the rolled
  // distance.
  const start = clearOfTowns(clampToTiles(pointAt(stronghold, angle, distance), 1), cities);
  // Taken off the strength below, which is 45 plus 20 for each step of difficulty and never under
  // 25. At difficulty 2 that is 85, and with the fallback of 0.5 a score of 60 lowers it by 30 to
  // 55.
  const thinned = strongholdDefenseScore(stronghold) * getCampaignConfig('strongholdDefenseScoreStrengthReduction', 0.5);
  const { enemyType, worldAIType } = getQuestTargetKind(quest);
  return {
    id: `stronghold-quest-target-${quest.id}-${today}`,
    name: quest.targetEntityName ?? '袭寨流寇',
    type: enemyType,
    worldAIType,
    faction: 'HOSTILE',
    ...standingAt(start),
    targetX: stronghold.x,
    targetY: stronghold.y,
    speed: 0.62,
    aiState: 'TRAVEL',
    alertRadius: 5,
    chaseRadius: 8,
    territoryRadius: 4,
    wanderCooldown: 0,
    isQuestTarget: true,
    strength: Math.max(25, 45 + 20 * quest.difficulty - Math.round(thinned)),
  };
}

export interface DefenseOrder {
  readonly defenseQuest: Quest;
  readonly defenseEntity: WorldEntity;
}

/** For deeds that were refused. */
export type NoDefenseOrder = { readonly [Part in keyof DefenseOrder]?: undefined };

/** The contract and the enemy that it is about. */
export function orderStrongholdDefense(
  stronghold: Stronghold,
  action: StrongholdDefense,
  party: Party,
  cities: readonly City[],
): DefenseOrder {
  const quest = buildStrongholdDefenseContract(stronghold, party.day, action, party.campaignState.lockedRoute);
  const defenseEntity = buildStrongholdDefenseTarget(stronghold, quest, party.day, cities);
  // The id is what `isStrongholdOrFinaleTarget` compares later, so without it a lost fight with
  // this enemy would not be recognised.
  return { defenseQuest: { ...quest, targetEntityId: defenseEntity.id }, defenseEntity };
}

/** Whether the band has a contract to defend the stronghold. No raid begins during it. */
export const hasOpenStrongholdDefense = ({ activeQuest: quest }: Party, strongholdId: string): boolean =>
  !!quest && !quest.isCompleted && quest.questGroup === 'STRONGHOLD' && quest.strongholdId === strongholdId;

/** Whether a lost fight with this party fails the contract. */
export const isStrongholdOrFinaleTarget = (quest: Quest | null | undefined, { id }: Pick<WorldEntity, 'id'>): boolean =>
  quest?.targetEntityId === id && (quest.questGroup === 'STRONGHOLD' || quest.questGroup === 'FINALE');

/**
 * Testing `error` tells the two cases apart. The refused case still declares the defence fields as
 * undefined, so a caller can destructure them before testing.
 */
export type DefenseStart =
  | ({ readonly party: Party; readonly error?: undefined } & DefenseOrder)
  | ({ readonly party: Party; readonly error: string } & NoDefenseOrder);

/**
 * A status that is not listed has nothing to defend against, and the lookup then gives undefined,
 * which `startStrongholdDefense` turns into a refusal.
 */
const openDefenses: Partial<Record<StrongholdStatus, StrongholdDefense>> = {
  CONTESTED: 'FOUNDATION_DEFENSE',
  UPGRADING: 'UPGRADE_DEFENSE',
  UNDER_SIEGE: 'RAID_DEFENSE',
};

/** Gives the band a new contract for a stronghold that still has to be defended. */
export function startStrongholdDefense(party: Party, cities: readonly City[], strongholdId?: string): DefenseStart {
  const state = party.campaignState;
  const stronghold = findStronghold(state, strongholdId);
  if (!stronghold) return { party, error: '尚未建立据点。' };
  // The band holds a single contract, and going on would overwrite the one it has.
  if (party.activeQuest) return { party, error: '先处理当前委托。' };
  const action = openDefenses[stronghold.status];
  if (!action) return { party, error: '当前据点没有袭击需要处理。' };
  const order = orderStrongholdDefense(stronghold, action, party, cities);
  const campaignState = activateStronghold(state, stronghold.id);
  // The enemy is only returned beside the party, not stored in it, so the caller has to put it on
  // the map.
  return { party: { ...party, activeQuest: order.defenseQuest, campaignState }, ...order };
}
