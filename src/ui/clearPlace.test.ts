/*
 * Checks the search on a frame of 800 by 400 with nothing to cover, with a bar on top, and with
 * sights everywhere.
 */
import { expect, test } from 'vitest';
import { findClearPlace, type Sight } from './clearPlace';

const phone = { x: 0, y: 0, width: 800, height: 400 };
const box = { width: 200, height: 80 };
const wish = { x: 300, y: 8 };
const sight = (x: number, y: number, width: number, height: number, weight = 1): Sight => ({ x, y, width, height, weight });
const bar = sight(0, 0, 800, 60);

test('a box stays where it is wanted, makes way for sights, and hides the least of them where they are everywhere', () => {
  expect(findClearPlace(box, phone, [], wish)).toEqual(wish);
  // Places are tried in steps of 8, so 64 is the first row below the bar's 60. 296 and 304 are
  // equally far from 300, and the one tried first stays.
  expect(findClearPlace(box, phone, [bar], wish)).toEqual({ x: 296, y: 64 });
  const { x, y } = findClearPlace(box, phone, [bar, sight(0, 60, 800, 300), sight(0, 360, 400, 40)], wish);
  expect([x >= 400, y]).toEqual([true, 320]);
  const heavyBelow = [bar, sight(0, 60, 800, 340, 50)];
  // At y 0 the box hides about 0.25 of the bar and 0.74 of the heavy sight; at y 8 the sum is
  // already about 1.25.
  expect(findClearPlace(box, phone, heavyBelow, wish)).toEqual({ x: 296, y: 0 });
});
