/*
 * Follows the darkness along a line from explored into unexplored land.
 */
import { expect, test } from 'vitest';
import { hexKey } from '../../combat/rules/hex';
import { hexToPixel } from './hexGeometry';
import { darknessAt } from './twilight';

test('the dark of unseen land begins softly within the last seen hex', () => {
  const explored = new Set<string>();
  for (let q = -6; q <= 0; q++) for (let r = -9; r <= 9; r++) explored.add(hexKey({ q, r }));
  // Fractions of a hex are fine here: the points lie on one straight line through the hex 0,0, the
  // last explored one.
  const along = [-3, -1, -0.5, 0, 0.5, 1].map((q) => darknessAt(explored, hexToPixel({ q, r: -q / 2 })));
  expect([along[0], along.at(-1)]).toEqual([0, 1]);
  expect(along).toEqual(along.toSorted((a, b) => a - b));
  expect(along[3]).toBeLessThan(0.5);
});
