/*
 * Checks the board's geometry through its results: points turned into hexes and back, the pick of
 * a raised hex, the faces and edge strips of cliffs, and land cut at a view height. `landOf` feeds
 * small height tables through the real `boardLand`, so the tests that use it also depend on how
 * `boardLand` places its cells.
 */
import { expect, test } from 'vitest';
import type { CombatTerrainCell } from '../../combat/types';
import { boardLand } from './cells';
import { cliffEdgeStrip, cliffFaceQuad } from './cliffFaces';
import {
  axialToPixel,
  drawnHexRadius,
  heightStep,
  hexRadius,
  hexToPixel,
  hexYScale,
  pickRaisedHex,
  pixelToAxial,
} from './hexGeometry';

const ground = (groundHeight: number): CombatTerrainCell => ({
  type: 'PLAINS',
  groundType: 'PLAINS',
  height: groundHeight,
  groundHeight,
});
const landOf = (heights: Readonly<Record<string, number>>, viewHeight: number | null = null) =>
  boardLand({ terrainGrid: new Map(Object.entries(heights).map(([key, height]) => [key, ground(height)])) }, viewHeight);

test('hexes and points lead to each other', () => {
  expect(axialToPixel({ q: 2, r: -1 }, 45, 0.64)).toEqual({ x: 135, y: 0 });
  for (let q = -3; q <= 3; q++) {
    for (let r = -3; r <= 3; r++) {
      const { x, y } = axialToPixel({ q, r }, 45, 0.64);
      // The shift stays inside the hex: rows are 45 · √3 · 0.64 ≈ 50 apart, so the upper edge is
      // about 25 from the centre.
      expect(pixelToAxial({ x: x + 10, y: y - 8 }, 45, 0.64)).toEqual({ q, r });
    }
  }
  // A size of 0 leaves nothing to divide by; the origin is expected instead of NaN.
  expect(pixelToAxial({ x: 500, y: 500 }, 0, 0.64)).toEqual({ q: 0, r: 0 });
});

test('a point on the top of a hill means the hill, not the hex behind it', () => {
  const { byKey } = landOf({ '0,0': 0, '0,1': 2 });
  const pick = (x: number, y: number, reach = 4) => pickRaisedHex(byKey, { x, y }, hexRadius, hexYScale, drawnHexRadius, reach);
  const top = byKey.get('0,1')!;
  expect(pick(top.x, top.topY)).toEqual({ q: 0, r: 1 });
  // Reach 0 tries only the hex that flat ground would give, which is the one behind. With reach 4
  // both tops are tried, and the hill wins with a score of 0.
  expect(pick(top.x, top.topY, 0)).toEqual({ q: 0, r: 0 });
  expect(pick(2000, 0)).toEqual(pixelToAxial({ x: 2000, y: 0 }, hexRadius, hexYScale));
});

test.each([
  ['one step down', 1, false, 26],
  ['four steps, as earth', 4, true, 98],
  ['four steps, as a plain face', 4, false, 56.4],
])('the face of a cell %s', (_, steps, uncapped, drop) => {
  const cell = { x: 0, y: 0, topY: -heightStep * steps };
  const front = hexToPixel({ q: 0, r: 1 });
  const behind = hexToPixel({ q: 0, r: -1 });
  const quad = cliffFaceQuad(cell, front, steps, drawnHexRadius, hexYScale, heightStep, uncapped)!;
  expect(quad.drop).toBeCloseTo(drop);
  expect(quad.ay).toBeCloseTo(quad.by);
  expect(cliffFaceQuad(cell, behind, steps, drawnHexRadius, hexYScale, heightStep, uncapped)).toBeNull();
});

test('a step has its light above and its shadow below, both turned away from the edge', () => {
  const { byKey } = landOf({ '0,0': 1, '0,1': 0, '1,0': 1 });
  // `never` fits every parameter type, so the cells can be passed on without naming their type.
  const [hill, foot, level] = ['0,0', '0,1', '1,0'].map((key) => byKey.get(key)!) as [never, never, never];
  const rim = cliffEdgeStrip(hill, foot, drawnHexRadius, hexYScale)!;
  const shadow = cliffEdgeStrip(foot, hill, drawnHexRadius, hexYScale)!;
  expect([rim.kind, rim.inwardY < 0, shadow.kind, shadow.inwardY > 0]).toEqual(['rim', true, 'shadow', true]);
  expect(cliffEdgeStrip(hill, level, drawnHexRadius, hexYScale)).toBeNull();
});

test('land above the view height is cut away and drawn flat', () => {
  const heights = { '0,0': 0, '0,1': 3 };
  expect(landOf(heights).maxViewHeight).toBe(3);
  // Height 3 seen at view height 1 becomes ground of height 1, hence one step of lift.
  const hill = landOf(heights, 1).byKey.get('0,1')!;
  expect([hill.isCutAway, hill.groundHeight, hill.topY]).toEqual([true, 1, hill.y - heightStep]);
});
