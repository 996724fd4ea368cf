import { getCityLayouts, isPointInBounds } from '../cityFootprints';
import { worldMapSize } from '../gen/tiles';
import type { RandomSource } from '../../data/random';
import type { City, MapPoint } from '../types';
import { clampToTiles, distanceBetween, findNearest, pointAt, pointSegmentDistanceSq, randomPointAround } from './places';

/** Towns stay open: behind their walls travellers are safe, and nobody lies in wait before them. */

export const isInTown = (place: MapPoint, cities: readonly City[]): boolean =>
  getCityLayouts(cities).some(({ bounds }) => isPointInBounds(bounds, place));

/** The largest reach this far from their middle. */
const wallRadius = 3;

/** Guards look down on whoever stands here: nobody is hunted under their eyes. */
export const isUnderWalls = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < wallRadius);

/** Nobody appears here who is up to no good. */
const townGroundRadius = 5;

export const isBeforeTown = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < townGroundRadius);

/** From here on one sees who comes out of a gate, and is seen: whoever stays holds up the town's caravans. */
const townSightRadius = 8;

export const isInSightOfTown = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < townSightRadius);

export const leadsPastTown = (from: MapPoint, to: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => pointSegmentDistanceSq(city, from, to) < townGroundRadius ** 2);

const turns = [0, 1, -1, 2, -2, 3, -3, 4].map((eighth) => (eighth * Math.PI) / 4);

/** The place itself, or the next one from which no gate is barred. */
export function clearOfTowns(place: MapPoint, cities: readonly City[]): MapPoint {
  if (!isBeforeTown(place, cities)) return place;
  const town = findNearest(cities, place)!;
  const away = Math.atan2(place.y - town.y, place.x - town.x);
  const isFree = (point: MapPoint): boolean =>
    Math.min(point.x, point.y) >= 0 && Math.max(point.x, point.y) <= worldMapSize - 1 && !isBeforeTown(point, cities);
  const around = turns.map((turn) => pointAt(town, away + turn, townGroundRadius + 0.01));
  return around.find(isFree) ?? around[0]!;
}

/** Where somebody appears who is up to no good: around a place, between two distances. */
export const pickAmbushGround = (
  centre: MapPoint,
  [min, max]: readonly [number, number],
  cities: readonly City[],
  rng: RandomSource,
): MapPoint => clearOfTowns(clampToTiles(randomPointAround(centre, min, max, rng), 1), cities);
