/*
 * Works out where the stronghold may send a caravan, and the days and gold of each trip. Cities
 * are filtered first and sorted next, and the figures are worked out for those that remain.
 */
import { getBuildingLevel } from '../../world/stronghold/bonuses';
import { getCaravanRewardGold, getCaravanTravelDays, getMaxPendingCaravans } from '../../world/stronghold/caravans';
import type { Stronghold } from '../../world/stronghold/types';
import { distanceBetween } from '../../world/sim/places';
import type { City } from '../../world/types';

export interface CaravanOffer {
  readonly city: City;
  readonly days: number;
  readonly gold: number;
  /** The trade route is there already. Another caravan improves its road. */
  readonly isLinked: boolean;
}

export const isCaravanLimitReached = ({ pendingCaravanCityIds }: Stronghold): boolean =>
  pendingCaravanCityIds.length >= getMaxPendingCaravans();

/** The cities to which a caravan can be sent: those without a trade route first, the nearest before others. */
export function listCaravanOffers(stronghold: Stronghold, cities: readonly City[]): CaravanOffer[] {
  // At the limit the list is empty, even for cities that have no caravan on the way.
  if (isCaravanLimitReached(stronghold)) return [];
  const { linkedCityIds, pendingCaravanCityIds, roadLevel } = stronghold;
  // A linked city is worth another caravan while the relay post is ahead of the road: post 2 with
  // road 1 allows it, post 1 with road 1 doesn't.
  const canWidenRoads = getBuildingLevel(stronghold, 'RELAY_POST') > roadLevel;
  const isLinked = ({ id }: City): boolean => linkedCityIds.includes(id);
  return cities
    .filter((city) => distanceBetween(city, stronghold) > 1 && !pendingCaravanCityIds.includes(city.id))
    .filter((city) => !isLinked(city) || canWidenRoads)
    .toSorted(
      (one, other) =>
        Number(isLinked(one)) - Number(isLinked(other)) || distanceBetween(one, stronghold) - distanceBetween(other, stronghold),
    )
    .map((city) => ({
      city,
      days: getCaravanTravelDays(stronghold, city),
      gold: getCaravanRewardGold(stronghold, city),
      isLinked: isLinked(city),
    }));
}
