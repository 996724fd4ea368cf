import { getCityLayouts, isPointInBounds } from '../cityFootprints';
import { worldMapSize } from '../gen/tiles';
import type { RandomSource } from '../../data/random';
import type { City, MapPoint } from '../types';
import { clampToTiles, distanceBetween, findNearest, pointAt, pointSegmentDistanceSq, randomPointAround } from './places';

/* Keeps towns accessible: travellers are safe inside, and enemies neither appear nor wait near the gates. */

export const isInTown = (place: MapPoint, cities: readonly City[]): boolean =>
  getCityLayouts(cities).some(({ bounds }) => isPointInBounds(bounds, place));

/** In tiles from the middle of a city: the largest cities reach so far. */
const wallRadius = 3;

/** Whether a place is so near to a city that bandits don't chase caravans there. */
export const isUnderWalls = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < wallRadius);

/** In tiles from the middle of a city: enemies don't appear nearer than this. */
const townGroundRadius = 5;

export const isBeforeTown = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < townGroundRadius);

/** In tiles from the middle of a city: bandits don't wait nearer than this, or they would stop every caravan that leaves it. */
const townSightRadius = 8;

export const isInSightOfTown = (place: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => distanceBetween(city, place) < townSightRadius);

export const leadsPastTown = (from: MapPoint, to: MapPoint, cities: readonly City[]): boolean =>
  cities.some((city) => pointSegmentDistanceSq(city, from, to) < townGroundRadius ** 2);

const turns = [0, 1, -1, 2, -2, 3, -3, 4].map((eighth) => (eighth * Math.PI) / 4);

/** The place itself, or, if enemies mustn't appear there, one nearby where they may. */
export function clearOfTowns(place: MapPoint, cities: readonly City[]): MapPoint {
  if (!isBeforeTown(place, cities)) return place;
  const town = findNearest(cities, place)!;
  const away = Math.atan2(place.y - town.y, place.x - town.x);
  const isFree = (point: MapPoint): boolean =>
    Math.min(point.x, point.y) >= 0 && Math.max(point.x, point.y) <= worldMapSize - 1 && !isBeforeTown(point, cities);
  const around = turns.map((turn) => pointAt(town, away + turn, townGroundRadius + 0.01));
  return around.find(isFree) ?? around[0]!;
}

/** A random place for an enemy: between two distances from the centre, and not too near to a town. */
export const pickAmbushGround = (
  centre: MapPoint,
  [min, max]: readonly [number, number],
  cities: readonly City[],
  rng: RandomSource,
): MapPoint => clearOfTowns(clampToTiles(randomPointAround(centre, min, max, rng), 1), cities);
