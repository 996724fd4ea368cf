import { buildCombatEnvironment, rollCombatTerrainSeed } from '../../combat/field/environment';
import type { RandomSource } from '../../data/random';
import type { Party, WorldEntity } from '../types';
import { getNationRule, getWorldRaidProfile } from './nations';
import { distanceBetween, findCity, homeOf } from './places';
import type { World, WorldStep } from './world';

/** When somebody on the map comes up to the band, or the band to him. */

const encounterDistance = 0.6;

/** Traders and neutral soldiers pass by, unless the band goes for them. */
export function isEngageableOnContact(entity: WorldEntity, party: Party, trackedEntityId: string | null): boolean {
  const { id, type, faction, nationId, strongholdId, strongholdAction, isQuestTarget, raidDisengageUntilDay = 0 } = entity;
  if (strongholdId && strongholdAction !== 'RAID_ASSAULT') return false;
  if (type === 'TRADER' && (isQuestTarget || id === party.activeQuest?.targetEntityId)) return false;
  if (party.day < raidDisengageUntilDay) return false;
  return (nationId !== undefined && id === trackedEntityId) || (type !== 'TRADER' && faction === 'HOSTILE');
}

/** The ground of the fight is settled here and now: whoever looks at it before deciding sees what he will get. */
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
  const { party, trackedEntityId } = world;
  const met = world.entities.find(
    (entity) =>
      distanceBetween(entity, party) < encounterDistance &&
      !entity.isGmTrailerMarker &&
      !entity.isGmTrailerSiegeEnemy &&
      isEngageableOnContact(entity, party, trackedEntityId),
  );
  if (!met) return world;
  const pendingEncounter = prepareEncounter(met, world, rng);
  tell({ type: 'encounter', entity: pendingEncounter });
  return { ...world, pendingEncounter, trackedEntityId: null, timeScale: 0, isEncamped: false };
};

/** After a fight with a nation's people: beaten, they are gone; else they go home and leave the band alone for a while. */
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

/** Nobody hunts people who can't lift a weapon any more. */
export const letBandGo = (entities: readonly WorldEntity[], hunter: WorldEntity, day: number): readonly WorldEntity[] =>
  entities.map((other) => (other.id === hunter.id ? { ...sendHome(other, day), chaseOrigin: homeOf(other) } : other));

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
