/*
 * Checks `placeLabel` with a label of 40 by 10, an offset of 5 and bounds from 8 to 192.
 */
import { expect, test } from 'vitest';
import { placeLabel, type Box } from './placeLabel';

const size = { width: 40, height: 10 };
const place = (x: number, y: number, ...occupied: Box[]) => {
  const { x: left, y: top } = placeLabel({ x, y }, size, 5, { from: 8, to: 192 }, occupied);
  return [left, top];
};
/**
 * Starts at y 101, so it hits the first choice (y 105 to 115) but not the one above (85 to 95).
 */
const below: Box = { x: 0, y: 101, width: 200, height: 50 };

test.each([
  ['below its point', place(100, 100), [80, 105]],
  ['above what stands below', place(100, 100, below), [80, 85]],
  ['inside the map at its edge', place(190, 190), [152, 182]],
  [
    'where it hides least, when something is everywhere',
    place(100, 100, below, { x: 0, y: 0, width: 200, height: 92 }),
    [105, 95],
  ],
])('a label stands %s', (_, found, expected) => expect(found).toEqual(expected));
