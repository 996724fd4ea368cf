/*
 * Checks how land held by cities becomes border edges and then paths, and how lines are dashed,
 * simplified and moved sideways. The border tests spell a square map in letters through `world`,
 * so expected coordinates can be read off the strings: x counts along a row, y counts rows, and
 * whole numbers are tile corners.
 */
import { expect, test } from 'vitest';
import { makeCity, makeTiles } from '../../world/testWorld';
import type { City, WorldTile } from '../../world/types';
import { buildNationBorderEdges, buildNationBorderPaths, getNationBorderGeometry } from './borderGeometry';
import { dashPolyline, offsetPolyline, simplifyPolyline } from './polylines';

/** Each letter is the land of one city; `q` and `Q` are two cities of the same power. */
function world(...rows: string[]): { tiles: WorldTile[]; cities: City[]; size: number } {
  const size = rows.length;
  const tiles = makeTiles(size).map((tile) => ({ ...tile, territoryCityId: rows[tile.y]![tile.x]! }));
  const factions: Record<string, string> = { q: 'QIN', Q: 'QIN', c: 'CHU', s: 'SELF' };
  const cities = Object.entries(factions).map(([id, faction]) => makeCity({ id, faction }));
  return { tiles, cities, size };
}

test('the first of the two powers lies on the right of a border’s direction', () => {
  const edgesOf = (...rows: string[]) => {
    const { tiles, cities, size } = world(...rows);
    return buildNationBorderEdges(tiles, cities, size);
  };
  // The edge runs south along x = 1. Facing south, right is west, where CHU lies. With the land
  // swapped the edge must run north instead.
  expect(edgesOf('cq', 'cq')[0]).toMatchObject({ countries: ['CHU', 'QIN'], a: { x: 1, y: 0 }, b: { x: 1, y: 1 } });
  expect(edgesOf('qc', 'qc')[0]).toMatchObject({ countries: ['CHU', 'QIN'], a: { x: 1, y: 1 }, b: { x: 1, y: 0 } });
  expect(edgesOf('qQ', 'Qq')).toEqual([]);
});

test('edges become lines: a ring around an enclave, an open line from side to side', () => {
  const { tiles, cities, size } = world('qqqqqq', 'qcccqq', 'qcccqq', 'qcccqq', 'qqqqqq', 'ssssss');
  const paths = buildNationBorderPaths(buildNationBorderEdges(tiles, cities, size));
  expect(paths.map(({ countries, closed }) => [countries.join(), closed])).toEqual([
    ['QIN,SELF', false],
    ['CHU,QIN', true],
  ]);
  const [line, ring] = paths;
  // The last row belongs to `s`, so the line lies at y = 5 over the full width of 6.
  expect(line!.bounds).toEqual({ minX: 0, maxX: 6, minY: 5, maxY: 5 });
  // The enclave's corners are at 1 and 4; the margin of 0.1 leaves room for smoothing.
  expect(ring!.bounds.minX).toBeGreaterThan(0.9);
  expect(ring!.bounds.maxX).toBeLessThan(4.1);
});

test('where four lands meet, every edge still belongs to one line', () => {
  const { tiles, cities, size } = world('qqcc', 'qqcc', 'ccqq', 'ccqq');
  const edges = buildNationBorderEdges(tiles, cities, size);
  const paths = buildNationBorderPaths(edges);
  const length = paths
    .flatMap(({ points }) => points.slice(1).map((to, i) => Math.hypot(to.x - points[i]!.x, to.y - points[i]!.y)))
    .reduce((sum, part) => sum + part);
  // Four unit edges along x = 2 and four along y = 2, all meeting at (2, 2).
  expect(edges).toHaveLength(8);
  // corners are cut
  expect(length).toBeGreaterThan(6.5);
  expect(length).toBeLessThan(8);
});

test('borders are worked out anew when land changes hands, not when it becomes known', () => {
  const { tiles, cities, size } = world('cq', 'cq');
  const geometry = getNationBorderGeometry(tiles, cities, size);
  // `toBe` asks for the very same object, although the array and its tiles are new: knownCells
  // compares geometry by identity.
  expect(
    getNationBorderGeometry(
      tiles.map((tile) => ({ ...tile, explored: true })),
      cities,
      size,
    ),
  ).toBe(geometry);
  const conquered = cities.map((city) => (city.id === 'c' ? { ...city, faction: 'SELF' } : city));
  expect(getNationBorderGeometry(tiles, conquered, size).edges[0]!.countries).toEqual(['QIN', 'SELF']);
});

test('dashes run on around corners', () => {
  const from = (x: number) => ({ x, y: 0 });
  const dashes = dashPolyline([from(0), from(1), from(2)], false, 0.55, 0.32);
  // Dash and gap repeat every 0.87, so dashes start at 0, 0.87 and 1.74; the end of the line cuts
  // the last one short.
  expect(dashes.map((dash) => [dash[0]!.x, dash.at(-1)!.x].map((x) => Number(x.toFixed(2))))).toEqual([
    [0, 0.55],
    [0.87, 1.42],
    [1.74, 2],
  ]);
  // Its ends and the corner at x = 1, which it crosses.
  expect(dashes[1]).toHaveLength(3);
});

test('a line beside a line keeps its distance, at corners too', () => {
  const corner = [
    { x: 0, y: 0 },
    { x: 4, y: 0 },
    { x: 4, y: 4 },
  ];
  expect(offsetPolyline(corner, 1, 2)).toEqual([
    { x: 0, y: 1 },
    { x: 3, y: 1 },
    { x: 3, y: 4 },
  ]);
  // The added point is 0.3 off the straight line, within the tolerance of 0.5, so it goes; the
  // real corner stays.
  expect(simplifyPolyline([...corner.slice(0, 1), { x: 2, y: 0.3 }, ...corner.slice(1)], 0.5)).toEqual(corner);
});
