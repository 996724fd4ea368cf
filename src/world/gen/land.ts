/*
 * Turns a seed and a map size into a row-by-row list of tiles. For each point, noise gives the
 * elevation, to which the ridges add, and the biome supplies base values from which temperature
 * and moisture deviate. Those values are then held against the thresholds in the biome's ecology
 * row to settle ground, vegetation and relief, from which the tile type follows. The ecology rows
 * and the ridges are read once, when the module loads, and a biome without an ecology row stops
 * the generation with an error.
 */
import { biomesByLatitude, type Biome } from '../../data/biomes';
import { clamp } from '../../data/numbers';
import { choice, number, readTable, text } from '../../data/table/schema';
import { terrainTypeFromEnvironment, worldEnvironmentConfig as config } from '../../data/tileEnvironment';
import type { Climate, Relief, TileEnvironment, WorldTile } from '../types';
import { PerlinNoise } from './noise';

/* Generates the land without cities and roads: heights, moisture, two ranges of mountains, and four biomes from north to south. */

const ecology = new Map(
  readTable('biome_ecology', {
    biome: text(),
    climate: choice<Climate>(['COLD', 'TEMPERATE', 'WET', 'ARID'], 'TEMPERATE'),
    groundType: text(),
    forestMoistureMin: number(),
    forestDetailMin: number(),
    forestElevationMax: number(),
    swampMoistureMin: number(),
    swampElevationMax: number(),
    snowTemperatureMax: number(),
    oasisMoistureMin: number(),
  }).map((row) => [row.biome, row]),
);

/**
 * Shared by the boundaries, the ridges and the noise fields: changing it reshapes all of them.
 */
const lacunarity = config('noise_lacunarity');
const boundaryWarp = config('biome_boundary_warp_ratio');
const boundaryScale = config('biome_boundary_noise_scale');
const boundaryOctaves = config('biome_boundary_noise_octaves');
/**
 * The boundaries have no persistence of their own. They use the one for moisture, so tuning it
 * moves the biomes too.
 */
const boundaryPersistence = config('moisture_noise_persistence');
const ridgePersistence = config('ridge_noise_persistence');
const ridgeStrength = config('ridge_elevation_strength');
const mountainElevation = config('mountain_elevation');
const hillsElevation = config('hills_elevation');
const heightSteps = config('height_steps');
const version = config('environment_version');
const latitudeInfluence = config('temperature_latitude_influence');
const temperatureInfluence = config('temperature_noise_influence');
const moistureInfluence = config('moisture_noise_influence');

/** Each boundary between biomes reads the same noise at another place, so that its line differs from the others. */
const BOUNDARY_DISTANCE = 17.13;

/** The biome at this point. Biomes lie from north to south, with wavy boundaries. */
export function pickBiomeAtBoundary(x: number, y: number, size: number, noise: PerlinNoise): Biome {
  // `find` passes the index of the biome as `boundary`, so the boundaries read the noise at 0,
  // 17.13, 34.26 and so on. The wave depends on `x` but not on `y`, which gives each boundary a
  // single height per column.
  const isNorthOf = ({ yRangeMax }: Biome, boundary: number): boolean => {
    const wave = noise.fractalNoise(
      x * boundaryScale,
      boundary * BOUNDARY_DISTANCE,
      boundaryOctaves,
      boundaryPersistence,
      lacunarity,
    );
    // A wave of 0.5 leaves the boundary in place; 0 and 1 move it by the full warp to the north or
    // south. With a warp of 0.05, a limit of 0.25 and a wave of 0.7, the boundary lies at 0.27.
    return y / size < yRangeMax + (wave - 0.5) * 2 * boundaryWarp;
  };
  // The first match wins, so the list must run from north to south. The last biome takes whatever
  // is left and needs no boundary.
  return biomesByLatitude.slice(0, -1).find(isNorthOf) ?? biomesByLatitude.at(-1)!;
}

interface Ridge {
  /**
   * The column of the noise that this ridge reads. Different columns let two ridges share one
   * noise and still bend differently.
   */
  readonly line: number;
  readonly centre: number;
  readonly halfWidth: number;
  /**
   * The furthest that the ridge strays from its centre to either side, as a share of the map's
   * width.
   */
  readonly wiggle: number;
  /**
   * Applied to `y / size`, so a ridge has as many bends on a small map as on a large one.
   */
  readonly frequency: number;
  readonly octaves: number;
  readonly strength: number;
}

const readRidge = (name: string, line: number, strength: number): Ridge => ({
  line,
  centre: config(`${name}_ridge_x_ratio`),
  halfWidth: config(`${name}_ridge_width_ratio`),
  wiggle: config(`${name}_ridge_wiggle_ratio`),
  frequency: config(`${name}_ridge_frequency`),
  octaves: config(`${name}_ridge_octaves`),
  strength,
});

/** Where the two overlap, only the first counts. */
const ridges = [readRidge('main', 0, 1), readRidge('secondary', 100, config('secondary_ridge_strength'))];

/** How high the mountains that run from north to south stand here, from 0 to 1. */
export function ridgeElevation(x: number, y: number, noise: PerlinNoise, size: number): number {
  for (const { line, centre, halfWidth, wiggle, frequency, octaves, strength } of ridges) {
    const wave = noise.fractalNoise(line, (y / size) * frequency, octaves, ridgePersistence, lacunarity);
    const distance = Math.abs(x - (size * centre + (wave - 0.5) * 2 * size * wiggle));
    // Height falls evenly from the centre line to nothing at the edge. At size 100 with a half
    // width of 0.1, a point 5 tiles away gets half the strength. Returning here is what makes the
    // first ridge win.
    if (distance < size * halfWidth) return (1 - distance / (size * halfWidth)) * strength;
  }
  return 0;
}

