import { clamp, lerp, smoothstep } from '../../data/numbers';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';

/* How dense the fog is at a place, in tile corners: a soft, cloudy line that hides the squares under it. */

/** The same clouds over every world, fixed to the land. */
export function fogCloudHash(x: number, y: number): number {
  let hash = (Math.imul(x, 374761393) + Math.imul(y, 668265263)) >>> 0;
  hash = Math.imul(hash ^ (hash >>> 13), 1274126177);
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967295;
}

export function fogCloudNoise(x: number, y: number): number {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = smoothstep(x - left);
  return lerp(
    lerp(fogCloudHash(left, top), fogCloudHash(left + 1, top), across),
    lerp(fogCloudHash(left, top + 1), fogCloudHash(left + 1, top + 1), across),
    smoothstep(y - top),
  );
}

/** The smaller of two, without an edge where they meet. */
export function fogSmoothMin(a: number, b: number): number {
  const reach = settings.fogContourBlendTiles;
  const closeness = Math.max(reach - Math.abs(a - b), 0) / reach;
  return Math.min(a, b) - (closeness * closeness * reach) / 4;
}

/** Up to this distance from the middle of an unknown tile the fog is opaque. */
const fogEdgeOffsetTiles = Math.SQRT1_2 + 1 / settings.fogSamplesPerTile;

/** The fog of an unknown tile ends within this distance. */
export const fogReachTiles = Math.ceil(
  fogEdgeOffsetTiles + settings.fogFeatherTiles + settings.fogCloudAmplitudeTiles + settings.fogContourBlendTiles,
);

export interface KnownLand {
  readonly mapSize: number;
  /** 1 for each tile that the player knows, row by row. */
  readonly explored: Uint8Array;
}

/** Tiles beyond the world's edge count as unknown. */
const isKnown = ({ mapSize, explored }: KnownLand, x: number, y: number): boolean =>
  x >= 0 && y >= 0 && x < mapSize && y < mapSize && explored[y * mapSize + x] === 1;

export function isNearUnexplored(land: KnownLand, x: number, y: number): boolean {
  for (let row = y - fogReachTiles; row <= y + fogReachTiles; row++)
    for (let column = x - fogReachTiles; column <= x + fogReachTiles; column++) if (!isKnown(land, column, row)) return true;
  return false;
}

/** From 0, clear, to 1. */
export function fogAmountAt(land: KnownLand, x: number, y: number): number {
  const column = Math.floor(x);
  const row = Math.floor(y);
  if (!isKnown(land, column, row)) return 1;

  // squared distances of the four nearest unknown tiles, the nearest first
  let [first, second, third, fourth] = [Infinity, Infinity, Infinity, Infinity];
  for (let tileY = row - fogReachTiles; tileY <= row + fogReachTiles; tileY++) {
    for (let tileX = column - fogReachTiles; tileX <= column + fogReachTiles; tileX++) {
      if (isKnown(land, tileX, tileY)) continue;
      const distance = (tileX + 0.5 - x) ** 2 + (tileY + 0.5 - y) ** 2;
      if (distance < first) [first, second, third, fourth] = [distance, first, second, third];
      else if (distance < second) [second, third, fourth] = [distance, second, third];
      else if (distance < third) [third, fourth] = [distance, third];
      else if (distance < fourth) fourth = distance;
    }
  }
  if (first === Infinity) return 0;
  let nearest = Math.sqrt(first);
  for (const other of [second, third, fourth]) if (other < Infinity) nearest = fogSmoothMin(nearest, Math.sqrt(other));

  const cloud = fogCloudNoise(x / settings.fogCloudScaleTiles, y / settings.fogCloudScaleTiles);
  const clear = (nearest - fogEdgeOffsetTiles - cloud * settings.fogCloudAmplitudeTiles) / settings.fogFeatherTiles;
  return 1 - smoothstep(clamp(clear, 0, 1));
}
