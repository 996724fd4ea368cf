import { distanceBetween, pointSegmentDistanceSq } from '../world/sim/places';
import type { MapPoint, WorldTile } from '../world/types';

/* Places beside and around a way over the map. */

export type Path = readonly MapPoint[];

export const segmentsOf = (path: Path): (readonly [MapPoint, MapPoint])[] =>
  path.length === 1 ? [[path[0]!, path[0]!]] : path.slice(1).map((to, index) => [path[index]!, to]);

export const isNearPath = (path: Path, place: MapPoint, radius: number): boolean =>
  segmentsOf(path).some(([from, to]) => pointSegmentDistanceSq(place, from, to) <= radius * radius);

export interface PathPlace {
  readonly point: MapPoint;
  /** Of length 1. */
  readonly direction: MapPoint;
}

/** The place at a distance along the path; its end for anything beyond. */
export function pointAlongPolyline(path: Path, distance: number): PathPlace {
  let place: PathPlace = { point: path[0]!, direction: { x: 1, y: 0 } };
  let rest = Math.max(0, distance);
  for (const [from, to] of segmentsOf(path)) {
    const length = distanceBetween(from, to);
    if (length === 0) continue;
    const direction = { x: (to.x - from.x) / length, y: (to.y - from.y) / length };
    const step = Math.min(rest, length);
    place = { point: { x: from.x + direction.x * step, y: from.y + direction.y * step }, direction };
    if (rest <= length) return place;
    rest -= length;
  }
  return place;
}

/** `sideOffset` tiles to the right of the path, seen in its direction. */
export function placeBeside(path: Path, distance: number, sideOffset: number): MapPoint {
  const { point, direction } = pointAlongPolyline(path, distance);
  return { x: point.x - direction.y * sideOffset, y: point.y + direction.x * sideOffset };
}

export const revealTilesAlong = (tiles: readonly WorldTile[], path: Path, radius: number): readonly WorldTile[] =>
  tiles.map((tile) => (!tile.explored && isNearPath(path, tile, radius) ? { ...tile, explored: true } : tile));
