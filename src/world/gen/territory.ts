import { nationList } from '../sim/nationTable';
import type { City, WorldTile } from '../types';
import { squaredDistance } from './cityPlacement';

/* Which city each tile belongs to, and which nation each city of an old save. */

type Place = Pick<City, 'x' | 'y'>;

function nearestTo<T extends Place>(place: Place, others: readonly T[]): T {
  let nearest = others[0]!;
  let least = Infinity;
  for (const other of others) {
    const distance = squaredDistance(place, other);
    if (distance >= least) continue;
    nearest = other;
    least = distance;
  }
  return nearest;
}

/** Every tile belongs to the nearest city, in worlds that have nations. */
export function assignTileTerritories(tiles: readonly WorldTile[], cities: readonly City[]): readonly WorldTile[] {
  if (!cities.some(({ isNationCapital, originalNationId }) => isNationCapital && originalNationId)) return tiles;
  // Small records of one shape are faster to search, and the search reads them a million times.
  const places = cities.map(({ id, x, y }) => ({ id, x, y }));
  return tiles.map((tile) => ({ ...tile, territoryCityId: nearestTo(tile, places).id }));
}

/** For cities of old saves: each nation gets the city nearest its anchor as capital, and the others join the nearest capital. */
export function assignLegacyNations(cities: readonly City[], size: number): readonly City[] {
  if (cities.length === 0 || cities.some(({ originalNationId }) => originalNationId)) return cities;
  const capitals = new Map<City, string>();
  for (const { id, anchorX, anchorY } of nationList) {
    const free = cities.filter((city) => !capitals.has(city));
    if (free.length > 0) capitals.set(nearestTo({ x: anchorX * size, y: anchorY * size }, free), id);
  }
  return cities.map((city) => {
    const originalNationId = capitals.get(nearestTo(city, capitals.has(city) ? [city] : [...capitals.keys()]))!;
    const isKept = city.faction === 'SELF' || city.faction === 'QIN';
    return { ...city, originalNationId, isNationCapital: capitals.has(city), faction: isKept ? city.faction : originalNationId };
  });
}
