import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { remembered } from '../../data/remember';
import { worldMapSize } from '../gen/tiles';
import type { City, MapPoint, WorldEntity, WorldTile } from '../types';

/* Where things are on the map, and how far from each other. */

export const distanceBetween = (a: MapPoint, b: MapPoint): number => Math.hypot(a.x - b.x, a.y - b.y);

export const isWithin = (a: MapPoint, b: MapPoint, radius: number): boolean => distanceBetween(a, b) <= radius;

export function pointSegmentDistanceSq(point: MapPoint, from: MapPoint, to: MapPoint): number {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const lengthSq = dx * dx + dy * dy;
  const along = lengthSq === 0 ? 0 : ((point.x - from.x) * dx + (point.y - from.y) * dy) / lengthSq;
  const share = clamp(along, 0, 1);
  return (point.x - from.x - share * dx) ** 2 + (point.y - from.y - share * dy) ** 2;
}

/** Of equally near places, the first. */
export function findNearest<T extends MapPoint>(places: readonly T[], from: MapPoint): T | undefined {
  let nearest: T | undefined;
  let least = Infinity;
  for (const place of places) {
    const distance = distanceBetween(place, from);
    if (distance < least) [nearest, least] = [place, distance];
  }
  return nearest;
}

export function distanceToNearestCity(x: number, y: number, cities: readonly City[]): number {
  const nearest = findNearest(cities, { x, y });
  return nearest ? Math.hypot(nearest.x - x, nearest.y - y) : Infinity;
}

const citiesById = remembered((cities: readonly City[]) => new Map(cities.map((city) => [city.id, city])));

export const findCity = (cities: readonly City[], id: string | null | undefined): City | undefined =>
  id ? citiesById(cities).get(id) : undefined;

/** Moves a coordinate onto the map. */
export const clampWorldCoord = (value: number): number => clamp(value, 0, worldMapSize - 0.001);

/** Moves a point onto the map, at least `margin` tiles from its edge. */
export const clampToTiles = ({ x, y }: MapPoint, margin = 0): MapPoint => ({
  x: clamp(x, margin, worldMapSize - 1 - margin),
  y: clamp(y, margin, worldMapSize - 1 - margin),
});

export const pointAt = (from: MapPoint, angle: number, distance: number): MapPoint => ({
  x: from.x + Math.cos(angle) * distance,
  y: from.y + Math.sin(angle) * distance,
});

export const randomBetween = (min: number, max: number, rng: RandomSource): number => min + rng() * (max - min);

/** A random point, between two distances from the given one. */
export const randomPointAround = (from: MapPoint, min: number, max: number, rng: RandomSource): MapPoint =>
  pointAt(from, rng() * 2 * Math.PI, randomBetween(min, max, rng));

/** Where a new party stands: at its home, and without a target. */
export const standingAt = ({ x, y }: MapPoint) => ({ x, y, homeX: x, homeY: y, targetX: null, targetY: null });

export const homeOf = ({ x, y, homeX = x, homeY = y }: WorldEntity): MapPoint => ({ x: homeX, y: homeY });

export const isRoadOrCityTile = (tile: WorldTile | undefined): boolean => tile?.type === 'ROAD' || tile?.type === 'CITY';
