import type { Climate, TileEnvironment, WorldTile } from '../world/types';
import { biomeForLatitude } from './biomes';
import { clamp } from './numbers';
import { numericValue } from './table/cells';
import { rawRows } from './table/tables';

const settings = new Map(rawRows('world_environment').map(({ key, value }) => [key, numericValue(value)]));

export function worldEnvironmentConfig(key: string): number {
  const value = settings.get(key);
  if (value === undefined || !Number.isFinite(value)) throw new Error(`Missing world environment config: ${key}`);
  return value;
}

/** The tiles of a map are stored row by row from the north-west corner. */
export function findWorldTileAt(tiles: readonly WorldTile[], x: number, y: number, mapSize: number): WorldTile | undefined {
  return x < 0 || y < 0 || x >= mapSize || y >= mapSize ? undefined : tiles[y * mapSize + x];
}

/** Roads, cities and ruins hide the ground that they were built on. */
export const isBuiltTile = ({ type }: WorldTile): boolean => type === 'ROAD' || type === 'CITY' || type === 'RUINS';

const climateOfType: Readonly<Record<string, Climate>> = { SNOW: 'COLD', DESERT: 'ARID', SWAMP: 'WET' };
const moistureKeys: Readonly<Record<Climate, string>> = {
  COLD: 'legacy_snow_moisture',
  ARID: 'legacy_desert_moisture',
  WET: 'legacy_swamp_moisture',
  TEMPERATE: 'legacy_default_moisture',
};

/** What a tile of an old save must have been like, by its type alone. */
export function legacyTileEnvironment({ type, height, y }: WorldTile, mapSize: number): TileEnvironment {
  const climate = climateOfType[type] ?? 'TEMPERATE';
  const elevation = clamp((Number(height) || 0) / worldEnvironmentConfig('height_steps'), 0, 1);
  const isHilly = elevation >= worldEnvironmentConfig('hills_elevation');
  return {
    version: worldEnvironmentConfig('environment_version'),
    biome: biomeForLatitude(y, mapSize),
    climate,
    groundType: climate === 'TEMPERATE' ? 'PLAINS' : type,
    vegetation: type === 'FOREST' ? 'FOREST' : 'OPEN',
    relief: type === 'MOUNTAIN' ? 'MOUNTAIN' : isHilly ? 'HILLS' : 'FLAT',
    elevation,
    moisture: worldEnvironmentConfig(moistureKeys[climate]),
    legacy: true,
  };
}

/** Looks ring by ring until no farther ring could hold a nearer one. */
function findNearestNaturalTile({ x, y }: WorldTile, tiles: readonly WorldTile[], mapSize: number): WorldTile | undefined {
  let nearest: WorldTile | undefined;
  let leastDistance = Infinity;
  const radius = Math.floor(worldEnvironmentConfig('legacy_inference_radius'));
  for (let ring = 1; ring <= radius && ring ** 2 <= leastDistance; ring++) {
    for (let dy = -ring; dy <= ring; dy++) {
      const step = Math.abs(dy) === ring ? 1 : 2 * ring;
      for (let dx = -ring; dx <= ring; dx += step) {
        const tile = findWorldTileAt(tiles, x + dx, y + dy, mapSize);
        const distance = dx ** 2 + dy ** 2;
        if (tile && !isBuiltTile(tile) && distance < leastDistance) [nearest, leastDistance] = [tile, distance];
      }
    }
  }
  return nearest;
}

/** A built tile lies in the climate around it, at its own height. */
export function inferTileEnvironment(tile: WorldTile, tiles: readonly WorldTile[], mapSize: number): TileEnvironment {
  const own = legacyTileEnvironment(tile, mapSize);
  const nearest = findNearestNaturalTile(tile, tiles, mapSize);
  const around = nearest && (nearest.environment ?? legacyTileEnvironment(nearest, mapSize));
  const { version, biome, elevation, relief } = own;
  return { ...own, ...around, version, biome, elevation, relief, legacy: true, inferred: true };
}

const missingTile: WorldTile = { x: 0, y: 0, type: 'PLAINS', height: 0, explored: false };

export function tileEnvironment(tile: WorldTile = missingTile, tiles: readonly WorldTile[], mapSize: number): TileEnvironment {
  if (tile.environment) return tile.environment;
  return isBuiltTile(tile) ? inferTileEnvironment(tile, tiles, mapSize) : legacyTileEnvironment(tile, mapSize);
}

/** The terrain type of a tile, and of a battlefield on it. */
export function terrainTypeFromEnvironment({ relief, vegetation, groundType }: TileEnvironment): string {
  if (relief === 'MOUNTAIN') return 'MOUNTAIN';
  return vegetation === 'FOREST' ? 'FOREST' : groundType;
}
