/*
 * Scatters the real rule table over small made-up worlds and checks what ends up where. `scatter`
 * builds a field from a function that names each tile's type, generates every chunk and joins the
 * results, so the tests see the whole map as one list. The worlds are stripes or single special
 * tiles, which lets the expected columns and distances be worked out by hand. The last test breaks
 * one rule on purpose to see it refused.
 */
import { expect, test } from 'vitest';
import { makeTiles } from '../../world/testWorld';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { WorldDetailField } from './detailField';
import { requireSoundRule, worldDetailRules } from './detailRules';
import { generateDetailChunk, type DetailPlacement } from './scatterDetails';

const size = 40;
const chunkSize = settings.detailChunkTiles;

function scatter(typeAt: (x: number, y: number) => string, seed = 7): DetailPlacement[] {
  const field = new WorldDetailField(makeTiles(size, typeAt), size);
  // The chunks cover the map only while `size` is a multiple of `chunkSize`.
  const chunks = Array.from({ length: (size / chunkSize) ** 2 }, (_, index) => index);
  return chunks.flatMap((index) => {
    const [column, row] = [index % (size / chunkSize), Math.floor(index / (size / chunkSize))];
    const placements = generateDetailChunk(field, seed, column, row, worldDetailRules);
    // Checked in each scatter: a thing outside its own chunk could also appear in the neighbouring
    // one.
    for (const { x, y } of placements) expect([Math.floor(x / chunkSize), Math.floor(y / chunkSize)]).toEqual([column, row]);
    return placements;
  });
}

const idsOf = (placements: readonly DetailPlacement[]): Set<string> => new Set(placements.map(({ rule }) => rule.id));
const tileOf = ({ x, y }: DetailPlacement) => [Math.floor(x), Math.floor(y)] as const;

test('the same land always carries the same things, each once; another world looks otherwise', () => {
  const meadow = scatter(() => 'PLAINS');
  expect(meadow.length).toBeGreaterThan(500);
  expect(scatter(() => 'PLAINS')).toEqual(meadow);
  // Two things of one rule at the same point would share a string and make the set smaller than
  // the list.
  expect(new Set(meadow.map(({ rule, x, y }) => `${rule.id} ${x} ${y}`)).size).toBe(meadow.length);
  expect(scatter(() => 'PLAINS', 8)).not.toEqual(meadow);
});

test('nothing grows on a road, and gravel only beside it', () => {
  // a road's two ends lie open
  const things = scatter((_, y) => (y === 20 ? 'ROAD' : 'PLAINS')).filter(({ x }) => x > 2 && x < size - 2);
  // The road fills row 20, so its middle line is at 20.5.
  const fromRoad = ({ y }: DetailPlacement): number => Math.abs(y - 20.5);
  for (const thing of things) {
    const { roadClearanceTiles, footprintRatio } = thing.rule;
    // The same sum as in `keepsToRoads`: half the road, the rule's clearance and the thing's
    // footprint.
    const clearance = settings.roadWidthTiles / 2 + roadClearanceTiles + thing.size * footprintRatio;
    expect(fromRoad(thing)).toBeGreaterThanOrEqual(clearance);
  }
  const gravel = things.filter(({ rule }) => rule.id === 'roadside_gravel');
  expect(gravel.length).toBeGreaterThan(20);
  expect(Math.max(...gravel.map(fromRoad))).toBeLessThanOrEqual(0.75);
});

test('mountains are ridges within and rocks at their rim; woods have an edge', () => {
  // Mountains take columns 0 to 11, plains 12 to 23 and forest 24 to 39.
  const things = scatter((x) => (x < 12 ? 'MOUNTAIN' : x >= 24 ? 'FOREST' : 'PLAINS'));
  const columnsOf = (id: string) => things.filter(({ rule }) => rule.id === id).map((thing) => tileOf(thing)[0]);
  // Column 11 touches the plains and has only five mountain neighbours, while column 10 has all
  // eight away from the map's upper and lower edge. So the ridges end at 10 and the fringe takes
  // 11.
  expect(Math.max(...columnsOf('mountain_ridges'))).toBe(10);
  expect(columnsOf('mountain_fringe')).toContain(11);
  expect(Math.min(...columnsOf('forest_pines'))).toBeGreaterThanOrEqual(24);
  const saplings = columnsOf('forest_edge_saplings');
  expect(saplings.length).toBeGreaterThan(0);
  // Only the greatest column is fixed here: 23, the last one before the forest. The next line
  // limits the least.
  expect([Math.min(...saplings), Math.max(...saplings)]).toEqual([expect.any(Number), 23]);
  expect(Math.min(...saplings)).toBeGreaterThanOrEqual(22);
});

test('a ruin stands alone in the middle of its tile; in towns nothing grows', () => {
  const things = scatter((x, y) => (y === 20 && x === 10 ? 'RUINS' : y === 20 && x === 30 ? 'CITY' : 'PLAINS'));
  // Measured from the tile's middle. A radius of 0.7 reaches almost to the corners, which are
  // about 0.707 away.
  const near = (x: number) => things.filter((thing) => Math.hypot(thing.x - x - 0.5, thing.y - 20.5) < 0.7);
  expect(near(10)).toMatchObject([{ x: 10.5, y: 20.5, rule: { id: 'ruins_landmark' } }]);
  expect(near(30)).toEqual([]);
});

test('snow, sand and marsh have their own growth', () => {
  // Snow is compared as an exact set, so a new rule for plain snow has to be added here; the other
  // two only need to contain the named rule.
  expect(idsOf(scatter(() => 'SNOW'))).toEqual(new Set(['snow_grass', 'snow_drifts', 'open_snow_pines']));
  expect(idsOf(scatter(() => 'DESERT'))).toContain('desert_dunes');
  expect(idsOf(scatter((x) => (x < 20 ? 'SWAMP' : 'PLAINS')))).toContain('wetland_grass');
});

// The first three break a single column's range and are named in the message; NaN fails because
// every comparison with it is false. The last two pass those ranges and fail where columns are
// compared with each other: the greatest size below the least, and a centred rule whose spacing
// isn't 1.
test.each([
  [{ sizeMinTiles: 0 }, 'world_map_details.csv: invalid grass.sizeMinTiles'],
  [{ density: 1.2 }, 'world_map_details.csv: invalid grass.density'],
  [{ order: Number.NaN }, 'world_map_details.csv: invalid grass.order'],
  [{ sizeMaxTiles: 0.1 }, 'Invalid world detail rule'],
  [{ anchorMode: 'TILE_CENTER' as const }, 'Invalid world detail rule'],
])('a rule with %j stops the game', (wrong, message) =>
  expect(() => requireSoundRule({ ...worldDetailRules[1]!, id: 'grass', ...wrong })).toThrow(message),
);
