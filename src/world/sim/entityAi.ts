import { moveAroundCityFootprints } from '../cityFootprints';
import type { City, Party, WorldEntity } from '../types';
import { armyMind } from './minds/army';
import { banditMind } from './minds/bandit';
import { beastMind } from './minds/beast';
import { garrisonMind, raidMind, standStill } from './minds/garrison';
import type { Mind, Surroundings } from './minds/mind';
import { nomadMind } from './minds/nomad';
import { traderMind } from './minds/trader';
import { entityStanceFromRelation, findNation, nationDisplayName } from './nations';
import { findCity } from './places';

export type { Surroundings } from './minds/mind';
export * from './roadRoute';

/* How the parties on the map decide what to do, and how they move. */

/** By `worldAIType`; parties of any other type behave like bandits. */
export const minds: Readonly<Record<string, Mind>> = {
  BEAST: beastMind,
  UNDEAD: beastMind,
  ARMY: armyMind,
  TRADER: traderMind,
  NOMAD: nomadMind,
  BOSS_CAMP: standStill,
};

function mindOf({ strongholdAction, worldAIType, type }: WorldEntity): Mind {
  if (strongholdAction === 'RAID_ASSAULT') return raidMind;
  if (strongholdAction === 'GARRISON_GUARD') return garrisonMind;
  return minds[worldAIType || type] ?? banditMind;
}

/** A city's soldiers take the nation and the name of the city's present owner. */
function serveCity(entity: WorldEntity, cities: readonly City[]): WorldEntity {
  const { linkedCityId, isQuestTarget, type, worldAIType, campaignEventId } = entity;
  const city = isQuestTarget || type === 'TRADER' ? undefined : findCity(cities, linkedCityId);
  if (!city) return entity;
  const nationId = findNation(city.faction)?.id;
  const faction = city.faction === 'SELF' ? 'ALLY' : entity.faction;
  const title = nationDisplayName(city.faction) + (campaignEventId ? '援军' : '巡防军');
  const name = worldAIType === 'ARMY' ? title : entity.name;
  const isSame = nationId === entity.nationId && faction === entity.faction && name === entity.name;
  return isSame ? entity : { ...entity, nationId, faction, name };
}

function takeSides(entity: WorldEntity, party: Party, cities: readonly City[]): WorldEntity {
  if (!entity.nationId) return entity;
  const serving = serveCity(entity, cities);
  const faction = entityStanceFromRelation(serving, party);
  return faction === serving.faction ? serving : { ...serving, faction };
}

const paceOf: Readonly<Record<string, number>> = { CHASE: 1.3, FLEE: 1.5, WANDER: 0.6 };

/** In tiles: a party so near to its target has arrived. */
export const worldArrivalEpsilon = 0.1;

/** Towards its target and never past it, around the cities on its way. */
export function moveEntityTowardTarget(entity: WorldEntity, seconds: number, cities: readonly City[]): WorldEntity {
  const { x, y, targetX, targetY, speed = 0, aiState = '' } = entity;
  if (targetX == null || targetY == null || speed <= 0) return entity;
  const rest = Math.hypot(targetX - x, targetY - y);
  if (rest < worldArrivalEpsilon) return entity;
  const step = Math.min(rest, speed * (paceOf[aiState] ?? 1) * seconds);
  const next = moveAroundCityFootprints(entity, { x: targetX, y: targetY }, step, cities);
  return { ...entity, x: next.x, y: next.y };
}

/** Lets a party decide and move for one moment. Returns the same record when it stands still. */
export function stepWorldEntity(entity: WorldEntity, around: Surroundings): WorldEntity {
  const { party, cities, seconds } = around;
  if (seconds <= 0) return entity;
  const own = takeSides(entity, party, cities);
  return moveEntityTowardTarget(mindOf(own)(own, around), seconds, cities);
}
