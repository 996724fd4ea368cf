/*
 * Runs computeCloudSprites on one fixed view, with single fields overridden per test, to check
 * drift, the sprite limit with its order, and the empty cases.
 */
import { expect, test } from 'vitest';
import { computeCloudSprites, worldCloudSettings as settings } from './cloudSprites';

const view = { left: 40, top: 40, tileSize: 20, width: 1440, height: 900, seed: 5 };
const cloudsOf = (own: Partial<typeof view> = {}, seconds = 0) => computeCloudSprites({ ...view, ...own }, seconds, 0.5, 160);

test('clouds keep their looks while the wind carries them', () => {
  const before = cloudsOf();
  expect(before.length).toBeGreaterThan(3);
  const later = new Map(cloudsOf({}, 10).map((cloud) => [cloud.key, cloud]));
  const stayed = before.filter(({ key }) => later.has(key));
  expect(stayed.length).toBeGreaterThan(2);
  // Position is split off because only it may change with time; every other field must stay equal
  // under the same key.
  for (const { key, x, y, ...looks } of stayed) {
    expect(later.get(key)).toMatchObject(looks);
    expect(later.get(key)!.x - x).toBeCloseTo(10 * settings.windXTilesPerSecond * view.tileSize);
    expect(later.get(key)!.y - y).toBeCloseTo(10 * settings.windYTilesPerSecond * view.tileSize);
  }
  expect(cloudsOf({ seed: 6 })).not.toEqual(before);
});

test('over the whole world only the clouds in the middle are drawn', () => {
  // At 900 / 160 = 5.625 pixels a tile, 160 tiles fill the 900 by 900 canvas exactly, which puts
  // its middle at 450, 450.
  const all = cloudsOf({ left: 0, top: 0, tileSize: 900 / 160, width: 900 });
  expect(all).toHaveLength(settings.maxSprites);
  const distances = all.map(({ x, y }) => Math.hypot(x - 450, y - 450));
  expect(distances).toEqual(distances.toSorted((a, b) => a - b));
});

test('a canvas without size and a view beyond the world’s edge have no clouds', () => {
  expect(cloudsOf({ width: 0 })).toEqual([]);
  // Tile 400 lies far beyond a world 160 tiles wide.
  expect(cloudsOf({ left: 400 })).toEqual([]);
});
