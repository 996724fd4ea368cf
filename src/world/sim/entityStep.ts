/*
 * Runs one moment for the parties on the map by passing the world through a fixed list of steps,
 * where each step works on the world that the one before it returned. A step that has nothing to
 * do hands back the very same world object, so callers can tell by identity that nothing changed.
 * First the parties move, then raids on strongholds are resolved, and later steps bring back
 * bosses and keep up the enemies that patrol and hunt contracts need. Random choices draw from the
 * moment's own `rng`, so the order of steps also fixes the order of the draws.
 */
import { wanderingBosses } from '../../combat/setup/roamingBosses';
import { pickWithRng, type RandomSource } from '../../data/random';
import { resolveRaidEngagements } from '../stronghold/raids';
import type { MapPoint, WorldEntity, WorldTile } from '../types';
import { clash } from './clashes';
import { changeOpenQuest, dismissContracted, isOpen, isPatrolAreaHostile, patrolPointOf } from './contracts';
import { meetBand } from './encounters';
import { stepWorldEntity, type Surroundings } from './entityAi';
import { buildEntityGrid } from './entityGrid';
import { getNationRule } from './nationTable';
import { distanceToNearestCity, findCity } from './places';
import { createHuntTarget, createPatrolHostile, createRoamingBoss, findQuestTargetEntity } from './quarry';
import { isPausedWithCalendar } from './travel';
import { changeParty, tellCampaign, type Moment, type World, type WorldStep } from './world';

/* One moment for all parties on the map other than the band. */

const moveEntities: WorldStep = (world, moment) => {
  const { entities, party, tiles, cities, isEncamped } = world;
  const { seconds, rng } = moment;
  // Figures for trailers don't move but stay in the grid, so other parties still notice them.
  // Parties paused with the calendar neither move nor appear in the grid.
  const isStill = (entity: WorldEntity): boolean => entity.isGmTrailerMarker === true || isPausedWithCalendar(entity, moment);
  // The grid holds the places from before the move, so that every party decides on the same
  // picture, whatever its position in the list.
  const others = buildEntityGrid(entities.filter((entity) => !isPausedWithCalendar(entity, moment)));
  const around: Surroundings = { party, tiles, cities, others, isBandEncamped: isEncamped, seconds, rng };
  const moved = entities.map((entity) => (isStill(entity) ? entity : stepWorldEntity(entity, around)));
  // Works because `stepWorldEntity` returns the same record for a party that stands still, and
  // `map` keeps the order, so equal indexes mean the same party.
  return moved.some((entity, index) => entity !== entities[index]) ? { ...world, entities: moved } : world;
};

/** Raid armies meet the guards of the strongholds they march on. */
const fightForStrongholds: WorldStep = (world, moment) => {
  const { party, entities } = world;
  if (!moment.isDated) return world;
  const raids = resolveRaidEngagements(party, entities, party.day);
  if (!raids.changed) return world;
  if (raids.notices.length > 0) moment.tell({ type: 'notices', texts: raids.notices, day: Math.floor(party.day) });
  // When the campaign takes the announcement, time stops on the map; otherwise the speed stays as
  // it was.
  const isTold = tellCampaign(moment, raids.announcement);
  return { ...world, party: raids.party, entities: raids.entities, timeScale: isTold ? 0 : world.timeScale };
};

/**
 * Limits the search on maps with little open ground. After the first draw and 30 more, the last
 * place is taken even if it isn't wild.
 */
const placementTries = 30;

/** A random place as far from cities as camps are. */
function pickOpenGround({ tiles, cities }: World, rng: RandomSource): MapPoint {
  const isWild = ({ x, y, type }: WorldTile): boolean =>
    type !== 'MOUNTAIN' && type !== 'CITY' && distanceToNearestCity(x, y, cities) >= getNationRule('camp_min_city_distance');
  // Needs at least one tile: with an empty list there would be no place to test or return.
  let place = pickWithRng(tiles, rng)!;
  for (let attempt = 0; attempt < placementTries && !isWild(place); attempt++) place = pickWithRng(tiles, rng)!;
  return place;
}

