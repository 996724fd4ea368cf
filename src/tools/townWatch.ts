import { getCityLayouts, isPointInBounds } from '../world/cityFootprints';
import { distanceBetween } from '../world/sim/places';
import type { World } from '../world/sim/worldLoop';
import type { WorldEntity } from '../world/types';

/** How near a gate a stranger may be, and for how many days: passing is one thing, lying in wait another. */
const limits = [
  { reach: 2.5, days: 1 },
  { reach: 5, days: 3 },
];

/** A city's own soldiers may stand where they like, also those whom the band is to beat there. */
const isStranger = ({ faction, linkedCityId, nationId }: WorldEntity): boolean =>
  faction === 'HOSTILE' && !linkedCityId && !nationId;

type Watch = (world: World) => string[];

/** Told of every moment, it names the towns that somebody bars. */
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
