/*
 * Checks the environment worked out for tiles that carry none: a built tile borrows its climate
 * from open land nearby, and an absent tile counts as flat grass.
 */
import { expect, test } from 'vitest';
import type { WorldTile } from '../world/types';
import { tileEnvironment } from './tileEnvironment';

/** A map of an old save: only types and heights. */
const oldMap = (size: number, types: Readonly<Record<string, string>>): WorldTile[] =>
  Array.from({ length: size * size }, (_, i) => {
    // The inverse of y * size + x, the order in which findWorldTileAt looks tiles up.
    const [x, y] = [i % size, Math.floor(i / size)];
    return { x, y, type: types[`${x},${y}`] ?? 'CITY', height: 2, explored: true };
  });

test('a city of an old save lies in the climate of the nearest open land, at its own height', () => {
  // Seen from the city at 4,4, the squared distances are 9 to the desert, 8 to the snow and 9 to
  // the swamp, so the snow wins although it lies diagonally.
  const tiles = oldMap(8, { '7,4': 'DESERT', '2,2': 'SNOW', '4,7': 'SWAMP' });
  expect(tileEnvironment(tiles[4 * 8 + 4], tiles, 8)).toMatchObject({
    climate: 'COLD',
    groundType: 'SNOW',
    biome: 'CENTRAL_PLAINS',
    relief: 'HILLS',
    legacy: true,
    inferred: true,
  });
});

test('a tile outside the map is plain grass', () => {
  expect(tileEnvironment(undefined, [], 8)).toMatchObject({ climate: 'TEMPERATE', groundType: 'PLAINS', relief: 'FLAT' });
});
