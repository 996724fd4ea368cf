import { countCityVisit } from '../data/ambitionState';
import { firstRefusal, refuse } from '../data/refusals';
import { list, number } from '../data/table/schema';
import { readSettings } from '../data/table/settings';
import { gateRefusal, isHostileNation } from '../world/sim/nations';
import { distanceBetween } from '../world/sim/places';
import type { City, Party } from '../world/types';
import { hasFacility } from './facilities';

/* For gold, the band travels from a city with a stable to another one in no time. */

const amount = number(0, { min: 0 });

const config = readSettings('stable_travel_config', {
  baseCost: amount,
  costPerTile: amount,
  minimumCost: amount,
  costRounding: number(1, { min: 1 }),
  /** Contracts that forbid this way of travelling: their goods or people must go by road. */
  blockedQuestTypes: list(),
});

export function getStableTravelCost(from: City, to: City): number {
  const { baseCost, costPerTile, minimumCost, costRounding } = config;
  const cost = Math.max(minimumCost, baseCost + distanceBetween(from, to) * costPerTile);
  return Math.ceil(cost / costRounding) * costRounding;
}

const hasStable = (city: City): boolean => hasFacility(city, 'STABLE');

export function stableTravelBlockedReason(party: Party, from: City, to: City): string | undefined {
  const quest = party.activeQuest;
  const isBound = quest !== null && !quest.isCompleted && config.blockedQuestTypes.includes(quest.type);
  return firstRefusal([
    [from.id === to.id, '已经在这座城市'],
    [!hasStable(from), '当前城市没有马厩'],
    [!hasStable(to), '目的地没有马厩'],
    [isBound, `${quest?.type === 'ESCORT' ? '护送' : '送货'}契约进行中，不能使用马厩传送`],
    [party.gold < getStableTravelCost(from, to), '金币不足'],
  ]);
}

export interface StableDestination {
  readonly city: City;
  readonly distance: number;
  readonly cost: number;
  readonly blockedReason?: string;
  /** The city lets nobody of the band in: the ride ends before its gate. */
  readonly gateRefusal?: string;
}

/** The nearest first. */
export const listStableDestinations = (from: City, cities: readonly City[], party: Party): StableDestination[] =>
  cities
    .filter((city) => city.id !== from.id && hasStable(city))
    .map((city) => ({
      city,
      distance: distanceBetween(from, city),
      cost: getStableTravelCost(from, city),
      blockedReason: stableTravelBlockedReason(party, from, city),
      gateRefusal: isHostileNation(party, city.faction) ? gateRefusal(city.faction) : undefined,
    }))
    .sort((a, b) => a.distance - b.distance || a.city.name.localeCompare(b.city.name, 'zh-CN'));

export interface StableJourney {
  readonly nextParty: Party;
  readonly message: string;
}

/** No time passes, and no delivery is completed by it. Throws the reason that blocks it. */
export function travelByStable(party: Party, from: City, to: City): StableJourney {
  refuse(stableTravelBlockedReason(party, from, to));
  const cost = getStableTravelCost(from, to);
  const arrived = { ...party, x: to.x, y: to.y, targetX: null, targetY: null, gold: party.gold - cost };
  return { nextParty: countCityVisit(arrived, to.id), message: `已抵达${to.name}（-${cost} 金）` };
}
