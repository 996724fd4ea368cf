/*
 * Generates whole worlds and checks what the rest of the game relies on: repeatable land, complete
 * nations, connected roads and stocked cities. The seed decides the land and the sites of cities,
 * while the separate rng decides what is found in them. One world with seed 7 is shared by several
 * tests, so they must not change it. Other seeds, layouts and a smaller map are generated where a
 * test needs them.
 */
import { describe, expect, test } from 'vitest';
import { stringSeededRandom } from '../../data/random';
import { nationList } from '../sim/nations';
import type { City, GeneratedWorld, WorldTile } from '../types';
import { generateWorld } from './generateWorld';
import { roadDirections } from './roads';
import { terrainTypeFromEnvironment, tileAtCell } from './tiles';

/**
 * Has to equal the default size of generateWorld, as worldOf passes none and the tests use it to
 * compute tile indices.
 */
const size = 160;
/**
 * The rng is seeded from the same number, so recruits, goods and contracts repeat as well.
 */
const worldOf = (seed: number, layout?: 'CLASSIC' | 'RANDOM') =>
  generateWorld({ seed, layout, rng: stringSeededRandom(`${seed}`) });
const world = worldOf(7);

/**
 * Leaves out what the rng decides, such as recruits and goods, so worlds with different luck can
 * be compared.
 */
const siteOf = ({ name, x, y, type, faction }: City) => [name, x, y, type, faction];
const landOf = ({ tiles }: GeneratedWorld) => tiles.map(({ type, height, roadConnections }) => [type, height, roadConnections]);
const distance = (a: City, b: City) => Math.hypot(a.x - b.x, a.y - b.y);

test('a seed always gives the same world, and another seed another', () => {
  // Same seed with another rng: land and cities must not depend on the luck of the goods.
  const otherGoods = generateWorld({ seed: 7, rng: stringSeededRandom('luck') });
  expect([landOf(otherGoods), otherGoods.cities.map(siteOf)]).toEqual([landOf(world), world.cities.map(siteOf)]);
  expect(landOf(worldOf(8))).not.toEqual(landOf(world));
});

test('every tile has its environment and its nearest city, the first one also the seed', () => {
  const cityIds = new Set(world.cities.map(({ id }) => id));
  // Tiles lie row by row, so x 3 and y 2 belong at index 2 * 160 + 3 = 323.
  const isWhole = ({ x, y, explored, environment, territoryCityId }: WorldTile, index: number) =>
    y * size + x === index && !explored && environment?.version === 2 && cityIds.has(territoryCityId!);
  expect(world.tiles.filter((tile, index) => !isWhole(tile, index))).toEqual([]);
  // The seed is stored on exactly one tile; the next line shows that it is the first.
  expect(world.tiles.flatMap(({ worldGeneration }) => worldGeneration ?? [])).toEqual([{ version: 2, seed: 7 }]);
  expect(world.tiles[0]!.worldGeneration).toBeDefined();
});

