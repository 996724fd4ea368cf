import { buildCombatEnvironment, rollCombatTerrainSeed } from '../../combat/field/environment';
import type { RandomSource } from '../../data/random';
import { worldMapSize } from '../gen/tiles';
import type { MapPoint, Party, WorldEntity } from '../types';
import { isMeeting } from './foes';
import { getNationRule, getWorldRaidProfile } from './nations';
import { clampWorldCoord, distanceBetween, findCity, homeOf } from './places';
import { clearTarget } from './travel';
import { changeParty, type World, type WorldStep } from './world';

/* Meetings of the band with other parties on the map. */

/** Settles the battlefield now, so that the player sees the real one before he decides whether to fight. */
function prepareEncounter(
  entity: WorldEntity,
  { party, tiles, camps, cities, trackedEntityId }: World,
  rng: RandomSource,
): WorldEntity {
  const { activeQuest: quest } = party;
  const isSiege = quest?.type === 'SIEGE' && quest.targetEntityId === entity.id;
  const combatLocation = isSiege ? findCity(cities, quest.targetCityId) : undefined;
  const place = combatLocation && ({ encounterKindOverride: 'SIEGE', combatLocation } as const);
  return {
    ...entity,
    pendingPlayerInitiated: entity.id === trackedEntityId,
    pendingCombatEnvironment: entity.pendingCombatEnvironment ?? buildCombatEnvironment(party, tiles, camps, entity, place),
    pendingCombatTerrainSeed: entity.pendingCombatTerrainSeed ?? rollCombatTerrainSeed(rng),
  };
}

export const meetBand: WorldStep = (world, { rng, tell }) => {
  const met = world.entities.find((entity) => isMeeting(entity, world));
  if (!met) return world;
  const pendingEncounter = prepareEncounter(met, world, rng);
  tell({ type: 'encounter', entity: pendingEncounter });
  return { ...world, pendingEncounter, trackedEntityId: null, timeScale: 0, isEncamped: false };
};

/** After a fight with a nation's party: a beaten one is removed, any other goes home and leaves the band alone for some hours. */
export function applyRaidDisengage(
  entities: readonly WorldEntity[],
  entity: WorldEntity,
  victory: boolean,
  isRetreat: boolean,
  day: number,
): readonly WorldEntity[] {
  if (!getWorldRaidProfile(entity)) return entities;
  if (victory && !isRetreat) return entities.filter(({ id }) => id !== entity.id);
  return entities.map((other) => (other.id === entity.id ? sendHome(other, day) : other));
}

function sendHome(entity: WorldEntity, day: number): WorldEntity {
  const home = homeOf(entity);
  return {
    ...entity,
    raidDisengageUntilDay: day + getNationRule('raid_disengage_days'),
    aiState: entity.type === 'TRADER' ? 'TRAVEL' : 'RETURN',
    targetX: home.x,
    targetY: home.y,
    targetEntityId: undefined,
    chaseOrigin: undefined,
    pendingCombatEnvironment: undefined,
    pendingCombatTerrainSeed: undefined,
    pendingPlayerInitiated: undefined,
  };
}

const awayFrom = (party: MapPoint, entity: MapPoint): MapPoint => {
  const distance = distanceBetween(party, entity);
  if (distance > 0.001) return { x: (party.x - entity.x) / distance, y: (party.y - entity.y) / distance };
  const inland = (coordinate: number): number => (coordinate < worldMapSize / 2 ? 1 : -1) / Math.SQRT2;
  return { x: inland(entity.x), y: inland(entity.y) };
};

const stepDistance = 1.1;
const clearDistance = 0.75;

/** Moves the band so far that the two don't meet again at once: away from the party, else to a side, else past it. */
export function stepAside(party: Party, entity: WorldEntity): Party {
  const { x, y } = awayFrom(party, entity);
  const directions: readonly MapPoint[] = [
    { x, y },
    { x: -y, y: x },
    { x: y, y: -x },
    { x: -x, y: -y },
    { x: 1, y: 0 },
    { x: -1, y: 0 },
    { x: 0, y: 1 },
    { x: 0, y: -1 },
  ];
  const place = directions
    .map((direction) => ({
      x: clampWorldCoord(entity.x + direction.x * stepDistance),
      y: clampWorldCoord(entity.y + direction.y * stepDistance),
    }))
    .find((point) => distanceBetween(point, entity) > clearDistance);
  return clearTarget({ ...party, ...place });
}

/** After a fight that wasn't won: a party that stays where it is would meet the band again at once. */
export function withdrawFrom(world: World, { id }: Pick<WorldEntity, 'id'>): World {
  const foe = world.entities.find((entity) => entity.id === id && isMeeting(entity, world));
  return foe ? changeParty(world, stepAside(world.party, foe)) : world;
}
