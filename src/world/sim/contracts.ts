import type { City, MapPoint, Party, Quest, WorldEntity } from '../types';
import { isHostileNation } from './nations';
import { distanceBetween, findCity } from './places';

/* When a contract is done, where it is handed in, and which parties on the map belong to it. */

type Contract = Quest | null | undefined;

export const isOpen = (quest: Contract, ...types: Quest['type'][]): quest is Quest =>
  !!quest && !quest.isCompleted && types.includes(quest.type);

/** Changes the band's contract, unless that is completed. */
export function changeOpenQuest(party: Party, change: Partial<Quest>): Party {
  const { activeQuest: quest } = party;
  return quest && !quest.isCompleted ? { ...party, activeQuest: { ...quest, ...change } } : party;
}

/** Deliveries and escorts are paid in the city to which they lead, other contracts where they were accepted. */
export const isHandedInAbroad = (type: Quest['type']): boolean => type === 'DELIVERY' || type === 'ESCORT';

export const findTargetCity = ({ targetCityId, targetCityName }: Quest, cities: readonly City[]): City | undefined =>
  findCity(cities, targetCityId) ?? cities.find(({ name }) => name === targetCityName);

export const findHandInCity = (quest: Quest, cities: readonly City[]): City | undefined =>
  isHandedInAbroad(quest.type) ? findTargetCity(quest, cities) : findCity(cities, quest.sourceCityId);

/** The city that owes the reward doesn't let the band in. */
export const isRewardBarred = (party: Party, cities: readonly City[]): boolean => {
  const { activeQuest: quest } = party;
  return quest?.isCompleted === true && isHostileNation(party, findHandInCity(quest, cities)?.faction);
};

/** A completed contract can't be given up, unless the city that pays is closed to the band: then it would block every other contract. */
export const canDropQuest = (party: Party, cities: readonly City[]): boolean =>
  party.activeQuest !== null && (!party.activeQuest.isCompleted || isRewardBarred(party, cities));

const reputationLost = 3;

/** Ends the contract as failed, which costs reputation. */
export const dropQuest = (party: Party): Party => ({
  ...party,
  activeQuest: null,
  reputation: Math.max(0, party.reputation - reputationLost),
});

// Escorts

/** This near to its destination a caravan has arrived, and so has the band. */
export const escortArrivalDistance = 1.25;
const escortRouteEndDistance = 0.45;

export const escortDestinationCity = (quest: Contract, cities: readonly City[]): City | undefined =>
  quest?.type === 'ESCORT' ? findTargetCity(quest, cities) : undefined;

export const isEscortedCaravan = (quest: Contract, { id }: WorldEntity): boolean =>
  isOpen(quest, 'ESCORT') && quest.targetEntityId === id;

const ambushStart = 'escort-ambush-';

/** Those who lie in wait for the caravan of this contract. */
export const isEscortAmbushEntity = ({ id }: Pick<WorldEntity, 'id'>, questId: string | undefined): boolean =>
  !!questId && id.startsWith(`${ambushStart}${questId}-`);

export function isEscortCaravanAtDestination(quest: Contract, entity: WorldEntity, city: City): boolean {
  if (!isEscortedCaravan(quest, entity)) return false;
  const { escortRoute: route = [], escortRouteIndex: index = 0, linkedCityId } = entity;
  const end = route.at(-1);
  const isOnLastStretch = end !== undefined && index >= route.length - 1;
  return (
    linkedCityId === city.id ||
    distanceBetween(entity, city) <= escortArrivalDistance ||
    (isOnLastStretch && (index >= route.length || distanceBetween(entity, end) <= escortRouteEndDistance))
  );
}

export function findArrivedEscortCaravan(
  quest: Contract,
  entities: readonly WorldEntity[],
  cities: readonly City[],
): WorldEntity | undefined {
  const destination = isOpen(quest, 'ESCORT') && quest.targetEntityId ? escortDestinationCity(quest, cities) : undefined;
  return destination && entities.find((entity) => isEscortCaravanAtDestination(quest, entity, destination));
}

export interface EscortArrival {
  readonly arrived: boolean;
  readonly destinationCity?: City;
  /** The caravan's, once it has arrived. */
  readonly targetEntityId?: string;
  readonly reason?: 'ENTITY_ARRIVED' | 'PARTY_AT_DESTINATION' | 'TARGET_MISSING_PARTY_AT_DESTINATION';
}

