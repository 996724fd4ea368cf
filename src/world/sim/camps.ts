/*
 * Keeps camps and the entities on the map in step. Guards are derived from the list of camps,
 * while roamers and bosses are created at random near their camp and counted in its currentAlive,
 * which applyCampKills lowers again. The field lastSpawnDay is the shared clock for new parties,
 * returning bosses and relocation. Nothing is changed in place: the functions that update lists
 * return new ones, or the very same array when there is nothing to do, so callers can compare by
 * identity.
 */
import { namedEnemiesByName } from '../../combat/setup/namedEnemies';
import { bossCampDefinitions } from '../../data/bossCamps';
import { getBossCampRespawnCooldownMultiplier, type DifficultyId } from '../../data/difficulty';
import { createId } from '../../data/ids';
import { pickWithRng, randomIntWithRng, type RandomSource } from '../../data/random';
import { remembered } from '../../data/remember';
import { getWorldConfigNumber } from '../gen/tiles';
import type { Camp, City, MapPoint, Quest, WorldEntity, WorldTile } from '../types';
import { campKindOf, campTemplates, findTemplateIndex, type RoamingSpawnRule } from './campTables';
import { getNationRule as rule } from './nationTable';
import {
  clampToTiles,
  distanceBetween,
  distanceToNearestCity,
  findNearest,
  randomBetween,
  randomPointAround,
  standingAt,
} from './places';
import { buildRoadPatrolPoints } from './roadRoute';

export * from './campTables';

/* Enemy camps: their guards, the parties that they send out, and where they are rebuilt after they were destroyed. */

export const bossCampById = new Map(bossCampDefinitions.map((definition) => [definition.id, definition]));

/** In tiles: new parties appear only where the band is at least so far away. */
export const watchedDistance = 10;

// Guards

export const campDisplayName = ({ entityType, champion }: Camp): string =>
  campKindOf(entityType).name + (champion ? ' · 强敌' : '');

/**
 * Derived from the camp alone, so a guard can be found without a search. A relocated camp has a
 * new id and thus a new guard: camp-central-3-0~1 gets guard-camp-central-3-0~1, and the old guard
 * no longer matches.
 */
export const campGuardId = ({ id }: Camp): string => `guard-${id}`;

/** Stands still in the camp. A fight with it is the fight for the camp. */
export const createCampGuard = (camp: Camp): WorldEntity => ({
  id: campGuardId(camp),
  name: campDisplayName(camp),
  type: campKindOf(camp.entityType).enemyType,
  faction: 'HOSTILE',
  ...standingAt(camp),
  speed: 0,
  aiState: 'IDLE',
  worldAIType: 'BOSS_CAMP',
  alertRadius: 0,
  chaseRadius: 0,
  campId: camp.id,
  isCampGuard: true,
});

/** Bosses guard their camps themselves, and peaceful camps need nobody. */
const isGuarded = ({ isBoss, destroyed, faction }: Camp): boolean => !isBoss && !destroyed && faction !== 'NEUTRAL';

/**
 * The guards that should exist, by id, for comparison with those that do.
 */
const guardedCamps = remembered(
  (camps: readonly Camp[]) => new Map(camps.filter(isGuarded).map((camp) => [campGuardId(camp), createCampGuard(camp)])),
);

/** Adds missing guards, removes those of destroyed camps, and names all after their camps. */
export function syncCampGuards(entities: readonly WorldEntity[], camps: readonly Camp[]): readonly WorldEntity[] {
  const guards = guardedCamps(camps);
  const present = new Set<string>();
  let isChanged = false;
  for (const { id, name, campId, isCampGuard } of entities) {
    if (!isCampGuard) continue;
    const guard = guards.get(id);
    // A guard whose camp no longer needs one finds no entry here, which also counts as a change.
    isChanged ||= guard?.name !== name || guard.campId !== campId;
    // This must run for each guard, even after a change was found, or the last step would add a
    // second copy of a guard that is already there.
    present.add(id);
  }
  // Without a change, the ids present are all wanted ones, so equal sizes mean that none is
  // missing.
  if (!isChanged && present.size === guards.size) return entities;
  const kept = entities.flatMap((entity) => {
    if (!entity.isCampGuard) return entity;
    const guard = guards.get(entity.id);
    // Only name and campId are corrected, so the rest of the entity's state survives; an empty
    // array drops the guard.
    return guard ? { ...entity, name: guard.name, campId: guard.campId } : [];
  });
  return [...kept, ...[...guards.values()].filter(({ id }) => !present.has(id))];
}

