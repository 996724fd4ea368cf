/*
 * Turns rows of the contract tables into contracts for one city on one day. For a major event, the
 * rows pass filters for event, route, side and work already done; what remains becomes a raw
 * contract, which `retargetCampaignQuest` may keep, turn against another nation or drop. For the
 * finale, the current stage gives at most one contract, and a siege must first find a city to
 * attack. The builders only read the state: outcomes are applied by the functions re-exported from
 * `contractResults`.
 */
import { signedNumber } from '../../data/numbers';
import { compareTexts } from '../../data/texts';
import { isHandedInAbroad } from '../sim/contracts';
import { findNation, resolveSiegeCaptureNation } from '../sim/nations';
import { findCity } from '../sim/places';
import { getQuestTargetKind } from '../stronghold/defence';
import type { City, Quest } from '../types';
import { hasNations, questKey } from './majorEvents';
import { retargetCampaignQuest } from './questTargets';
import { getRouteStages, majorEventQuestTemplates, type MajorEventQuestTemplate, type RouteStage } from './tables';
import type { CampaignState, FinaleState, MajorEvent, RouteId } from './types';

export * from './contractResults';
export * from './questTargets';

/* Builds the campaign's contracts: those of the running major event, and that of the finale's current stage. */

const withoutStop = (text: string): string => text.replace(/。$/, '');

/** Adds the change of Qin's progress to the end of the description. */
const withPressure = (description: string, qinProgress: number): string =>
  qinProgress === 0 ? description : `${withoutStop(description)}，秦势压力${signedNumber(qinProgress)}`;

/**
 * A list of cities decides alone, even if it is empty. The biomes count only for an event without
 * such a list.
 */
const isInvolved = ({ id, biome }: City, { relatedCityIds, affectedBiomes }: MajorEvent): boolean =>
  relatedCityIds?.includes(id) ?? affectedBiomes.includes(biome);

/** Each side offers its contracts in its own cities. Deliveries and escorts lead to the front, so they can't begin there. */
function isOffered({ routeId, questType }: MajorEventQuestTemplate, city: City, event: MajorEvent): boolean {
  const { defenderNationId, targetCityId } = event;
  // Without a defender there are no sides, so all cities that take part offer all contracts of the
  // event.
  if (!defenderNationId) return true;
  if (isHandedInAbroad(questType) && city.id === targetCityId) return false;
  // Contracts of SELF belong to no side and may begin in any city that takes part, even at the
  // front if they are fights.
  return routeId === 'SELF' || city.faction === (routeId === 'QIN' ? 'QIN' : defenderNationId);
}

/**
 * A fight of SELF is set against Qin even in a city of Qin. That is provisional:
 * `retargetCampaignQuest` must still run on the result.
 */
function sidesOf({ routeId, questType }: MajorEventQuestTemplate, defender: string | undefined): Partial<Quest> {
  if (!defender) return {};
  const issuers = { QIN: 'QIN', FEUDATORY: defender, SELF: undefined };
  const isFight = questType === 'HUNT' || questType === 'PATROL';
  return {
    issuerNationId: issuers[routeId],
    enemyNationId: isFight ? (routeId === 'QIN' ? defender : 'QIN') : undefined,
  };
}

/**
 * The result is still raw and may have the city's own nation as its enemy, so
 * `buildMajorEventQuests` passes it on to `retargetCampaignQuest` before anyone sees it.
 */
function buildEventQuest(
  template: MajorEventQuestTemplate,
  event: MajorEvent,
  city: City,
  day: number,
  cities: readonly City[],
): Quest {
  const { routeId, rewardQinProgress, description } = template;
  const { targetCityId } = event;
  // A patrol gets fixed coordinates only when it is offered in the front city itself; elsewhere
  // they stay undefined.
  const isFront = city.id === targetCityId;
  // Ends in a full stop so that it reads well alone. With a progress of 1, `withPressure` turns
  // the end into "地区，秦势压力+1".
  const place = targetCityId ? ' 目标位于本轮战事地区。' : '';
  return {
    id: `me-${event.id}-${routeId}-${city.id}-${day}`,
    questGroup: 'MAJOR_EVENT',
    routeId,
    majorEventId: event.id,
    type: template.questType,
    title: template.title,
    description: withPressure(description + place, rewardQinProgress),
    difficulty: template.difficulty,
    rewardGold: template.rewardGold,
    rewardInfluence: template.rewardInfluence,
    rewardQinProgress,
    sourceCityId: city.id,
    targetEntityName: template.targetEntityName,
    targetCityId,
    targetCityName: findCity(cities, targetCityId)?.name,
    patrolTargetX: isFront ? city.x : undefined,
    patrolTargetY: isFront ? city.y : undefined,
    isCompleted: false,
    daysLeft: template.daysLeft,
    ...sidesOf(template, event.defenderNationId),
  };
}