export interface Weather {
  readonly biome: string;
  readonly elevation: number;
  readonly moisture: number;
  readonly temperature: number;
  /** Fine noise, which breaks woods into patches. */
  readonly detail: number;
}

const reliefAt = (elevation: number): Relief => {
  // Both limits are inclusive, and the higher one must be tested first, or mountains would count
  // as hills.
  if (elevation >= mountainElevation) return 'MOUNTAIN';
  return elevation >= hillsElevation ? 'HILLS' : 'FLAT';
};

/**
 * Compares the values as they come in; elevation and moisture are clamped only in the result.
 * Swamp goes before forest, and both can lie on ground that would otherwise be snow or desert.
 */
export function classifyTileEnvironment({ biome, elevation, moisture, temperature, detail }: Weather): TileEnvironment {
  const profile = ecology.get(biome);
  if (!profile) throw new Error(`Missing world ecology profile: ${biome}`);
  const { climate, forestMoistureMin, forestDetailMin, forestElevationMax } = profile;
  // Cold biomes lose their snow above this temperature, and arid ones their sand from the oasis
  // moisture on. Both then count as plains, while other climates keep their own ground.
  const isThawed = climate === 'COLD' && temperature > profile.snowTemperatureMax;
  const isOasis = climate === 'ARID' && moisture >= profile.oasisMoistureMin;
  const isSwamp = moisture > profile.swampMoistureMin && elevation < profile.swampElevationMax;
  const dryGround = isThawed || isOasis ? 'PLAINS' : profile.groundType;
  // Detail is the patchy part: where it is too low, even moist land stays open. At or above the
  // elevation limit no forest grows.
  const isWooded = moisture >= forestMoistureMin && detail >= forestDetailMin && elevation < forestElevationMax;
  return {
    version,
    biome,
    climate,
    groundType: isSwamp ? 'SWAMP' : dryGround,
    vegetation: isWooded && !isSwamp ? 'FOREST' : 'OPEN',
    relief: reliefAt(elevation),
    elevation: clamp(elevation, 0, 1),
    moisture: clamp(moisture, 0, 1),
  };
}

/** Noise with the scale, octaves and persistence of the settings that begin with `name`. */
function noiseField(name: string, seed: number): (x: number, y: number) => number {
  // One source per field. Fields with equal seeds would rise and fall together wherever their
  // scales match.
  const noise = new PerlinNoise(seed);
  const scale = config(`${name}_noise_scale`);
  const octaves = config(`${name}_noise_octaves`);
  const persistence = config(`${name}_noise_persistence`);
  return (x, y) => noise.fractalNoise(x * scale, y * scale, octaves, persistence, lacunarity);
}

/**
 * The same seed and size give the same land. The offsets 4000 and 5000 are left out here because
 * `generateWorld` uses them for cities and roads.
 */
export function generateLand(seed: number, size: number): WorldTile[] {
  const elevationAt = noiseField('elevation', seed);
  const moistureAt = noiseField('moisture', seed + 1000);
  const detailAt = noiseField('detail', seed + 2000);
  const ridgeNoise = new PerlinNoise(seed + 3000);
  const boundaryNoise = new PerlinNoise(seed + 6000);

  const tileAt = (x: number, y: number): WorldTile => {
    // A ridge on top of high ground can pass 1, so the sum is capped before it is classified and
    // turned into a height.
    const elevation = Math.min(1, elevationAt(x, y) + ridgeElevation(x, y, ridgeNoise, size) * ridgeStrength);
    const detail = detailAt(x, y);
    const biome = pickBiomeAtBoundary(x, y, size, boundaryNoise);
    // Negative in the northern half of the biome and positive in the southern. For a biome from
    // 0.25 to 0.5, a row at 0.5 gives 0.125. Wavy boundaries can push it beyond half the biome's
    // range.
    const southOfMiddle = y / size - (biome.yRangeMin + biome.yRangeMax) / 2;
    // Noise of 0.5 leaves the base value unchanged, here and for moisture. Detail also drives the
    // woods, so with a positive influence, spots rich in detail are warmer as well.
    const temperature = biome.baseTemperature + southOfMiddle * latitudeInfluence + (detail - 0.5) * temperatureInfluence;
    const moisture = biome.baseMoisture + (moistureAt(x, y) - 0.5) * moistureInfluence;
    const environment = classifyTileEnvironment({
      biome: biome.id,
      elevation,
      moisture: clamp(moisture, 0, 1),
      temperature: clamp(temperature, 0, 1),
      detail,
    });
    // Heights are whole steps. With 10 steps, elevation 0.57 gives 5, and exactly 1 gives 10, one
    // more than any lower elevation.
    const height = Math.floor(elevation * heightSteps);
    return { x, y, type: terrainTypeFromEnvironment(environment), height, explored: false, environment };
  };
  // At size 10, index 23 becomes (3, 2). Code that looks up a tile by `y * size + x` depends on
  // this order.
  return Array.from({ length: size * size }, (_, index) => tileAt(index % size, Math.floor(index / size)));
}
