/*
 * Holds the hashes and generators to exact numbers or to repeatable sequences. The picking
 * functions get a constant draw in place of a generator, so each case shows which entry a given
 * fraction selects.
 */
import { describe, expect, it } from 'vitest';
import {
  createLcgRandom,
  fnv1aHash,
  hashStringFnv1a,
  pickWeighted,
  pickWithRng,
  randomIntWithRng,
  stringSeededRandom,
} from './random';

it('hashes as published FNV-1a does', () => {
  expect(hashStringFnv1a('')).toBe(2166136261);
  expect(hashStringFnv1a('a')).toBe(0xe40c292c);
  expect(hashStringFnv1a('foobar')).toBe(0xbf9cf968);
  expect(fnv1aHash('foobar')).toBe(0xbf9cf968);
});

it('gives every seed one sequence of fractions', () => {
  const draws = (seed: string) => Array.from({ length: 50 }, stringSeededRandom(seed));
  expect(draws('recruit|甲')).toEqual(draws('recruit|甲'));
  expect(draws('recruit|甲')).not.toEqual(draws('recruit|乙'));
  expect(draws('recruit|甲').every((draw) => draw >= 0 && draw < 1)).toBe(true);
});

it('steps the linear congruential generator exactly', () => {
  const next = createLcgRandom(1);
  // Multiplying by 2^32 undoes the generator's division and gives back its whole 32-bit state:
  // from seed 1, 1664525 + 1013904223 = 1015568748.
  expect(next() * 4294967296).toBe(1015568748);
  expect(next() * 4294967296).toBe(1586005467);
});

describe('picks', () => {
  const weigh = (entry: readonly [string, number]) => entry[1];
  const entries = [
    ['never', 0],
    ['negative', -3],
    ['one', 1],
    ['three', 3],
  ] as const;

  it.each([
    [0, 'one'],
    [0.25, 'one'],
    [0.26, 'three'],
    [0.999, 'three'],
  ])('a draw of %d by weight gives %s', (draw, name) => {
    // Only the weights 1 and 3 count, so the total is 4. A draw of 0.25 leaves 1 - 1 = 0 and stops
    // at 'one'; 0.26 leaves 1.04 - 1 = 0.04 and goes on to 'three'.
    expect(pickWeighted(entries, weigh, () => draw)?.[0]).toBe(name);
  });

  it('draws nothing when nothing can be picked', () => {
    // This generator fails the test when called, which proves that no draw is used up.
    const untouched = () => expect.unreachable('drawn') as never;
    expect(pickWeighted(entries.slice(0, 2), weigh, untouched)).toBeNull();
  });

  it('reaches both ends of a range and of a list', () => {
    expect([0, 0.999].map((draw) => randomIntWithRng(3, 5, () => draw))).toEqual([3, 5]);
    expect([0, 0.999].map((draw) => pickWithRng(['a', 'b'], () => draw))).toEqual(['a', 'b']);
  });
});