/** An escort is also done when the band arrives first, wherever the caravan is then. */
export function resolveEscortArrival(
  quest: Contract,
  entities: readonly WorldEntity[],
  cities: readonly City[],
  x?: number,
  y?: number,
): EscortArrival {
  const destinationCity = escortDestinationCity(quest, cities);
  if (!destinationCity || !isOpen(quest, 'ESCORT')) return { arrived: false, destinationCity };
  const caravan = findArrivedEscortCaravan(quest, entities, cities);
  if (caravan) return { arrived: true, destinationCity, targetEntityId: caravan.id, reason: 'ENTITY_ARRIVED' };
  const isThere = x !== undefined && y !== undefined && distanceBetween({ x, y }, destinationCity) <= escortArrivalDistance;
  if (!isThere) return { arrived: false, destinationCity };
  const { targetEntityId } = quest;
  const isUnderWay = entities.some(({ id }) => id === targetEntityId);
  const reason = isUnderWay ? 'PARTY_AT_DESTINATION' : 'TARGET_MISSING_PARTY_AT_DESTINATION';
  return { arrived: true, destinationCity, targetEntityId, reason };
}

// Patrols

const defaultPatrolRadius = 1.4;

export const patrolRadiusOf = ({ patrolRadius = defaultPatrolRadius }: Quest): number => patrolRadius;

export function patrolPointOf({ patrolTargetX: x, patrolTargetY: y }: Quest): MapPoint | undefined {
  return x === undefined || y === undefined ? undefined : { x, y };
}

export const hasPatrolPoint = (quest: Quest): boolean => patrolPointOf(quest) !== undefined;

/** A patrol without a place counts everywhere. */
export function isNearPatrolPoint(quest: Quest, place: MapPoint, extra: number): boolean {
  const point = patrolPointOf(quest);
  return !point || distanceBetween(place, point) <= patrolRadiusOf(quest) + Math.max(0, extra);
}

/** In tiles: fights this far outside the patrol's radius still count. */
const patrolSlack = 1.2;

/** Whether an enemy who is beaten here counts for the patrol. None does before the band has reached the place itself. */
export const isOnPatrolGround = (quest: Quest, place: MapPoint): boolean =>
  quest.patrolArrived === true && hasPatrolPoint(quest) && isNearPatrolPoint(quest, place, patrolSlack);

const hasTargetName = ({ targetEntityName }: Quest, { name }: WorldEntity): boolean =>
  !targetEntityName || targetEntityName === name;

/** How far a party may stray from a place and still belong there. */
const strayDistance = ({ alertRadius = 0, chaseRadius = 0 }: WorldEntity): number => Math.max(2, alertRadius, chaseRadius);

export const isPatrolTargetEntity = (quest: Contract, entity: WorldEntity): boolean =>
  isOpen(quest, 'PATROL') &&
  entity.isQuestTarget === true &&
  hasTargetName(quest, entity) &&
  isNearPatrolPoint(quest, entity, strayDistance(entity));

/** Whether a fight with the party counts for the patrol: it was placed for it, or is another enemy nearby, but no guard of a camp. */
export function isPatrolAreaHostile(quest: Contract, entity: WorldEntity, extra = 1.6): boolean {
  if (!isOpen(quest, 'PATROL')) return false;
  const { id, isQuestTarget, isBossEntity, faction, worldAIType } = entity;
  const ownIds = [`patrol-hostile-${quest.id}-`, `patrol-hostile-respawn-${quest.id}-`];
  if (isQuestTarget && ownIds.some((start) => id.startsWith(start))) return true;
  if (faction !== 'HOSTILE' || worldAIType === 'BOSS_CAMP' || !hasTargetName(quest, entity)) return false;
  if (!quest.targetEntityName && isBossEntity && !isQuestTarget) return false;
  return isNearPatrolPoint(quest, entity, extra);
}

/** Whether the party is a target of the band's contract. Armies leave it alone, and it stays on the map. */
export function isActiveQuestTarget(entity: WorldEntity, { activeQuest: quest }: Party): boolean {
  if (entity.faction !== 'HOSTILE') return false;
  if (isOpen(quest, 'HUNT', 'SIEGE')) {
    if (quest.targetEntityId) return entity.id === quest.targetEntityId;
    return entity.isQuestTarget === true && hasTargetName(quest, entity);
  }
  return isPatrolTargetEntity(quest, entity);
}

/** Whether a contract has placed the party on the map. */
const isContracted = ({ id, isQuestTarget }: WorldEntity): boolean => isQuestTarget === true || id.startsWith(ambushStart);

/** Removes the parties of contracts that are over. Returns the same list when there are none. */
export function dismissContracted(entities: readonly WorldEntity[], party: Party): readonly WorldEntity[] {
  const { activeQuest: quest } = party;
  const isWanted = (entity: WorldEntity): boolean =>
    isActiveQuestTarget(entity, party) ||
    isEscortedCaravan(quest, entity) ||
    (isOpen(quest, 'ESCORT') && isEscortAmbushEntity(entity, quest.id));
  const isIdle = (entity: WorldEntity): boolean => isContracted(entity) && !isWanted(entity);
  return entities.some(isIdle) ? entities.filter((entity) => !isIdle(entity)) : entities;
}
