import { getCityLayouts, isPointInBounds } from '../world/cityFootprints';
import { distanceBetween } from '../world/sim/places';
import type { World } from '../world/sim/worldLoop';
import type { WorldEntity } from '../world/types';

/** From here one sees whoever comes out, and is there before he is away. */
const gateGuardDistance = 2.5;

/** A city's own soldiers may stand where they like, also those whom the band is to beat there. */
const isStranger = ({ faction, linkedCityId, nationId }: WorldEntity): boolean =>
  faction === 'HOSTILE' && !linkedCityId && !nationId;

/** Told of every moment, it names the towns that somebody has barred for a whole day. */
export function watchTowns(): (world: World) => string[] {
  const barredSince = new Map<string, number>();
  return ({ cities, entities, party: { day } }) => {
    const strangers = entities.filter(isStranger);
    return getCityLayouts(cities).flatMap(({ city, bounds, gate }) => {
      const guard = strangers.find(
        (entity) => isPointInBounds(bounds, entity) || distanceBetween(entity, gate) <= gateGuardDistance,
      );
      if (!guard) barredSince.delete(city.id);
      else if (!barredSince.has(city.id)) barredSince.set(city.id, day);
      return guard && day - barredSince.get(city.id)! >= 1 ? [`${guard.name} has barred ${city.name} for a day`] : [];
    });
  };
}