export function buildMajorEventQuests(
  { activeMajorEvent: event, lockedRoute }: CampaignState,
  city: City,
  day: number,
  cities: readonly City[] = [],
): Quest[] {
  if (!event || !isInvolved(city, event)) return [];
  // Finished work is filtered by key before anything is built. At the end `?? []` lets `flatMap`
  // leave out contracts for which no enemy could be found.
  return majorEventQuestTemplates
    .filter(({ eventId, routeId }) => eventId === event.type && (!lockedRoute || routeId === lockedRoute))
    .filter((template) => isOffered(template, city, event))
    .filter(({ routeId, questType }) => !event.completedQuestKeys.includes(questKey(event, routeId, city.id, questType)))
    .flatMap((template) => retargetCampaignQuest(buildEventQuest(template, event, city, day, cities), city, cities) ?? []);
}

/**
 * An id ending in 12 gives 12. An id without digits at its end gives Infinity and so comes after
 * all numbered ones.
 */
const endNumber = ({ id }: City): number => Number(/\d+$/.exec(id)?.[0] ?? Infinity);

/**
 * Compares numbers, so that 10 comes after 9, which a comparison of texts would reverse. Two ids
 * without a number are both Infinity; subtracting them would give NaN, so they are compared for
 * equality and then sorted by text.
 */
function byIdNumber(one: City, other: City): number {
  const [first, second] = [endNumber(one), endNumber(other)];
  if (first !== second) return first < second ? -1 : 1;
  return compareTexts(one.id, other.id);
}

/**
 * For QIN and SELF, a city of any other faction is an enemy's. The feudatories fight Qin alone.
 */
const isEnemyCity: Readonly<Record<RouteId, (city: City) => boolean>> = {
  QIN: ({ faction }) => faction !== 'QIN',
  FEUDATORY: ({ faction }) => faction === 'QIN',
  SELF: ({ faction }) => faction !== 'SELF',
};

/** The city that the stage's siege is for: its slot in the list of the enemy's cities, or the last of them if the list is shorter. */
function siegeTarget({ targetCitySlot }: RouteStage, finale: FinaleState, candidates: readonly City[]): City | undefined {
  // Captured cities drop out, so the list gets shorter during the finale and the same slot can
  // point to another city later.
  const enemies = candidates.filter((city) => !finale.capturedCityIds.includes(city.id) && isEnemyCity[finale.routeId](city));
  // In a realm without nations, factions can't tell friend from enemy, so the slot picks from all
  // candidates.
  const targets = hasNations(candidates) ? enemies : candidates;
  // Slot 5 in a list of 3 gives index 2. An empty list gives index -1 and so undefined, which
  // means no siege.
  return targets[Math.min(targetCitySlot, targets.length - 1)];
}

/**
 * Undefined for Qin and also for a faction that isn't a nation, so that the search in
 * `finaleIssuer` passes over both.
 */
const otherNation = ({ faction }: City): string | undefined => (faction === 'QIN' ? undefined : findNation(faction)?.id);

/**
 * A feudatory contract is issued by the city's own nation. If the city is Qin's or has no nation,
 * the first other nation among the candidates steps in, so their order matters.
 */
function finaleIssuer(routeId: RouteId, city: City, candidates: readonly City[]): string | undefined {
  if (routeId === 'SELF') return undefined;
  return routeId === 'QIN' ? 'QIN' : (otherNation(city) ?? candidates.map(otherNation).find(Boolean));
}

const noDaysCounted = 999999;

/**
 * Failures shorten a stage, but not below 3 days: 10 days with a pressure of 6.5 leave 4, and with
 * a pressure of 9 they leave 3. A negative pressure adds no days.
 */
