/*
 * Checks the road search, painting and the guessing of directions on nine-by-nine maps drawn as
 * strings. Each test draws its own map, so what paintRoadPath changes in place stays within one
 * test. Tiles lie row by row, so `tiles[size + 1]` is the one at x 1, y 1.
 */
import { expect, test } from 'vitest';
import { makeTiles } from '../testWorld';
import type { WorldTile } from '../types';
import { findRoadPath, getRoadConnections, inferRoadConnections, migrateRoadConnections, paintRoadPath } from './roads';

const size = 9;
const mapOf = (...rows: string[]): WorldTile[] => {
  // Signs without an entry, and cells beyond the drawn rows, become plains, so a drawing shows
  // only the corner that matters.
  const types: Record<string, string> = { '#': 'ROAD', C: 'CITY', '^': 'MOUNTAIN' };
  return makeTiles(size, (x, y) => types[rows[y]?.[x] ?? ''] ?? 'PLAINS');
};

test('a road goes round a mountain, and through it where there is no way round', () => {
  const start = { x: 1, y: 1 };
  const goal = { x: 7, y: 1 };
  const pass = findRoadPath(start, goal, mapOf('....^', '....^', '....^', '....^'), size);
  expect([pass[0], pass.at(-1), pass.some(({ y }) => y >= 4)]).toEqual([start, goal, true]);
  const wall = mapOf(...Array.from({ length: size }, () => '....^'));
  // A mountain costs 100, above the search's limit of 50, so no way is found and the fallback
  // walks straight along row 1.
  expect(findRoadPath(start, goal, wall, size)).toEqual([1, 2, 3, 4, 5, 6, 7].map((x) => ({ x, y: 1 })));
});

test('where two roads meet, the tile keeps the directions of both', () => {
  const tiles = mapOf('.........', 'C.......C');
  paintRoadPath(
    tiles,
    [0, 1, 2].map((x) => ({ x, y: 1 })),
    size,
  );
  paintRoadPath(
    tiles,
    [
      { x: 1, y: 1 },
      { x: 2, y: 2 },
    ],
    size,
  );
  expect(tiles[size]).toMatchObject({ type: 'CITY', roadConnections: ['east'] });
  // The first path leaves west and east here and the second adds southEast; the list is clockwise,
  // not in order of painting.
  expect(tiles[size + 1]).toMatchObject({ type: 'ROAD', roadConnections: ['east', 'southEast', 'west'] });
  expect(tiles[size + 1]!.environment).toMatchObject({ groundType: 'PLAINS' });
});

test.each([
  ['a crossing', ['.#.', '###', '.#.'], ['north', 'east', 'south', 'west']],
  ['one straight neighbour and two diagonal ones: the wider angle', ['##.', '.#.', '..#'], ['north', 'southEast']],
  ['three diagonal neighbours: the straightest pair', ['#.#', '.#.', '..#'], ['southEast', 'northWest']],
  ['two diagonal neighbours', ['#.#', '.#.', '...'], ['northEast', 'northWest']],
])('%s', (_, rows, ways) => {
  // The tile asked about is the middle of each drawing. In the second case northWest is one eighth
  // of a turn from north and southEast three, so southEast wins.
  expect(inferRoadConnections(mapOf(...rows), 1, 1, size)).toEqual(ways);
});

test('roads of old saves get a direction where the next tile leads back', () => {
  const old = mapOf('C..', '#..', '##.');
  const tiles = migrateRoadConnections(old, size);
  expect([0, 1, 2].map((y) => tiles[y * size]!.roadConnections)).toEqual([undefined, ['north', 'south'], ['north', 'east']]);
  // Every road has its list by now, so the very same array comes back.
  expect(migrateRoadConnections(tiles, size)).toBe(tiles);
  expect(getRoadConnections(tiles, 0, 0, size)).toMatchObject({ south: true, east: false });
});
