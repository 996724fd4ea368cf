/*
 * Makes the enemies that contracts ask for and finds them again among the parties of the world.
 * The creating functions mark their foes as hostile quest targets, and matchesQuestTargetName asks
 * for just these marks. So a foe whose id no longer fits its contract can still be found by name,
 * near the source city or the band. createRoamingBoss alone sets no quest mark; createHuntTarget
 * adds it.
 */
import { roamingBossesByName, type RoamingBossDefinition } from '../../combat/setup/roamingBosses';
import { createId } from '../../data/ids';
import type { RandomSource } from '../../data/random';
import { resolveQuestTargetKind } from '../campaign/questTargets';
import { getWorldConfigNumber } from '../gen/tiles';
import type { City, MapPoint, Quest, WorldEntity } from '../types';
import { isOpen } from './contracts';
import { distanceBetween, findNearest, randomBetween, standingAt } from './places';
import { pickAmbushGround } from './towns';

/* The targets of hunts, sieges and patrols: placing them on the map, and finding them again. */

type Contract = Quest | null | undefined;

/**
 * Also narrows the type: after this check a contract is known not to be null, which the functions
 * below need to read its fields.
 */
export const isOpenHuntOrSiege = (quest: Contract): quest is Quest => isOpen(quest, 'HUNT', 'SIEGE');

/** Whether the party could be the contract's target by its name, for contracts whose `targetEntityId` is gone. */
export const matchesQuestTargetName = (quest: Contract, entity: WorldEntity): boolean =>
  isOpenHuntOrSiege(quest) &&
  !!quest.targetEntityName &&
  entity.name === quest.targetEntityName &&
  entity.faction === 'HOSTILE' &&
  (entity.isQuestTarget === true || entity.isBossEntity === true);

/** The places near which the target of a hunt must be. */
export interface QuestAnchors {
  readonly sourceCity?: MapPoint | null;
  readonly partyPosition?: MapPoint;
}

/**
 * Read once, when the module loads. A negative setting becomes 0, which leaves only foes standing
 * exactly on an anchor.
 */
export const questTargetRebindMaxDistance = Math.max(0, getWorldConfigNumber('quest_target_rebind_max_distance', 16));

/**
 * Takes the nearer anchor: 10 tiles from the city and 4 from the band gives 4. Null means that
 * there is no anchor at all, which differs from a distance of 0.
 */
export function distanceToQuestAnchor(entity: MapPoint, { sourceCity, partyPosition }: QuestAnchors): number | null {
  const anchors = [sourceCity, partyPosition].filter((point) => !!point);
  const nearest = findNearest(anchors, entity);
  return nearest ? distanceBetween(nearest, entity) : null;
}

/**
 * A party with the contract's id wins at once, whatever its name or distance. Otherwise the
 * nearest party with a fitting name is taken. With a limit of 16, a foe 20 tiles away is lost to a
 * hunt but still found by a siege.
 */
export function findQuestTargetEntity(
  quest: Contract,
  entities: readonly WorldEntity[],
  anchors: QuestAnchors,
): WorldEntity | undefined {
  if (!isOpenHuntOrSiege(quest)) return undefined;
  const own = quest.targetEntityId ? entities.find(({ id }) => id === quest.targetEntityId) : undefined;
  if (own) return own;
  // Without anchors the distance counts as 0, so the limit shuts nobody out and the first match in
  // the list is taken.
  const distanceTo = (entity: WorldEntity): number => distanceToQuestAnchor(entity, anchors) ?? 0;
  return entities
    .filter((entity) => matchesQuestTargetName(quest, entity))
    .filter((entity) => quest.type === 'SIEGE' || distanceTo(entity) <= questTargetRebindMaxDistance)
    .toSorted((a, b) => distanceTo(a) - distanceTo(b))[0];
}

/**
 * The place becomes the boss's home as well. Contract fields are left to the caller, so a boss
 * made here can also live without a contract.
 */
export const createRoamingBoss = (
  boss: RoamingBossDefinition,
  idStart: string,
  place: MapPoint,
  rng: RandomSource,
): WorldEntity => ({
  id: createId(idStart, { rng }),
  name: boss.name,
  type: boss.entityType,
  faction: 'HOSTILE',
  ...standingAt(place),
  speed: randomBetween(boss.speedMin, boss.speedMax, rng),
  aiState: 'WANDER',
  worldAIType: boss.worldAIType,
  alertRadius: boss.alertRadius,
  chaseRadius: boss.chaseRadius,
  territoryRadius: boss.territoryRadius,
  isBossEntity: true,
  bossCompositionKey: boss.compositionKey,
  bossId: boss.bossId,
  wanderCooldown: rng() * 5,
});

/** A target of the contract. Its name decides what kind of enemy it is. */
function createQuestFoe(quest: Quest, name: string, idStart: string, place: MapPoint, rng: RandomSource): WorldEntity {
  // The foe takes the enemy nation of the contract. If there is one, isHostileRoamer no longer
  // counts the foe among the roamers without a nation.
  const { entityType, worldAIType, forcedVariantId } = resolveQuestTargetKind(name, quest);
  return {
    id: createId(idStart, { rng }),
    name,
    type: entityType,
    worldAIType,
    forcedVariantId,
    faction: 'HOSTILE',
    nationId: quest.enemyNationId,
    ...standingAt(place),
    speed: randomBetween(0.6, 0.9, rng),
    aiState: 'WANDER',
    alertRadius: 4,
    chaseRadius: 8,
    territoryRadius: randomBetween(4, 7, rng),
    isQuestTarget: true,
    wanderCooldown: rng() * 5,
  };
}

/** The target of a hunt, a few tiles from the city. For the name of a roaming boss it is that boss. */
export function createHuntTarget(
  quest: Quest,
  name: string,
  centre: MapPoint,
  cities: readonly City[],
  rng: RandomSource,
): WorldEntity {
  const place = pickAmbushGround(centre, [3, 8], cities, rng);
  // The place is picked before this lookup, so bosses and ordinary foes stand 3 to 8 tiles out by
  // the same call.
  const boss = roamingBossesByName.get(name);
  if (!boss) return createQuestFoe(quest, name, `quest-target-${quest.id}`, place, rng);
  return {
    ...createRoamingBoss(boss, `quest-boss-${quest.id}`, place, rng),
    isQuestTarget: true,
    nationId: quest.enemyNationId,
  };
}

/**
 * Used when the contract names no target; an empty name counts as none.
 */
const usualPatrolFoe = '流窜匪众';

/** An enemy for a patrol, who stays near its place. */
export function createPatrolHostile(
  quest: Quest,
  idStart: string,
  point: MapPoint,
  distances: readonly [number, number],
  cities: readonly City[],
  rng: RandomSource,
): WorldEntity {
  const place = pickAmbushGround(point, distances, cities, rng);
  // The fields after the spread replace those of the ordinary foe. Home becomes the patrol point
  // instead of the ambush ground, so the foe belongs to the point it threatens though it starts
  // some way off.
  return {
    ...createQuestFoe(quest, quest.targetEntityName || usualPatrolFoe, `${idStart}-${quest.id}`, place, rng),
    homeX: point.x,
    homeY: point.y,
    speed: randomBetween(0.58, 0.8, rng),
    territoryRadius: randomBetween(3, 5, rng),
    wanderCooldown: rng() * 4,
  };
}
