/*
 * Pins each hash to an exact double with `toBe`, so a change that shifts a result by one rounding
 * fails here, even if the fields would still look alike.
 */
import { expect, test } from 'vitest';
import { hashCell, hashSeedLabel, hexValueNoise, layeredCellNoise, mixSeedWithString, seededIntInRange } from './fieldHash';

test('hashes stay what they are, to the last bit: saved battles are made anew from their seeds', () => {
  expect(hashCell(0, 0, 1)).toBe(0.5933175760290201);
  // beyond the whole numbers that a double holds
  expect(hashCell(2147500657, 19006, 2147483646)).toBe(0.3930449115080037);
  expect(mixSeedWithString(1, 'relief')).toBe(940915484);
  expect(hashSeedLabel(1, 'landscape')).toBe(0.07694697892293334);
  expect(layeredCellNoise(0, 0, 1)).toBe(-0.03572290634537256);
  expect(hexValueNoise(0, 0, 0.19, 1)).toBe(0.29665878787636757);
});

test('a range takes its bounds in either order and never goes below 0', () => {
  expect(seededIntInRange(5, 5, 3, 9)).toBe(5);
  // The bounds 3 and −2 become 0 and 3. Only the salt varies, and 200 draws are plenty to meet
  // both ends.
  const draws = Array.from({ length: 200 }, (_, salt) => seededIntInRange(3, -2, 1, salt));
  expect([Math.min(...draws), Math.max(...draws)]).toEqual([0, 3]);
});