/** Roaming bosses appear from their first day on, and return some days after they were beaten. The tutorial has none. */
const returnBosses: WorldStep = (world, { rng }) => {
  if (world.gameMode === 'TUTORIAL') return world;
  const { entities, party, bossRespawnCooldowns } = world;
  // Whole days count, so a boss with `minDay` 5 and a cooldown of 12 is missing until day 12
  // begins, and 11.9 is still too early. A boss is taken as present if either its id or its
  // composition key is on the map.
  const day = Math.floor(party.day);
  const missing = wanderingBosses.filter(
    ({ bossId, compositionKey, name, minDay }) =>
      name !== '' &&
      day >= Math.max(minDay, bossRespawnCooldowns[bossId] ?? 0) &&
      !entities.some(
        (entity) => entity.isBossEntity && (entity.bossId === bossId || entity.bossCompositionKey === compositionKey),
      ),
  );
  if (missing.length === 0) return world;
  const bosses = missing.map((boss) => createRoamingBoss(boss, `roaming-boss-${boss.bossId}`, pickOpenGround(world, rng), rng));
  return { ...world, entities: [...entities, ...bosses] };
};

/**
 * In days, counted from the appearance of the last enemy and not from its end. After one that came
 * on day 3.00, day 3.05 is too soon and day 3.10 is not.
 */
const patrolRespawnInterval = 0.08;

/** Once the band has reached the place of its patrol, a new enemy appears there soon after the last one is gone. */
const supplyPatrol: WorldStep = (world, { rng }) => {
  const { party, entities, cities, patrolRespawnDays } = world;
  const { activeQuest: quest, day } = party;
  const point = isOpen(quest, 'PATROL') && quest.patrolArrived ? patrolPointOf(quest) : undefined;
  // Without a reached patrol the noted days are dropped, but an empty record is left alone so that
  // the world keeps its identity.
  if (!quest || !point) return Object.keys(patrolRespawnDays).length > 0 ? { ...world, patrolRespawnDays: {} } : world;
  // A quest without a noted day gives an infinite gap, so its first enemy comes at once.
  const isTooSoon = day - (patrolRespawnDays[quest.id] ?? -Infinity) < patrolRespawnInterval;
  if (isTooSoon || entities.some((entity) => isPatrolAreaHostile(quest, entity))) return world;
  const hostile = createPatrolHostile(quest, 'patrol-hostile-respawn', point, [0.6, 1.8], cities, rng);
  return { ...world, entities: [...entities, hostile], patrolRespawnDays: { ...patrolRespawnDays, [quest.id]: day } };
};

/** When the target of a hunt is missing, it is replaced by another party of its name, or a new one. A camp's guard returns by himself. */
export const keepHuntTarget = (world: World, { rng }: Pick<Moment, 'rng'>): World => {
  const { party, entities, cities } = world;
  const { activeQuest: quest } = party;
  if (!isOpen(quest, 'HUNT') || !quest.targetEntityName || quest.targetCampId) return world;
  const sourceCity = findCity(cities, quest.sourceCityId);
  const found = findQuestTargetEntity(quest, entities, { sourceCity, partyPosition: party });
  // The quest already points at this party, so there is nothing to bind.
  if (found && found.id === quest.targetEntityId) return world;
  const quarry = found ?? createHuntTarget(quest, quest.targetEntityName, sourceCity ?? party, cities, rng);
  // The quest gets the id of its quarry in both cases, but only a newly made one is added to the
  // list: a found one is there already, and adding it again would double it.
  const bound = changeParty(world, changeOpenQuest(party, { targetEntityId: quarry.id }));
  return found ? bound : { ...bound, entities: [...entities, quarry] };
};

const dismissIdle: WorldStep = (world) => {
  const entities = dismissContracted(world.entities, world.party);
  return entities === world.entities ? world : { ...world, entities };
};

/**
 * Movement comes first, so that the later steps see the new places. `keepHuntTarget` is last, so
 * that a target lost earlier in the moment is replaced before the moment ends.
 */
const entitySteps: readonly WorldStep[] = [
  moveEntities,
  fightForStrongholds,
  meetBand,
  returnBosses,
  clash,
  dismissIdle,
  supplyPatrol,
  keepHuntTarget,
];

export const stepWorldEntities: WorldStep = (world, moment) => entitySteps.reduce((now, step) => step(now, moment), world);
