import { hasFacility } from '../city/facilities';
import { travelByStable } from '../city/stableTravel';
import { canHandInHere } from '../city/tavern';
import { errorMessageOr } from '../platform/errorMessage';
import type { City } from '../world/types';
import { gameStore, update } from './gameStore';

/** Cities, and the ways into and out of their screens. */

interface Entry {
  /** Where its screen begins. */
  readonly subView?: string;
  readonly reforgeItemId?: string;
}

export const enterCity = (city: City, { subView, reforgeItemId }: Entry = {}): void =>
  update(() => ({
    view: 'CITY',
    currentCity: city,
    cityEntrySubView: subView ?? null,
    cityEntryReforgeItemId: reforgeItemId ?? null,
    isEncamped: false,
    timeScale: 0,
  }));

/** The open city follows its entry in the list. */
export const updateCityById = (cityId: string, change: (city: City) => City): void =>
  update(({ cities }) => ({ cities: cities.map((city) => (city.id === cityId ? change(city) : city)) }));

/** Answers what the player is told. */
export function onStableTravel(destinationCityId: string): string {
  const { currentCity, cities, party } = gameStore.getState();
  if (!currentCity) return '当前不在城市中';
  const destination = cities.find(({ id }) => id === destinationCityId);
  if (!destination) return '未找到目的地';
  try {
    const { nextParty, message } = travelByStable(party, currentCity, destination);
    update(() => ({ party: nextParty }));
    // the next ride, unless there is a reward to fetch first
    enterCity(destination, canHandInHere(nextParty, destination) ? {} : { subView: 'STABLE' });
    return message;
  } catch (error) {
    return errorMessageOr(error, '未知错误');
  }
}

/** From a market to the band's own things. */
export const onOpenInventory = (): void => update(() => ({ view: 'CAMP', campReturnTarget: 'CITY_MARKET', timeScale: 0 }));

export function closeCamp(): void {
  const { campReturnTarget, currentCity } = gameStore.getState();
  const isFromMarket = campReturnTarget === 'CITY_MARKET' && currentCity;
  update(() => ({ campReturnTarget: 'WORLD_MAP' }));
  if (isFromMarket) enterCity(currentCity, { subView: 'MARKET' });
  else returnToMap();
}

/** Only there the smithy is next door. */
export const canReforgeFromCamp = (): boolean => {
  const { campReturnTarget, currentCity } = gameStore.getState();
  return campReturnTarget === 'CITY_MARKET' && !!currentCity && hasFacility(currentCity, 'SMITHY');
};

export function onReforgeItem(itemId: string): void {
  const { currentCity } = gameStore.getState();
  if (!currentCity || !canReforgeFromCamp()) return;
  update(() => ({ campReturnTarget: 'WORLD_MAP' }));
  enterCity(currentCity, { subView: 'SMITHY', reforgeItemId: itemId });
}

/** Every way back to the map leads to a world that waits for the player. */
export const returnToMap = (): void => update(() => ({ view: 'WORLD_MAP', currentCity: null, timeScale: 0, isEncamped: false }));
