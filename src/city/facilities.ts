import { cityFacilities, ensureStableFacility, withLinkedFacilities, type CityFacility } from '../world/gen/facilities';
import type { City } from '../world/types';

export { cityFacilitiesById, type CityFacility } from '../world/gen/facilities';

export const hasFacility = ({ facilities }: Pick<City, 'facilities'>, id: string): boolean => facilities.includes(id);

/** In the order in which the city shows them. */
export const listFacilities = (city: City): CityFacility[] => cityFacilities.filter(({ id }) => hasFacility(city, id));

/** For cities of old saves: drops facilities that the game no longer has, and adds those that must be there. */
export function repairCityFacilities(city: City): City {
  const known = listFacilities(city).map(({ id }) => id);
  const facilities = withLinkedFacilities(known.length > 0 ? known : ['MARKET', 'RECRUIT']);
  return ensureStableFacility({ ...city, facilities });
}
