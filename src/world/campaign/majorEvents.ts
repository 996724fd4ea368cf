/*
 * Picks a major event to suit the state of the campaign and ties it to a place on the map.
 * `createMajorEvent` weighs the configured types, rolls with `rollCampaign` and builds an event
 * without a front. `assignMajorEventFront` then fills in the cities and rewrites the texts, so it
 * has to run before `announceMajorEvent` if the news is to name the front. The functions of
 * `worldOutcomes` are exported again from here, so importers need only one module.
 */
import { biomesById } from '../../data/biomes';
import { getCampaignConfig } from '../../data/campaignConfig';
import { clamp } from '../../data/numbers';
import { pickWeighted } from '../../data/random';
import { findNation, getNationRule, nationDisplayName, nationList } from '../sim/nations';
import { distanceBetween, findNearest } from '../sim/places';
import type { Announcement, City, Quest } from '../types';
import { emptyRouteInfluence, rollCampaign } from './campaignState';
import { cityStateLabel, majorEvents, type MajorEventConfig } from './tables';
import type { CampaignState, MajorEvent, RouteId } from './types';

export { findMajorEventOutcome, findMajorEventResolution } from './tables';
export * from './worldOutcomes';

/* Chooses the next major event, and the city that it is fought over. */

export const getMaxMajorEvents = (): number => getCampaignConfig('maxMajorEvents', 6);

/** Qin's progress and the influence of the three routes make some events more likely. */
function eventWeight(event: MajorEventConfig, { qinProgress, routeInfluence }: CampaignState): number {
  // At least 1, so that a setting of 0 can't divide by zero. At a scale of 60, an influence of 30
  // counts as 0.5, and from 150 on the cap of 2.5 holds.
  const scale = Math.max(1, getCampaignConfig('eventWeightInfluenceScale', 60));
  const weightOf = (influence: number): number => clamp(influence / scale, 0, 2.5);
  // The floor keeps an event possible even if negative weights would sink it.
  return Math.max(
    0.1,
    event.baseWeight +
      event.qinProgressWeight * clamp(qinProgress / 100, 0, 1.5) +
      event.qinInfluenceWeight * weightOf(routeInfluence.QIN) +
      event.feudatoryInfluenceWeight * weightOf(routeInfluence.FEUDATORY) +
      event.selfInfluenceWeight * weightOf(routeInfluence.SELF),
  );
}

/** Never the same twice in a row. */
export function chooseMajorEventType(state: CampaignState, day: number): MajorEventConfig | null {
  const last = state.majorEventHistory.at(-1);
  const candidates = majorEvents.filter(({ id }) => id !== last);
  const chosen = pickWeighted(
    candidates,
    (event) => eventWeight(event, state),
    () => rollCampaign(state, day, 3),
  );
  // The first event stands in if the pick yields none; null remains for an empty table.
  return chosen ?? majorEvents[0] ?? null;
}

/**
 * The id holds type and day, and `assignMajorEventFront` derives the front from it, so changing
 * its form moves the fronts.
 */
export const buildMajorEvent = (config: MajorEventConfig, day: number): MajorEvent => ({
  id: `major-${config.id}-${day}`,
  type: config.id,
  name: config.name,
  description: config.description,
  hint: config.hint,
  startDay: day,
  duration: config.duration,
  daysElapsed: 0,
  cityState: config.cityState,
  affectedBiomes: config.affectedBiomes,
  defaultRoute: config.defaultRoute,
  contributions: emptyRouteInfluence(),
  completedQuestKeys: [],
});

export function createMajorEvent(state: CampaignState, day: number): MajorEvent | null {
  const config = chooseMajorEventType(state, day);
  return config && buildMajorEvent(config, day);
}

export const biomeNamesText = (biomeIds: readonly string[]): string =>
  [...new Set(biomeIds)].map((id) => biomesById.get(id)?.name ?? id).join('、');

export const announceMajorEvent = ({ name, description, hint, affectedBiomes, cityState }: MajorEvent): Announcement => ({
  title: `天下大事：${name}`,
  description,
  effectSummary: `受影响区域：${biomeNamesText(affectedBiomes)}，局势目标：${cityStateLabel(cityState)}`,
  hint,
});

export const hasNations = (cities: readonly City[]): boolean => cities.some(({ originalNationId }) => originalNationId);

const isBorderCity = ({ faction, isNationCapital }: City): boolean =>
  faction !== 'QIN' && findNation(faction) !== undefined && !isNationCapital;

/** Each nation's city nearest to Qin, the most threatened first. */
function findFronts(cities: readonly City[], qinCities: readonly City[]): City[] {
  // Needs at least one Qin city, which `assignMajorEventFront` ensures before it calls.
  const distanceToQin = (city: City): number => distanceBetween(city, findNearest(qinCities, city)!);
  const byThreat = (one: City, other: City): number => distanceToQin(one) - distanceToQin(other);
  // If three nations' nearest cities lie 9, 4 and 6 away, the result is ordered 4, 6, 9. A nation
  // without an eligible city drops out.
  return nationList
    .flatMap(({ id }) => cities.filter((city) => city.faction === id && isBorderCity(city)).toSorted(byThreat)[0] ?? [])
    .toSorted(byThreat);
}

const sumOfCodes = (text: string): number =>
  Array.from({ length: text.length }, (_, i) => text.charCodeAt(i)).reduce((a, b) => a + b, 0);

/** In worlds with nations a major event is fought over one of their border cities. */
export function assignMajorEventFront(event: MajorEvent, cities: readonly City[]): MajorEvent {
  // An event with a front passes unchanged, so daily calls don't move it.
  if (event.targetCityId || !hasNations(cities)) return event;
  const qinCities = cities.filter(({ faction }) => faction === 'QIN');
  const fronts = qinCities.length > 0 ? findFronts(cities, qinCities) : [];
  // Also keeps the modulo below from dividing by 0.
  if (fronts.length === 0) return event;
  // With a front count of 2 and five fronts, a sum of 98 takes index 0 and 97 takes index 1; a
  // single front is taken whatever the sum.
  const front = fronts[sumOfCodes(event.id) % Math.min(getNationRule('campaign_front_count'), fronts.length)]!;
  const qinCity = findNearest(qinCities, front)!;
  // A nation with a single city has no rear city, and then the texts and the ids leave it out.
  const rearCity = findNearest(
    cities.filter((city) => city.faction === front.faction && city.id !== front.id),
    front,
  );
  const places = `${front.name}、${qinCity.name}${rearCity ? `或${rearCity.name}` : ''}`;
  return {
    ...event,
    targetCityId: front.id,
    defenderNationId: front.faction,
    relatedCityIds: [front, qinCity, rearCity].flatMap((city) => city?.id ?? []),
    affectedBiomes: [front.biome, qinCity.biome],
    description: `${event.description} 本轮战事集中在${nationDisplayName(front.faction)}的${front.name}附近。`,
    hint: `前往${places}的酒肆查看本轮委托。`,
  };
}

export const campaignKey = (eventId: string, routeId: string, cityId: string, questType: string): string =>
  [eventId, routeId, cityId, questType].join('|');

/** The cities around a front share their keys, so that a contract done in one of them is done in all. */
export const questKey = (event: MajorEvent, routeId: RouteId, cityId: string, type: Quest['type']): string =>
  campaignKey(event.id, routeId, event.targetCityId ?? cityId, type);