function finaleDays({ questType, daysLeft }: RouteStage, failurePressure = 0): number {
  const isUnhurried = questType === 'SIEGE' || daysLeft <= 0;
  return isUnhurried ? noDaysCounted : Math.max(3, daysLeft - Math.max(0, Math.floor(failurePressure)));
}

/** What only a siege has: its city, its commander and whose the city will be. */
function siegeOrder(
  stage: RouteStage,
  target: City,
  issuerNationId: string | undefined,
  cities: readonly City[],
): Partial<Quest> {
  const { routeId } = stage;
  // Spread last into the contract, so the commander replaces the stage's own target name. Without
  // a named commander, the name is made from that of the city.
  return {
    targetCityId: target.id,
    targetCityName: target.name,
    targetEntityName: stage.siegeCommanderName ?? `${target.name}守将`,
    enemyNationId: findNation(target.faction)?.id,
    siegeCaptureNationId: resolveSiegeCaptureNation({ routeId, issuerNationId, targetCityId: target.id }, cities),
    siegeCaptureCity: true,
  };
}

/**
 * Null means that there is nothing to offer: the finale hasn't begun or is resolved, the index has
 * no stage, a siege has no city left, or retargeting found no enemy.
 */
export function buildFinaleStageQuest(
  { finalPhaseStarted, finaleState: finale }: CampaignState,
  city: City,
  day: number,
  cities: readonly City[] = [],
): Quest | null {
  if (!finalPhaseStarted || !finale || finale.resolved) return null;
  const { routeId } = finale;
  // Looked up by its own index and not by its position, so the order of the table doesn't matter.
  // An index past the last stage finds nothing.
  const stage = getRouteStages(routeId).find(({ stageIndex }) => stageIndex === finale.currentStageIndex);
  // A sorted copy, as the caller's list must stay as it is. Siege slots and the fallback issuer
  // both depend on this order, which makes them independent of the order in which the cities are
  // passed.
  const candidates = cities.toSorted(byIdNumber);
  const target = stage?.questType === 'SIEGE' ? siegeTarget(stage, finale, candidates) : undefined;
  if (!stage || (stage.questType === 'SIEGE' && !target)) return null;
  const issuerNationId = finaleIssuer(routeId, city, candidates);
  // Uses the name from the table, since a siege's commander is filled in only at the end of the
  // contract below.
  const kind = stage.targetEntityName ? getQuestTargetKind({ targetEntityName: stage.targetEntityName }) : undefined;
  const quest: Quest = {
    id: `finale-${routeId}-${stage.stageId}-${city.id}-${day}`,
    questGroup: 'FINALE',
    routeId,
    finaleStageId: stage.stageId,
    type: stage.questType,
    title: stage.title,
    description: withPressure(stage.description, stage.rewardQinProgress),
    difficulty: stage.difficulty,
    rewardGold: stage.rewardGold,
    rewardInfluence: stage.rewardInfluence,
    rewardQinProgress: stage.rewardQinProgress,
    sourceCityId: city.id,
    issuerNationId,
    targetEntityName: stage.targetEntityName,
    targetEnemyType: stage.siegeEnemyType ?? kind?.enemyType,
    targetWorldAIType: kind?.worldAIType,
    noDeadline: true,
    daysLeft: finaleDays(stage, finale.failurePressure),
    siegeTier: stage.siegeTier,
    siegeEnemyType: stage.siegeEnemyType,
    siegeAllyType: stage.siegeAllyType,
    siegeCommanderName: stage.siegeCommanderName,
    siegeDefenderRouteId: stage.siegeDefenderRouteId,
    checkpointType: stage.checkpointType,
    preparationHint: stage.preparationHint,
    failureConsequence: stage.failureConsequence,
    failureInfluenceLoss: stage.failureInfluenceLoss,
    failureQinProgressDelta: stage.failureQinProgressDelta,
    failureDaysPenalty: stage.failureDaysPenalty,
    failureStrongholdIntegrityLoss: stage.failureStrongholdIntegrityLoss,
    autoTurnInOnComplete: stage.autoTurnInOnComplete,
    isCompleted: false,
    ...(target && siegeOrder(stage, target, issuerNationId, candidates)),
  };
  return retargetCampaignQuest(quest, city, cities);
}
