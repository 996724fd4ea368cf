/*
 * Turns the campaign's list of worldOutcomes into changes of the world, with findMajorEventOutcome
 * supplying the effect of each. Cities and reinforcements can be recalculated day after day: a
 * city remembers the ids of the outcomes it has had, and a reinforcement's id is derived from its
 * outcome. Supplies have no such memory, so they depend on comparing the campaign before and after
 * a step. Update the cities before the reinforcements, whose type, name and nation come from the
 * city's current owner.
 */
import { keepRecord } from '../../data/sameRecord';
import { findNation, getNationRule, nationDisplayName } from '../sim/nations';
import { findCity, standingAt } from '../sim/places';
import type { City, Party, WorldEntity } from '../types';
import { findMajorEventOutcome } from './tables';
import type { CampaignState, MajorEvent, WorldOutcome } from './types';

/* What major events change when they are over: owners and states of cities, reinforcements on the map, and the band's supplies. */

/** Each outcome changes its city once. A capital keeps its owner. */
function applyOutcome(city: City, outcome: WorldOutcome, isCapital: boolean): City {
  const effect = findMajorEventOutcome(outcome);
  const applied = city.appliedWorldOutcomeIds ?? [];
  // Without the remembered ids, a repeated call would hand the city back to the old conqueror
  // after it had changed hands again, and would revive an effect that had run out.
  if (!effect || outcome.cityId !== city.id || applied.includes(outcome.id)) return city;
  // A win for any route but QIN gives the city to the nation recorded in the outcome.
  const conqueror = outcome.routeId === 'QIN' ? 'QIN' : outcome.nationId;
  return {
    ...city,
    faction: effect.capture && !isCapital ? conqueror : city.faction,
    appliedWorldOutcomeIds: [...applied, outcome.id],
    campaignCityEffect: { state: effect.state, untilDay: outcome.day + effect.duration, sourceId: outcome.id },
  };
}

function withEffectState(city: City, day: number): City {
  const { campaignCityEffect: effect, ...rest } = city;
  if (!effect) return city;
  // untilDay itself is already outside: an outcome of day 40 with duration 10 holds through day
  // 49. On day 50 the effect is dropped and the state set to NORMAL once; later calls find no
  // effect and leave the state alone.
  return day < effect.untilDay ? keepRecord(city, { ...city, state: effect.state }) : { ...rest, state: 'NORMAL' };
}

export const applyWorldOutcomesToCities = (
  cities: readonly City[],
  { worldOutcomes, activeMajorEvent: event }: Pick<CampaignState, 'worldOutcomes' | 'activeMajorEvent'>,
  day: number,
): City[] =>
  cities.map((city) => {
    // Outcomes apply in list order, so with two new ones for the same city the later effect
    // replaces the earlier one.
    const changed = worldOutcomes.reduce((now, outcome) => applyOutcome(now, outcome, Boolean(city.isNationCapital)), city);
    const today = withEffectState(changed, day);
    // Comes last because an event still running outranks what an earlier one left behind.
    return event?.relatedCityIds?.includes(city.id) ? keepRecord(today, { ...today, state: event.cityState }) : today;
  });

/** Sets the states of cities that major events change. Call it after `applyCrisisCityStates`, whose states it overrides. */
export function applyCampaignCityStates(
  cities: readonly City[],
  event: MajorEvent | null,
  state?: CampaignState | null,
  day = 0,
): City[] {
  // With a campaign state the `event` argument is ignored, and the state's own activeMajorEvent
  // counts instead.
  if (state) return applyWorldOutcomesToCities(cities, state, day);
  // A list of related cities decides alone, even when it is empty; the biomes count only when the
  // event has no such list.
  const isRelated = ({ id, biome }: City): boolean =>
    event !== null && (event.relatedCityIds?.includes(id) ?? event.affectedBiomes.includes(biome));
  return cities.map((city) => {
    if (isRelated(city)) return keepRecord(city, { ...city, state: event!.cityState });
    // Unrelated cities lose WAR and FAMINE, while PROSPEROUS stays.
    const isTroubled = city.state === 'WAR' || city.state === 'FAMINE';
    return isTroubled ? { ...city, state: 'NORMAL' } : city;
  });
}

