/*
 * Builds a world in steps that each feed the next: land, sites for cities, the cities, the roads
 * between them and lastly the territory of the tiles. The steps that must repeat for a seed get a
 * random source made from that seed plus an offset of their own, 4000 for sites and 5000 for
 * roads, while the cities draw from `rng`. The size of the map decides how sites are found, and
 * the sites become city tiles before the roads are laid.
 */
import { cityNamePool } from '../../data/names';
import { createSeededRandom, randomIntWithRng, type RandomSource } from '../../data/random';
import { worldEnvironmentConfig } from '../../data/tileEnvironment';
import { getNationRule } from '../sim/nationTable';
import type { GeneratedWorld, WorldLayoutId, WorldTile } from '../types';
import { assignTileTerritories, generateCities, placeNationCities, placeLegacyCities, type CityPlacement } from './cities';
import { generateLand } from './land';
import { buildRoadNetwork } from './roads';
import { worldMapSize } from './tiles';

export interface WorldWishes {
  readonly size?: number;
  readonly layout?: WorldLayoutId;
  readonly seed?: number;
  /** For what cities offer; the land, its cities and roads follow from the seed alone. */
  readonly rng?: RandomSource;
}

const mostSeeds = 100000;

/** Throws when the cities of a nation don't find room; another seed may work. */
export function generateWorld(wishes: WorldWishes = {}): GeneratedWorld {
  const { size = worldMapSize, layout = 'CLASSIC', rng = Math.random } = wishes;
  // Without a given seed this draws from `rng` first, so `generateCities` then starts further
  // along the same sequence.
  const seed = wishes.seed ?? randomIntWithRng(0, mostSeeds - 1, rng);
  const land = generateLand(seed, size);
  const placements = settle(land, size, layout, createSeededRandom(seed + 4000));
  const cities = generateCities(placements, rng);
  const roads = buildRoadNetwork(build(land, placements, size), cities, size, createSeededRandom(seed + 5000));
  const tiles = assignTileTerritories(roads, cities);
  const version = worldEnvironmentConfig('environment_version');
  return { tiles: tiles.with(0, { ...tiles[0]!, worldGeneration: { version, seed } }), cities, seed };
}

const settle = (land: readonly WorldTile[], size: number, layout: WorldLayoutId, random: RandomSource): CityPlacement[] =>
  size < getNationRule('minimum_nation_map_size')
    ? placeLegacyCities(land, size, cityNamePool, random)
    : placeNationCities(land, size, layout, random);

function build(land: readonly WorldTile[], placements: readonly CityPlacement[], size: number): WorldTile[] {
  const built = [...land];
  // Tiles lie row by row: at size 10 the site (3, 2) is index 23. The tile is replaced by a new
  // record, so `land` stays as it was.
  for (const { x, y } of placements) built[y * size + x] = { ...built[y * size + x]!, type: 'CITY' };
  return built;
}
