import { hasFacility } from '../city/facilities';
import { travelByStable } from '../city/stableTravel';
import { canHandInHere } from '../city/tavern';
import { errorMessageOr } from '../platform/errorMessage';
import type { City } from '../world/types';
import { gameStore, update } from './gameStore';

/* Cities, and the ways into and out of their screens. */

interface Entry {
  /** The page with which the city's screen opens. */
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

/** `currentCity` needn't be changed: every update takes it from the list. */
export const updateCityById = (cityId: string, change: (city: City) => City): void =>
  update(({ cities }) => ({ cities: cities.map((city) => (city.id === cityId ? change(city) : city)) }));

/** Returns the text for the player. */
export function onStableTravel(destinationCityId: string): string {
  const { currentCity, cities, party } = gameStore.getState();
  if (!currentCity) return '当前不在城市中';
  const destination = cities.find(({ id }) => id === destinationCityId);
  if (!destination) return '未找到目的地';
  try {
    const { nextParty, message } = travelByStable(party, currentCity, destination);
    update(() => ({ party: nextParty }));
    // opens the stable there for another ride, unless a reward waits in this city
    enterCity(destination, canHandInHere(nextParty, destination) ? {} : { subView: 'STABLE' });
    return message;
  } catch (error) {
    return errorMessageOr(error, '未知错误');
  }
}

/** Opens the camp from a market. Closing it leads back there. */
export const onOpenInventory = (): void => update(() => ({ view: 'CAMP', campReturnTarget: 'CITY_MARKET', timeScale: 0 }));

export function closeCamp(): void {
  const { campReturnTarget, currentCity } = gameStore.getState();
  const isFromMarket = campReturnTarget === 'CITY_MARKET' && currentCity;
  update(() => ({ campReturnTarget: 'WORLD_MAP' }));
  if (isFromMarket) enterCity(currentCity, { subView: 'MARKET' });
  else returnToMap();
}

/** Only when the camp was opened from the market of a city with a smithy. */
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

/** Time stands still on the map until the player starts it. */
export const returnToMap = (): void => update(() => ({ view: 'WORLD_MAP', currentCity: null, timeScale: 0, isEncamped: false }));
