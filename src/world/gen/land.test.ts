/*
 * Checks how weather becomes terrain, how the noise behaves, and how tiles without an environment
 * get one. The classification rows change a few values of one mild sample at a time, so each row
 * shows which threshold it crosses. The expected values rest on the real ecology and environment
 * tables, so a change to those tables can fail these tests without a change in code.
 */
import { describe, expect, test } from 'vitest';
import { makeTiles } from '../testWorld';
import { classifyTileEnvironment, type Weather } from './land';
import { PerlinNoise } from './noise';
import { biomeAt, biomeForLatitude, fillTileEnvironments, setWorldMapSize, terrainTypeFromEnvironment } from './tiles';

/**
 * At moisture 0.5 this stays open, while 0.52 already gives woods, so the plains' threshold for
 * forest lies between the two.
 */
const mild: Weather = { biome: 'CENTRAL_PLAINS', elevation: 0.5, moisture: 0.5, temperature: 0.6, detail: 0.5 };

test.each<[string, Partial<Weather>, string, string]>([
  ['open land', {}, 'PLAINS', 'FLAT'],
  ['woods', { moisture: 0.52 }, 'FOREST', 'FLAT'],
  ['wooded hills', { moisture: 0.6, elevation: 0.6 }, 'FOREST', 'HILLS'],
  ['wooded heights', { moisture: 0.6, elevation: 0.72 }, 'MOUNTAIN', 'MOUNTAIN'],
  ['low wet land', { moisture: 0.7, elevation: 0.3 }, 'SWAMP', 'FLAT'],
  ['the north', { biome: 'NORTHERN_TUNDRA', moisture: 0.3, temperature: 0.2 }, 'SNOW', 'FLAT'],
  ['a mild corner of the north', { biome: 'NORTHERN_TUNDRA', moisture: 0.3, temperature: 0.36 }, 'PLAINS', 'FLAT'],
  ['the wettest north', { biome: 'NORTHERN_TUNDRA', moisture: 1, elevation: 0, temperature: 0, detail: 0 }, 'SNOW', 'FLAT'],
  ['the desert', { biome: 'FAR_SOUTH_DESERT', moisture: 0.31 }, 'DESERT', 'FLAT'],
  ['an oasis', { biome: 'FAR_SOUTH_DESERT', moisture: 0.32 }, 'PLAINS', 'FLAT'],
])('%s', (_, weather, type, relief) => {
  // Several rows come in pairs around a threshold: in the desert, moisture 0.31 stays dry and 0.32
  // makes an oasis, and in the north, temperature 0.2 keeps the snow and 0.36 thaws it.
  const environment = classifyTileEnvironment({ ...mild, ...weather });
  expect([terrainTypeFromEnvironment(environment), environment.relief]).toEqual([type, relief]);
});

test('noise is smooth, and 0.5 at every whole point', () => {
  const noise = new PerlinNoise(42);
  expect([noise.noise2D(3, 5), noise.noise2D(-7, 300)]).toEqual([0.5, 0.5]);
  // The walk crosses whole coordinates and zero, where a mistake in joining neighbouring cells or
  // in handling negative numbers would show as a jump.
  for (let x = -2; x < 2; x += 0.01) expect(Math.abs(noise.noise2D(x, 0.3) - noise.noise2D(x + 0.01, 0.3))).toBeLessThan(0.03);
  expect(new PerlinNoise(43).noise2D(0.4, 0.3)).not.toBe(noise.noise2D(0.4, 0.3));
});

describe('tiles of old saves', () => {
  const size = 8;
  // Columns 0 to 2 are snow and the rest desert, with one road at (3, 3), which touches both.
  const old = makeTiles(size, (x, y) => (x === 3 && y === 3 ? 'ROAD' : x < 3 ? 'SNOW' : 'DESERT'));

  test('get their environment: natural ones from their type, built ones from a neighbour', () => {
    const filled = fillTileEnvironments(old, size);
    expect(filled[0]!.environment).toMatchObject({ climate: 'COLD', biome: 'NORTHERN_TUNDRA', legacy: true });
    // Index 27 is the road. It takes its climate from desert, but its biome from its row: 3 / 8 =
    // 0.375.
    expect(filled[3 * size + 3]!.environment).toMatchObject({ climate: 'ARID', biome: 'CENTRAL_PLAINS', inferred: true });
    // When no tile lacks an environment, the same array comes back rather than a copy.
    expect(fillTileEnvironments(filled, size)).toBe(filled);
  });

  test('belong to the biome of their row, also beyond the edge of the map', () => {
    expect(biomeAt(old, 2.5, 2, size)).toBe(biomeForLatitude(2, size));
    expect(biomeAt(old, -4, 99, size)).toBe('FAR_SOUTH_DESERT');
    // A boundary belongs to the biome south of it: row 2 of 8 is exactly 0.25.
    expect(biomeForLatitude(0.25 * size, size)).toBe('CENTRAL_PLAINS');
  });
});

test.each([0, 2.5, Number.NaN])('a world can’t be %d tiles wide', (size) => {
  expect(() => setWorldMapSize(size)).toThrow('Invalid world map size');
});