describe.each(['CLASSIC', 'RANDOM'] as const)('nations in a %s world', (layout) => {
  const { cities, tiles } = worldOf(11, layout);

  test('have all their cities, well apart and neither in swamps nor on mountains', () => {
    const counts = nationList.map(({ id }) => cities.filter(({ originalNationId }) => originalNationId === id).length);
    expect(counts).toEqual(nationList.map(({ cityCount }) => cityCount));
    // The capitals come first in the list of cities, in the order of nationList. Later checks rely
    // on this when they slice off seven.
    expect(cities.slice(0, 7).map(({ name, isNationCapital }) => [name, isNationCapital])).toEqual(
      nationList.map(({ capital }) => [capital, true]),
    );
    const typeCount = (type: string) => cities.filter((city) => city.type === type).length;
    expect([typeCount('CAPITAL'), typeCount('TOWN'), typeCount('VILLAGE')]).toEqual([7, 13, 13]);
    for (const city of cities) {
      // The distance to the nearest edge of the map, so both coordinates lie between 5 and 154.
      expect(Math.min(city.x, city.y, size - 1 - city.x, size - 1 - city.y)).toBeGreaterThanOrEqual(5);
      const tile = tileAtCell(tiles, city.x, city.y, size)!;
      // A city's tile has the type CITY, so the land beneath it has to be worked out again from
      // its environment.
      expect([tile.type, ['SWAMP', 'MOUNTAIN'].includes(terrainTypeFromEnvironment(tile.environment!))]).toEqual(['CITY', false]);
    }
    // Compares each city after the capitals with all those before it, capitals included: the one
    // at index 9 with the first 9. Each such pair is measured once. Distances between two capitals
    // aren't checked.
    const gaps = cities.slice(7).map((city, index) => cities.slice(0, index + 7).map((other) => distance(city, other)));
    expect(Math.min(...gaps.flat())).toBeGreaterThanOrEqual(7);
  });

  test('can reach each other by road, and every road leads back', () => {
    const seen = new Set<WorldTile>([tileAtCell(tiles, cities[0]!.x, cities[0]!.y, size)!]);
    // A Set also visits entries added during the loop, so this walks the road network outward from
    // the first city. Tiles already seen aren't added twice, which lets the walk end.
    for (const tile of seen) {
      for (const { key, opposite, dx, dy } of roadDirections) {
        if (!tile.roadConnections?.includes(key)) continue;
        const next = tileAtCell(tiles, tile.x + dx, tile.y + dy, size)!;
        // A road that leaves a tile eastward, say, must be entered as westward on its neighbour.
        expect(next.roadConnections).toContain(opposite);
        seen.add(next);
      }
    }
    // Every city was reached, and the next line shows that no connection leads onto a tile that is
    // neither road nor city.
    expect([...seen].filter(({ type }) => type === 'CITY')).toHaveLength(cities.length);
    expect([...seen].filter(({ type }) => type !== 'CITY' && type !== 'ROAD')).toEqual([]);
  });
});

test('a shuffled world has the same capitals, each in the place of another', () => {
  const capitals = worldOf(7, 'RANDOM').cities.slice(0, 7);
  expect(capitals.map(({ name }) => name)).toEqual(world.cities.slice(0, 7).map(({ name }) => name));
  // The names keep their order while the places change. Sorted, the x values must be the same
  // again, so capitals swap places and get no new ones.
  expect(capitals.map(({ x }) => x)).not.toEqual(world.cities.slice(0, 7).map(({ x }) => x));
  expect(capitals.map(({ x }) => x).toSorted()).toEqual(
    world.cities
      .slice(0, 7)
      .map(({ x }) => x)
      .toSorted(),
  );
});

test('every city has recruits, goods and contracts, and no legendary hero is in two cities', () => {
  for (const city of world.cities) {
    expect(city).toMatchObject({ state: 'NORMAL', faction: city.originalNationId, lastQuestRefreshDay: 1 });
    expect([city.recruits.length, city.market.length, city.quests.length].every((count) => count > 0)).toBe(true);
    expect(city.quests.every(({ issuerNationId }) => issuerNationId === city.faction)).toBe(true);
  }
  // One list of heroes for each of three worlds, as a hero may appear again in another world but
  // not twice in the same one.
  const many = [1, 2, 3].flatMap((seed) => [
    worldOf(seed).cities.flatMap(({ recruits }) => recruits.flatMap((r) => r.legendaryHeroId ?? [])),
  ]);
  // Without any hero the check for duplicates would prove nothing.
  expect(many.flat().length).toBeGreaterThan(0);
  for (const heroes of many) expect(new Set(heroes).size).toBe(heroes.length);
});

test('small maps have cities without nations', () => {
  // No rng is given, so the goods differ from run to run; the checks below look only at cities and
  // territory.
  const { cities, tiles } = generateWorld({ seed: 3, size: 79 });
  expect(cities.filter(({ type }) => type === 'CAPITAL')).toEqual([cities[0]]);
  expect(cities[0]).toMatchObject({ id: 'city-0', faction: 'NEUTRAL', biome: 'NORTHERN_TUNDRA' });
  // The field must be absent altogether, not merely undefined.
  expect(cities[0]).not.toHaveProperty('originalNationId');
  expect(tiles.some(({ territoryCityId }) => territoryCityId)).toBe(false);
});
