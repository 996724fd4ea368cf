import type { CityState } from '../world/types';

/** What a city is going through, on the map and at its gate; nothing when all is well. */
export const cityStateSigns: Readonly<Partial<Record<CityState, string>>> = {
  WAR: '/assets/ui/city-states/war.svg',
  FAMINE: '/assets/ui/city-states/famine.svg',
  PROSPEROUS: '/assets/ui/city-states/prosperous.svg',
};
