/*
 * Checks `findPalisades` on small layouts written as "q,r" pairs; fences missing from the expected
 * record must not belong to a palisade.
 */
import { expect, test } from 'vitest';
import { findPalisades } from './fences';

const hexes = (text: string) =>
  text.split(' ').map((hex) => {
    const [q, r] = hex.split(',').map(Number) as [number, number];
    return { q, r };
  });

// In the last case the row of three wins, and 0,1 and 1,1 drop out, being one r behind its hexes.
test.each([
  ['a row down to the right is one palisade', '0,0 1,0 2,0', { '0,0': '1,0', '1,0': '1,0', '2,0': '1,0' }],
  ['up to the right as well', '3,3 4,2', { '3,3': '1,-1', '4,2': '1,-1' }],
  ['behind one another they are barriers', '0,0 0,1 0,2', {}],
  ['no palisade runs right behind a longer one', '0,0 1,0 2,0 0,1 1,1', { '0,0': '1,0', '1,0': '1,0', '2,0': '1,0' }],
])('%s', (_, fences, ways) => {
  const found = [...findPalisades(hexes(fences))].map(([key, { q, r }]) => [key, `${q},${r}`]);
  expect(Object.fromEntries(found)).toEqual(ways);
});
