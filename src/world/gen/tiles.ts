import { biomeForLatitude } from '../../data/biomes';
import { settingsTable } from '../../data/table/settings';
import { findWorldTileAt, inferTileEnvironment, isBuiltTile, legacyTileEnvironment } from '../../data/tileEnvironment';
import type { WorldTile } from '../types';

export * from '../../data/biomes';
export * from '../../data/tileEnvironment';

/* The square of tiles that is the world: row by row from the north-west corner. */

export const getWorldConfigNumber = settingsTable('world_map_config').readConfigNumber;

const isMapSize = (size: number): boolean => Number.isInteger(size) && size >= 1;

export const defaultWorldMapSize = getWorldConfigNumber('map_size', 0);
if (!isMapSize(defaultWorldMapSize)) throw new Error('Invalid map_size');

/** Tiles a side of the world being played. Saves may hold worlds of another size. */
export let worldMapSize = defaultWorldMapSize;

export function setWorldMapSize(size: number): void {
  if (!isMapSize(size)) throw new Error('Invalid world map size');
  worldMapSize = size;
}

type Tiles = readonly WorldTile[];

export const tileAtCell = findWorldTileAt;

export const tileContainingPoint = (tiles: Tiles, x: number, y: number, size: number): WorldTile | undefined =>
  findWorldTileAt(tiles, Math.floor(x), Math.floor(y), size);

export const biomeAt = (tiles: Tiles, x: number, y: number, size: number): string =>
  tileContainingPoint(tiles, x, y, size)?.environment?.biome ?? biomeForLatitude(y, size);

/** For old saves: natural tiles first, because built ones copy the nearest of them. */
export function fillTileEnvironments(tiles: Tiles, size: number): Tiles {
  if (tiles.every(({ environment }) => environment)) return tiles;
  const natural = tiles.map((tile) =>
    tile.environment || isBuiltTile(tile) ? tile : { ...tile, environment: legacyTileEnvironment(tile, size) },
  );
  return natural.map((tile) => (tile.environment ? tile : { ...tile, environment: inferTileEnvironment(tile, natural, size) }));
}
