/*
 * Picks the map point where a camp is put, from a band of latitude, a list of terrains and the
 * places of cities. The band first narrows the tiles to candidates, by biome or by row. Random
 * draws among them come next, then a full search, then weaker fallbacks, so a point is returned
 * even when nothing fits.
 */
import { biomesById } from '../../data/biomes';
import { clamp } from '../../data/numbers';
import { pickWithRng, type RandomSource } from '../../data/random';
import { getWorldConfigNumber, worldMapSize } from '../gen/tiles';
import type { City, MapPoint, WorldTile } from '../types';
import { distanceToNearestCity } from './places';

type Range = readonly [number, number];

const overlap = ([from, to]: Range, [otherFrom, otherTo]: Range): number =>
  Math.max(0, Math.min(to, otherTo) - Math.max(from, otherFrom));

/** The biome that a band of latitude mostly lies in. */
function biomeOfBand(band: Range): string | undefined {
  // Starting at 0 with a strict comparison means that a band sharing nothing with a biome gives
  // undefined, and that the earlier biome wins a tie.
  let best: { readonly id?: string; readonly shared: number } = { shared: 0 };
  for (const { id, yRangeMin, yRangeMax } of biomesById.values()) {
    const shared = overlap(band, [yRangeMin, yRangeMax]);
    if (shared > best.shared) best = { id, shared };
  }
  return best.id;
}

const isMapped = ({ environment }: WorldTile): boolean => environment !== undefined && !environment.legacy;

/** A tile for a camp: on its preferred terrain, and far from cities. Two camps may get the same one. */
export function pickCampPosition(
  tiles: readonly WorldTile[],
  cities: readonly City[],
  yRange: Range,
  preferredTerrain: readonly string[],
  rng: RandomSource = Math.random,
): MapPoint {
  const first = clamp(Math.floor(yRange[0] * worldMapSize), 0, worldMapSize - 1);
  // At least one row stays in the range: on a map of 40 rows, 0.25 to 0.5 gives rows 10 to 19, and
  // 0.5 to 0.5 gives row 20 alone.
  const end = Math.max(first + 1, Math.min(worldMapSize, Math.ceil(yRange[1] * worldMapSize)));
  const biome = tiles.some(isMapped) ? biomeOfBand(yRange) : undefined;
  // A tile that isn't mapped is judged by its row even while the others go by biome.
  const isInBand = (tile: WorldTile): boolean =>
    biome && isMapped(tile) ? tile.environment!.biome === biome : tile.y >= first && tile.y < end;

  const distance = getWorldConfigNumber('camp_min_city_distance', 10);
  const fits = ({ type, x, y }: WorldTile): boolean =>
    type !== 'CITY' &&
    (preferredTerrain.length === 0 || preferredTerrain.includes(type)) &&
    distanceToNearestCity(x, y, cities) >= distance;

  const candidates = tiles.filter(isInBand);
  const attempts = Math.max(1, Math.floor(getWorldConfigNumber('camp_placement_attempts', 100)));
  for (let attempt = 0; attempt < attempts; attempt++) {
    const tile = pickWithRng(candidates, rng);
    if (tile && fits(tile)) return { x: tile.x, y: tile.y };
  }
  const { x, y } = pickWithRng(candidates.filter(fits), rng) ?? remotest(candidates, cities) ?? { x: 0, y: first };
  return { x, y };
}

function remotest(tiles: readonly WorldTile[], cities: readonly City[]): WorldTile | undefined {
  let best: WorldTile | undefined;
  // City tiles score -1 and can't beat this start, while a distance of 0 can; a list of cities
  // alone yields undefined.
  let farthest = -1;
  for (const tile of tiles) {
    const distance = tile.type === 'CITY' ? -1 : distanceToNearestCity(tile.x, tile.y, cities);
    if (distance > farthest) [best, farthest] = [tile, distance];
  }
  return best;
}