// Parties

function pointNearCamp(camp: Camp, [min, max]: readonly [number, number], rng: RandomSource): MapPoint {
  // A configured maximum below the minimum is raised to it: 3 and 1 give a ring from 3 to 3.
  return clampToTiles(randomPointAround(camp, min, Math.max(min, max), rng));
}

const roamerRing = [
  getWorldConfigNumber('camp_entity_spawn_min_distance', 1),
  getWorldConfigNumber('camp_entity_spawn_max_distance', 4),
] as const;
const bossRing = [
  getWorldConfigNumber('boss_entity_spawn_min_distance', 1),
  getWorldConfigNumber('boss_entity_spawn_max_distance', 2),
] as const;

export function spawnCampRoamer(
  camp: Camp,
  template: RoamingSpawnRule,
  land: Pick<CampSite, 'tiles' | 'cities'>,
  rng: RandomSource = Math.random,
): WorldEntity {
  // The pool of names must not be empty, as the result is used without a check.
  const name = pickWithRng(template.namePool, rng)!;
  // A missing minimum switches the whole trait off: the entity then gets no such field, whatever
  // the maximum says.
  const { strengthMin, fleeMin, territoryMin, entityType, aiState } = template;
  const isOnPatrol = entityType === 'BANDIT' && aiState === 'PATROL';
  return {
    id: createId(`${camp.id}-ent`, { rng }),
    name,
    type: template.entitySubType,
    faction: template.faction,
    ...standingAt(camp),
    ...pointNearCamp(camp, roamerRing, rng),
    speed: randomBetween(template.speedMin, template.speedMax, rng),
    aiState,
    worldAIType: entityType,
    alertRadius: randomBetween(template.alertMin, template.alertMax, rng),
    chaseRadius: randomBetween(template.chaseMin, template.chaseMax, rng),
    campId: camp.id,
    forcedVariantId: namedEnemiesByName.get(name)?.forcedVariantId,
    wanderCooldown: rng() * 5,
    ...(strengthMin !== undefined && { strength: randomIntWithRng(strengthMin, template.strengthMax, rng) }),
    ...(fleeMin !== undefined && { fleeThreshold: randomBetween(fleeMin, template.fleeMax, rng) }),
    ...(territoryMin !== undefined && { territoryRadius: randomBetween(territoryMin, template.territoryMax, rng) }),
    ...(isOnPatrol && { patrolPoints: buildRoadPatrolPoints(camp, land, 3, 12), patrolIndex: 0 }),
  };
}

/**
 * The point near the camp overrides the x and y from standingAt, so the order of the spreads
 * matters. It shares the type BOSS_CAMP with ordinary guards; isBossEntity tells them apart, and
 * keeps it out of the count of roamers.
 */
export const spawnCampBossGuard = (camp: Camp, rng: RandomSource = Math.random): WorldEntity => ({
  id: createId(`${camp.id}-boss`, { rng }),
  name: camp.bossName || 'Boss守卫',
  type: 'BANDIT',
  faction: 'HOSTILE',
  ...standingAt(camp),
  ...pointNearCamp(camp, bossRing, rng),
  speed: 0,
  aiState: 'IDLE',
  worldAIType: 'BOSS_CAMP',
  alertRadius: 5,
  chaseRadius: 5,
  campId: camp.id,
  wanderCooldown: rng() * 5,
  territoryRadius: 3,
  strength: 8,
  isBossEntity: true,
});

/** A party that a camp has sent out: neither its guard nor its boss. */
export const isCampRoamer = ({ campId, isCampGuard, isBossEntity }: WorldEntity): boolean =>
  campId !== undefined && !isCampGuard && !isBossEntity;

// What happens to camps

/** Subtracts beaten parties from the count of their camp, so that it may send others. */
export function applyCampKills(camps: readonly Camp[], kills: ReadonlyMap<string, number>): readonly Camp[] {
  // Requires both a living party and a kill, which is why the map below can read both values
  // without a fallback. Three kills against a count of 2 leave 0.
  const isHit = ({ id, currentAlive = 0 }: Camp): boolean => currentAlive > 0 && (kills.get(id) ?? 0) > 0;
  if (kills.size === 0 || !camps.some(isHit)) return camps;
  return camps.map((camp) =>
    isHit(camp) ? { ...camp, currentAlive: Math.max(0, camp.currentAlive! - kills.get(camp.id)!) } : camp,
  );
}

