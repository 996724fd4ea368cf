import type { City, MapPoint, Party, Quest, WorldEntity } from '../types';
import { isHostileNation } from './nations';
import { distanceBetween, findCity } from './places';

/** When a contract is as good as done, where it is handed in, and who on the map belongs to it. */

type Contract = Quest | null | undefined;

export const isOpen = (quest: Contract, ...types: Quest['type'][]): quest is Quest =>
  !!quest && !quest.isCompleted && types.includes(quest.type);

/** The active contract, while it is still that one and still open: what changes it must not change another. */
export function changeOpenQuest(party: Party, { id }: Pick<Quest, 'id'>, change: Partial<Quest>): Party {
  const { activeQuest } = party;
  if (!activeQuest || activeQuest.id !== id || activeQuest.isCompleted) return party;
  return { ...party, activeQuest: { ...activeQuest, ...change } };
}

/** Goods and caravans are handed over where they were sent, everything else where it was promised. */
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

/** What is done waits for its reward only, unless nobody will pay it: then it would keep the band from all other work. */
export const canDropQuest = (party: Party, cities: readonly City[]): boolean =>
  party.activeQuest !== null && (!party.activeQuest.isCompleted || isRewardBarred(party, cities));

const reputationLost = 3;

/** It failed. The band loses the contract and some of its name. */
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

/** The band may come first: the caravan that lags behind is as safe as it gets. */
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

/** Anywhere will do for a patrol without a place. */
export function isNearPatrolPoint(quest: Quest, place: MapPoint, extra: number): boolean {
  const point = patrolPointOf(quest);
  return !point || distanceBetween(place, point) <= patrolRadiusOf(quest) + Math.max(0, extra);
}

/** A fight on patrol counts a little way around the place, too. */
const patrolSlack = 1.2;

/** Whoever falls there is counted, once the band has reached the place itself. */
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

/** Somebody whom the band was sent to fight here, or who will do instead: not those who never leave their camp. */
export function isPatrolAreaHostile(quest: Contract, entity: WorldEntity, extra = 1.6): boolean {
  if (!isOpen(quest, 'PATROL')) return false;
  const { id, isQuestTarget, isBossEntity, faction, worldAIType } = entity;
  const ownIds = [`patrol-hostile-${quest.id}-`, `patrol-hostile-respawn-${quest.id}-`];
  if (isQuestTarget && ownIds.some((start) => id.startsWith(start))) return true;
  if (faction !== 'HOSTILE' || worldAIType === 'BOSS_CAMP' || !hasTargetName(quest, entity)) return false;
  if (!quest.targetEntityName && isBossEntity && !isQuestTarget) return false;
  return isNearPatrolPoint(quest, entity, extra);
}

/** Whom armies leave to the band, and who won't let go of it. */
export function isActiveQuestTarget(entity: WorldEntity, { activeQuest: quest }: Party): boolean {
  if (entity.faction !== 'HOSTILE') return false;
  if (isOpen(quest, 'HUNT', 'SIEGE')) {
    if (quest.targetEntityId) return entity.id === quest.targetEntityId;
    return entity.isQuestTarget === true && hasTargetName(quest, entity);
  }
  return isPatrolTargetEntity(quest, entity);
}

/** On the map for the sake of a contract, and for nothing else. */
const isContracted = ({ id, isQuestTarget }: WorldEntity): boolean => isQuestTarget === true || id.startsWith(ambushStart);

/** Whoever a contract brought onto the map leaves with it. The very same list when nobody has to. */
export function dismissContracted(entities: readonly WorldEntity[], party: Party): readonly WorldEntity[] {
  const { activeQuest: quest } = party;
  const isWanted = (entity: WorldEntity): boolean =>
    isActiveQuestTarget(entity, party) ||
    isEscortedCaravan(quest, entity) ||
    (isOpen(quest, 'ESCORT') && isEscortAmbushEntity(entity, quest.id));
  const isIdle = (entity: WorldEntity): boolean => isContracted(entity) && !isWanted(entity);
  return entities.some(isIdle) ? entities.filter((entity) => !isIdle(entity)) : entities;
}
