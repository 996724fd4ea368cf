import { countCityVisit } from '../../data/ambitionState';
import { getCampaignConfig } from '../../data/campaignConfig';
import { moveAroundCityFootprints } from '../cityFootprints';
import { getStrongholdBonuses } from '../stronghold/bonuses';
import type { City, MapPoint, Party, WorldEntity } from '../types';
import { refreshCity } from './cityRounds';
import { changeOpenQuest, isOpen } from './contracts';
import { findTruceReason, isMeeting } from './foes';
import { gateRefusal, isHostileNation } from './nations';
import { clampWorldCoord, distanceBetween } from './places';
import { changeParty, type Moment, type WorldStep } from './world';

/* Moves the band, and handles its arrival. */

/** A day takes about eleven seconds on the march. */
const daysPerSecond = 0.0015 * 60;
const bandSpeed = 1.8;
const arrivalDistance = 0.1;
const entryDistance = 0.6;

/** Called only while the band marches or camps: the calendar stops while it just stands there. */
const passTime = (party: Party, seconds: number): Party => ({ ...party, day: party.day + seconds * daysPerSecond });

/** Caravans and raids of strongholds arrive on a set day. So while the calendar stops they stop too, and can't be met. */
export const isPausedWithCalendar = ({ strongholdAction }: WorldEntity, { isDated }: Moment): boolean =>
  !isDated && (strongholdAction === 'CARAVAN' || strongholdAction === 'RAID_ASSAULT');

export const clearTarget = (party: Party): Party =>
  party.targetX === null && party.targetY === null ? party : { ...party, targetX: null, targetY: null };

export const headTo = (party: Party, { x, y }: MapPoint): Party =>
  party.targetX === x && party.targetY === y ? party : { ...party, targetX: x, targetY: y };

export const travel: WorldStep = (world, moment) => {
  const { party, cities } = world;
  const { x, y, targetX, targetY, activeQuest } = party;
  if (world.isEncamped) return changeParty(world, passTime(clearTarget(party), moment.seconds));
  if (targetX === null || targetY === null) return world;

  const target = { x: targetX, y: targetY };
  const isEscorting = isOpen(activeQuest, 'ESCORT');
  const reach = isEscorting ? getCampaignConfig('escortFollowDistance', 0.18) : arrivalDistance;
  if (distanceBetween(party, target) > reach) {
    const pace = bandSpeed * (party.worldMoveSpeedMultiplier ?? 1) * (1 + getStrongholdBonuses(party.campaignState).moveMult);
    const next = moveAroundCityFootprints({ x, y }, target, pace * moment.seconds, cities);
    const moved = { ...party, x: clampWorldCoord(next.x), y: clampWorldCoord(next.y) };
    return changeParty(world, passTime(moved, moment.seconds));
  }
  return isEscorting ? world : arrive(world, moment);
};

const arrive: WorldStep = (world, { seconds, tell, rng }) => {
  const [next, ...pendingWaypoints] = world.pendingWaypoints;
  if (next) return { ...world, pendingWaypoints, party: headTo(world.party, next) };

  // an enemy who stands there meets the band before it enters a city or stronghold
  if (world.entities.some((entity) => isMeeting(entity, world))) return world;

  const arrived = changeParty(world, clearTarget(world.party));
  // a party that the band has followed into the city would draw it back there
  const halted = { ...arrived, timeScale: 0, trackedEntityId: null };
  const { party, cities } = arrived;
  const city = cities.find((place) => distanceBetween(place, party) < entryDistance);
  if (city && !isHostileNation(party, city.faction)) {
    const today = refreshCity(city, arrived, rng);
    tell({ type: 'cityReached', city: today });
    const known = today === city ? cities : cities.map((other) => (other === city ? today : other));
    return { ...halted, cities: known, party: visitCity(party, city) };
  }
  const followed = arrived.entities.find(({ id }) => id === arrived.trackedEntityId);
  const stronghold = party.campaignState.strongholds.find((place) => distanceBetween(place, party) < entryDistance);
  // a caravan begins its journey in a stronghold, and the band must be able to leave with it
  if (stronghold && followed?.strongholdAction !== 'CARAVAN') {
    tell({ type: 'strongholdReached', strongholdId: stronghold.id });
    return halted;
  }
  const refusal = findTruceReason(arrived) ?? (city && gateRefusal(city.faction));
  // a band beside the party that it follows is still on the march: caravans would stop with the calendar
  if (!refusal) return followed ? changeParty(world, passTime(world.party, seconds)) : arrived;
  tell({ type: 'refusal', text: refusal });
  return halted;
};

/** Counts the visit, and completes a delivery to this city. */
function visitCity(party: Party, { id }: City): Party {
  const { activeQuest } = party;
  const isDelivered = isOpen(activeQuest, 'DELIVERY') && activeQuest.targetCityId === id;
  const delivered = isDelivered ? changeOpenQuest(party, { isCompleted: true }) : party;
  return countCityVisit(delivered, id);
}