/**
 * One fixed id for each outcome is what lets spawnCampaignReinforcements see that the soldiers are
 * already there.
 */
const reinforcementId = ({ id }: WorldOutcome): string => `campaign-patrol-${id}`;

function reinforcementType(outcome: WorldOutcome, city: City): string {
  if (outcome.routeId === 'SELF') return 'LOCAL_FORCE';
  // Goes by who holds the city now, not by the route that won.
  return city.faction === 'QIN' ? 'QIN_ARMY' : 'FEUDATORY_ARMY';
}

/** Soldiers of the city's owner appear there. After a victory of the SELF route, allies appear at the band's stronghold. */
function buildReinforcement(outcome: WorldOutcome, city: City, untilDay: number, state: CampaignState): WorldEntity {
  const isOwn = outcome.routeId === 'SELF';
  // Undefined for the SELF route and for an owner that isn't a nation; in both cases the soldiers
  // below become ALLY instead of NEUTRAL.
  const nationId = isOwn ? undefined : findNation(city.faction)?.id;
  return {
    id: reinforcementId(outcome),
    name: `${nationDisplayName(isOwn ? 'SELF' : city.faction)}援军`,
    type: reinforcementType(outcome, city),
    nationId,
    faction: nationId ? 'NEUTRAL' : 'ALLY',
    ...standingAt((isOwn && state.stronghold) || city),
    speed: getNationRule('campaign_patrol_speed'),
    aiState: 'PATROL',
    worldAIType: 'ARMY',
    alertRadius: getNationRule('campaign_patrol_alert'),
    chaseRadius: getNationRule('campaign_patrol_chase'),
    strength: getNationRule('campaign_patrol_strength'),
    linkedCityId: isOwn ? undefined : city.id,
    campaignEventId: outcome.id,
    campaignUntilDay: untilDay,
  };
}

/** Adds the reinforcements of outcomes, and removes those whose time is over. */
export function spawnCampaignReinforcements(
  entities: readonly WorldEntity[],
  cities: readonly City[],
  state: CampaignState,
  day: number,
): readonly WorldEntity[] {
  // Entities that no event sent stay. One that has an event but no end day counts as ending on day
  // 0, so it goes.
  const kept = entities.filter(({ campaignEventId, campaignUntilDay = 0 }) => !campaignEventId || day < campaignUntilDay);
  const present = new Set(kept.map(({ id }) => id));
  const arrived = state.worldOutcomes.flatMap((outcome) => {
    const effect = findMajorEventOutcome(outcome);
    const city = findCity(cities, outcome.cityId);
    const untilDay = outcome.day + (effect?.duration ?? 0);
    if (!effect?.patrol || day >= untilDay || !city || present.has(reinforcementId(outcome))) return [];
    return [buildReinforcement(outcome, city, untilDay, state)];
  });
  // Hands back the same array when nothing came or went, so a caller can tell by identity.
  // Comparing lengths is enough, since the filter only removes.
  return kept.length === entities.length && arrived.length === 0 ? entities : [...kept, ...arrived];
}

/** Gives the band the supplies of the events that the SELF route has won since `before`. */
export function collectSelfOutcomeSupplies(party: Party, before: CampaignState, after: CampaignState): Party {
  // Passing the same campaign twice gives nothing, but repeating the call with an old `before`
  // would pay the supplies again.
  const known = new Set(before.worldOutcomes.map(({ id }) => id));
  const won = after.worldOutcomes.filter(({ id, routeId }) => routeId === 'SELF' && !known.has(id));
  const spoils = won.flatMap((outcome) => findMajorEventOutcome(outcome) ?? []);
  if (spoils.length === 0) return party;
  // Adds up over several wins: two events with 5 and 3 food give 8.
  const sum = (kind: 'food' | 'medicine' | 'repair'): number => spoils.reduce((total, spoil) => total + spoil[kind], 0);
  return {
    ...party,
    food: party.food + sum('food'),
    medicine: party.medicine + sum('medicine'),
    repairSupplies: party.repairSupplies + sum('repair'),
  };
}