export interface CampSite {
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  /** The place of the band. */
  readonly party: MapPoint;
  /** Without its fraction. */
  readonly day: number;
  readonly rng?: RandomSource;
}

/**
 * A camp without lastSpawnDay counts from day 0.
 */
const daysSince = ({ lastSpawnDay = 0 }: Camp, day: number): number => day - lastSpawnDay;

const unfitForCamps = new Set(['CITY', 'ROAD', 'MOUNTAIN', 'SWAMP']);

/** Some days after an ordinary camp was destroyed it is rebuilt somewhere else. */
export function relocateDestroyedCamps(camps: readonly Camp[], site: CampSite): readonly Camp[] {
  // Bosses are left out because respawnCampEntities brings them back at their old place.
  const isReady = (camp: Camp): boolean =>
    !camp.isBoss && camp.destroyed === true && daysSince(camp, site.day) >= rule('camp_relocation_days');
  if (!camps.some(isReady)) return camps;
  // Each move is entered here at once, so that the next camp keeps its spacing from those just
  // rebuilt. A camp that finds no place stays destroyed and is tried again on a later call.
  let settled = camps;
  for (const camp of camps.filter(isReady)) {
    const place = findNewSite(camp, settled, site);
    if (place) settled = settled.map((other) => (other === camp ? moveCamp(camp, place, site.day) : other));
  }
  return settled;
}

function findNewSite(camp: Camp, camps: readonly Camp[], site: CampSite): MapPoint | undefined {
  const { tiles, cities, party, rng = Math.random } = site;
  // When the lookup fails too, its -1 finds no template, and terrain and latitude are then not
  // checked.
  const template = campTemplates[camp.templateIndex ?? findTemplateIndex(camp.region, camp.entityType)];
  // Takes the map to be square: 1600 tiles make a side of 40, so row 10 lies at a share of 0.25.
  const size = Math.sqrt(tiles.length);
  const suits = ({ type, y, environment }: WorldTile): boolean =>
    !template ||
    !environment ||
    (template.preferredTerrain.includes(type) && y / size >= template.yRangeMin && y / size <= template.yRangeMax);
  // Destroyed camps don't block a place, but the camp's own ruin does through the first condition.
  const isFree = (tile: WorldTile): boolean =>
    distanceBetween(tile, camp) >= rule('camp_relocation_min_distance') &&
    distanceBetween(tile, party) >= rule('camp_player_safe_distance') &&
    distanceToNearestCity(tile.x, tile.y, cities) >= rule('camp_min_city_distance') &&
    camps.every((other) => other.destroyed || distanceBetween(tile, other) >= rule('camp_min_spacing'));

  // Tiles are drawn at random and not searched in full, so undefined can be returned although a
  // fitting tile exists.
  for (let attempt = 0; attempt < rule('camp_relocation_attempts'); attempt++) {
    const tile = pickWithRng(tiles, rng);
    if (tile && !unfitForCamps.has(tile.type) && suits(tile) && isFree(tile)) return { x: tile.x, y: tile.y };
  }
  return undefined;
}

function moveCamp(camp: Camp, { x, y }: MapPoint, day: number): Camp {
  // The champion belonged to the old camp. Dropping it also takes the suffix off the name of the
  // new guard.
  const { champion: _champion, championDiscoveredDay: _day, ...rest } = camp;
  const generation = (camp.generation ?? 0) + 1;
  // Cuts off an earlier suffix first, so camp-central-3-0~1 becomes camp-central-3-0~2. With the
  // new id, kills of parties from the old camp don't lower the fresh count.
  const id = `${camp.id.split('~')[0]}~${generation}`;
  // Setting lastSpawnDay makes the rebuilt camp wait a full cooldown before its first party.
  return { ...rest, id, generation, x, y, destroyed: false, currentAlive: 0, lastSpawnDay: day };
}

/**
 * The new entities are only returned here, not added to the list that was passed in. Take both
 * fields together, because the camps already count them.
 */
export interface CampSpawn {
  readonly camps: readonly Camp[];
  readonly spawnedEntities: readonly WorldEntity[];
}

