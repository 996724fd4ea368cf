/*
 * Tests the search for uncovered board on hand-made rectangles, with no page to measure.
 */
import { expect, it } from 'vitest';
import { type FreeBoard, freeMiddle, shortestMove } from './freeBoard';

const box = (x: number, y: number, halfWidth = 25, halfHeight = 50) => ({
  left: x - halfWidth,
  right: x + halfWidth,
  top: y - halfHeight,
  bottom: y + halfHeight,
});

/** A phone held wide: the panel of units at the lower left, the orders at the lower right. */
const phone: FreeBoard = { edges: box(0, 0, 400, 200), panels: [box(-300, 100, 100, 100), box(320, 140, 80, 60)] };

// Under the keys, the figure's bottom is at 110 and the panel's top at 80, so 30 up beats 115 to
// the left. In the fourth case the first figure has only 10 to spare above, which leaves 85 to the
// left.
it.each([
  ['seen already', [box(0, 0), box(200, 0)], { x: 0, y: 0 }],
  ['one under the keys, the short way out is up', [box(0, 0), box(330, 60)], { x: 0, y: -30 }],
  ['one outside the window', [box(0, 0), box(420, -50)], { x: -45, y: 0 }],
  ['up would push the first out of the window', [box(0, -140), box(300, 60)], { x: -85, y: 0 }],
  ['too far apart', [box(-400, 0), box(400, 0)], null],
])('the board moves no farther than it has to: %s', (_, areas, move) => {
  expect(shortestMove(phone, areas)).toEqual(move);
});

it('the free middle lies between the panels of a phone held tall', () => {
  const panels = [box(-90, -380, 110, 30), box(0, 270, 190, 140)];
  // Both panels cross x = 0, so the free height runs from -350 to 130.
  expect(freeMiddle({ edges: box(0, 0, 195, 420), panels })).toEqual({ x: 0, y: -110 });
});
