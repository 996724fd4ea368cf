import { getCityLayouts, isPointInBounds } from '../world/cityFootprints';
import { distanceBetween } from '../world/sim/places';
import type { World } from '../world/sim/worldLoop';
import type { WorldEntity } from '../world/types';

/** How near a gate a stranger may be, and for how many days: it may pass by, but not lie in wait there. */
const limits = [
  { reach: 2.5, days: 1 },
  { reach: 5, days: 3 },
];

/** A city's own soldiers may stand where they like, also those whom the band is to beat there. */
const isStranger = ({ faction, linkedCityId, nationId }: WorldEntity): boolean =>
  faction === 'HOSTILE' && !linkedCityId && !nationId;

type Watch = (world: World) => string[];

/** To be called after each step of the world; names the cities whose gate a stranger has blocked for too long. */
export function watchTowns(): Watch {
  const watches = limits.map(({ reach, days }) => watchGates(reach, days));
  return (world) => watches.flatMap((watch) => watch(world));
}

function watchGates(reach: number, days: number): Watch {
  const barredSince = new Map<string, number>();
  return ({ cities, entities, party: { day } }) => {
    const strangers = entities.filter(isStranger);
    return getCityLayouts(cities).flatMap(({ city, bounds, gate }) => {
      const guard = strangers.find((entity) => isPointInBounds(bounds, entity) || distanceBetween(entity, gate) <= reach);
      if (!guard) barredSince.delete(city.id);
      else if (!barredSince.has(city.id)) barredSince.set(city.id, day);
      const since = barredSince.get(city.id) ?? day;
      return guard && day - since >= days
        ? [`${guard.name} has kept within ${reach} tiles of ${city.name} since day ${Math.floor(since)}`]
        : [];
    });
  };
}