/** Camps send out new parties, beginning with those that have waited longest. Beaten bosses return after the cooldown of their camp. */
export function respawnCampEntities(
  camps: readonly Camp[],
  entities: readonly WorldEntity[],
  site: CampSite & { readonly difficulty?: DifficultyId },
): CampSpawn {
  const { party, day, difficulty, rng = Math.random } = site;
  const mayRespawn = (camp: Camp): boolean => {
    const { currentAlive = 0, maxAlive = 1, spawnCooldown = 0, isBoss, cleared, destroyed } = camp;
    // A destroyed ordinary camp must be relocated first, while a boss camp may return from
    // destruction.
    if (currentAlive >= maxAlive || (destroyed && !isBoss)) return false;
    // A boss that is gone without having been beaten skips the cooldown, but still doesn't appear
    // in front of the band.
    if (isBoss && !cleared) return isUnwatched(camp, party);
    const cooldownFactor = isBoss ? getBossCampRespawnCooldownMultiplier(difficulty) : 1;
    return daysSince(camp, day) >= spawnCooldown * cooldownFactor && isUnwatched(camp, party);
  };
  const ready = camps.filter(mayRespawn);
  const bosses = ready.filter(({ isBoss }) => isBoss);
  // Roamers of all camps share one limit. Bosses neither use up this room nor need it.
  const room = ready.length > 0 ? Math.max(0, rule('world_max_roamers') - entities.filter(isCampRoamer).length) : 0;
  if (bosses.length === 0 && room === 0) return { camps, spawnedEntities: [] };

  // Camps that have waited equally long keep their order in the list, since the sort is stable.
  const senders = ready
    .filter(({ isBoss }) => !isBoss)
    .toSorted((a, b) => (a.lastSpawnDay ?? 0) - (b.lastSpawnDay ?? 0))
    .slice(0, room);
  const spawnedEntities: WorldEntity[] = [];
  const sendOut = (camp: Camp): Camp => {
    if (bosses.includes(camp)) {
      const returned = reviveBossCamp(camp, day);
      spawnedEntities.push(spawnCampBossGuard(returned, rng));
      return returned;
    }
    // Without a templateIndex, or with one outside the list, the camp is returned unchanged.
    const template = senders.includes(camp) ? campTemplates[camp.templateIndex ?? -1] : undefined;
    if (!template) return camp;
    spawnedEntities.push(spawnCampRoamer(camp, template, site, rng));
    return { ...camp, currentAlive: (camp.currentAlive ?? 0) + 1, lastSpawnDay: day };
  };
  // This fills spawnedEntities as a side effect, so it has to run before the check below. New
  // parties come in the order of the camps, not of their waiting time.
  const sent = camps.map(sendOut);
  return spawnedEntities.length > 0 ? { camps: sent, spawnedEntities } : { camps, spawnedEntities };
}

/**
 * Exactly 10 tiles away is far enough.
 */
const isUnwatched = (camp: Camp, party: MapPoint): boolean => distanceBetween(camp, party) >= watchedDistance;

function reviveBossCamp(camp: Camp, day: number): Camp {
  // The treasures are restored from the boss's definition; a camp without one, or with an empty
  // list there, keeps what it has.
  const treasures = bossCampById.get(camp.id)?.uniqueLootIds ?? [];
  const uniqueLootIds = treasures.length > 0 ? treasures : camp.uniqueLootIds;
  // One living boss fills a camp whose maxAlive is 1, so it isn't sent again until the count
  // drops.
  return { ...camp, uniqueLootIds, currentAlive: 1, lastSpawnDay: day, cleared: false, destroyed: false };
}

// Contracts

/** Turns an ordinary hunt into an attack on the enemy camp nearest to the city, if one is near enough. */
export function retargetHuntQuestToCamp(quest: Quest, city: City, camps: readonly Camp[]): Quest {
  // A quest without a group counts as STANDARD.
  if (quest.type !== 'HUNT' || (quest.questGroup ?? 'STANDARD') !== 'STANDARD') return quest;
  // The target of the quest is a guard, so camps that have none can't be chosen.
  const camp = findNearest(camps.filter(isGuarded), city);
  if (!camp || distanceBetween(camp, city) > rule('camp_quest_radius')) return quest;
  // This guard is made only to read its fields and doesn't enter the world. Its id equals that of
  // the guard from syncCampGuards, so the quest points at the entity on the map.
  const { id, name, type } = createCampGuard(camp);
  return {
    ...quest,
    targetCampId: camp.id,
    targetEntityId: id,
    targetEntityName: name,
    targetEnemyType: type,
    targetWorldAIType: 'BOSS_CAMP',
    title: `清剿${name}`,
    description: `${city.name}发布悬赏：清剿附近的${name}，战后返回领取报酬。`,
  };
}
