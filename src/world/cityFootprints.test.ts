/*
 * Walks a point step by step past, into and out of a city and checks the path it leaves. The
 * helper feeds each result of moveAroundCityFootprints back in as the next start, so the waypoint
 * is chosen anew at every step. Other tests call the geometry below it directly, and one checks
 * where buildings are placed. All of them take walls and gate from the layout table, so most
 * expectations are relative to those bounds.
 */
import { expect, test } from 'vitest';
import { placeCityAttachments } from './cityAttachments';
import { gatePath, getCityLayouts, isPointInBounds, moveAroundCityFootprints, segmentEntersBounds } from './cityFootprints';
import { makeCity, makeTiles } from './testWorld';
import type { MapPoint } from './types';

const town = makeCity({ x: 20, y: 20 });
const { bounds, gate } = getCityLayouts([town])[0]!;

/**
 * Ends when a step returns its own start, which happens on arrival and also when no way is found,
 * so callers must check the last point. The cap of 500 steps of 0.1 covers 50 tiles and stops a
 * walker that swings to and fro.
 */
function walk(from: MapPoint, to: MapPoint, cities = [town]): MapPoint[] {
  const way = [from];
  for (let steps = 0; steps < 500; steps++) {
    const here = way.at(-1)!;
    const next = moveAroundCityFootprints(here, to, 0.1, cities);
    if (next.x === here.x && next.y === here.y) break;
    way.push(next);
  }
  return way;
}

/**
 * Strict on purpose: a point exactly on a wall counts as outside.
 */
const isInside = ({ x, y }: MapPoint): boolean => x > bounds.left && x < bounds.right && y > bounds.top && y < bounds.bottom;

test('a way past a city leads around it', () => {
  const way = walk({ x: 12, y: 20.3 }, { x: 28, y: 19.8 });
  expect(way.at(-1)).toEqual({ x: 28, y: 19.8 });
  expect(way.filter(isInside)).toEqual([]);
});

test('a way from the north enters the city by its gate in the south, and leaves by it', () => {
  const inward = walk({ x: 20, y: 12 }, town);
  expect(inward.at(-1)).toEqual({ x: 20, y: 20 });
  const outward = walk(town, { x: 20, y: 12 });
  expect(outward.at(-1)).toEqual({ x: 20, y: 12 });
  // The first inside point on the way in and the last on the way out are the two crossings of the
  // wall.
  for (const threshold of [inward.find(isInside)!, outward.filter(isInside).at(-1)!]) {
    expect(Math.abs(threshold.x - gate.x)).toBeLessThan(0.4);
    expect(threshold.y).toBeGreaterThan(town.y);
  }
});

test('a place right behind the front wall can be reached', () => {
  const corner = { x: bounds.right - 0.1, y: bounds.bottom - 0.1 };
  expect(walk({ x: 12, y: 28 }, corner).at(-1)).toEqual(corner);
});

test('the way around one city doesn’t lead through its neighbour', () => {
  const neighbours = [town, makeCity({ id: 'b', type: 'VILLAGE', x: 30, y: 21.1 })];
  const way = walk({ x: 22.28, y: 21.442 }, { x: 35, y: 20 }, neighbours);
  expect(way.at(-1)).toEqual({ x: 35, y: 20 });
  const walls = getCityLayouts(neighbours).map((layout) => layout.bounds);
  // The negative padding shrinks each wall, so points that merely touch it are not counted.
  expect(way.filter((point) => walls.some((wall) => isPointInBounds(wall, point, -1e-6)))).toEqual([]);
});

test('a way along a wall or past a corner doesn’t enter the city', () => {
  const { left, top, right } = bounds;
  expect(segmentEntersBounds({ x: left - 1, y: top }, { x: right + 1, y: top }, bounds)).toBeNull();
  // This diagonal meets the footprint only at its top left corner, halfway along.
  expect(segmentEntersBounds({ x: left - 1, y: top + 1 }, { x: left + 1, y: top - 1 }, bounds)).toBeNull();
  expect(segmentEntersBounds({ x: left - 1, y: 20 }, { x: left + 1, y: 20 }, bounds)).toBeCloseTo(0.5);
});

test('a road that ends at a village’s fence is continued to the gate; one that ends inside isn’t', () => {
  const village = getCityLayouts([makeCity({ type: 'VILLAGE', x: 20, y: 20 })])[0]!;
  const fence = { x: village.bounds.left, y: 20 };
  expect(gatePath(fence, village)).toEqual([fence, expect.anything(), village.gate]);
  expect(gatePath({ x: village.bounds.left + 0.1, y: 20 }, village)).toEqual([]);
});

test('a step longer than the rest of the way ends on the waypoint', () => {
  expect(moveAroundCityFootprints({ x: 5, y: 5 }, { x: 5.3, y: 5 }, 1, [town])).toEqual({ x: 5.3, y: 5 });
});

test('buildings stand on their preferred side, or on the next one if that is mountainous', () => {
  const city = makeCity({ x: 20, y: 20, facilities: ['SMITHY', 'STABLE', 'TRAINING'] });
  const place = (tiles = makeTiles(160)) =>
    placeCityAttachments(getCityLayouts([city]), tiles, 160).map(({ config, point }) => [
      config.id,
      Math.sign(point.x - 20),
      Math.sign(point.y - 20),
    ]);
  expect(place()).toEqual([
    ['smithy', -1, -1],
    ['stable', -1, 1],
    ['training', 1, 1],
  ]);
  // Only the north-west quarter is mountainous, so the smithy moves to the north-east.
  const mountainous = makeTiles(160, (x, y) => (x < 20 && y < 20 ? 'MOUNTAIN' : 'PLAINS'));
  expect(place(mountainous)[0]).toEqual(['smithy', 1, -1]);
});
