/*
 * Pins down the fog's cloud hash, how its amount falls from unknown to known land, and the haze by
 * distance, on a small map whose explored tiles come from a function.
 */
import { expect, test } from 'vitest';
import { fogAmountAt, fogCloudHash, isNearUnexplored, type KnownLand } from './fogAmount';
import { hazeAt } from './tileFog';

const mapSize = 20;
/**
 * One byte for each tile, row by row: 1 is known, 0 unknown.
 */
const landWhere = (isKnown: (x: number, y: number) => boolean): KnownLand => ({
  mapSize,
  explored: Uint8Array.from({ length: mapSize * mapSize }, (_, i) => (isKnown(i % mapSize, Math.floor(i / mapSize)) ? 1 : 0)),
});

test('every world has the same clouds', () => {
  expect(fogCloudHash(0, 0)).toBe(0);
  // Exact fractions of the largest 32-bit number, so the slightest change to the hash shows up
  // here.
  expect(fogCloudHash(1, 0)).toBe(2182377942 / 4294967295);
  expect(fogCloudHash(2, 3)).toBe(4036129089 / 4294967295);
  expect(fogCloudHash(-1, -1)).toBe(731167729 / 4294967295);
});

test('one known tile alone stays in the fog; wide known land is clear, but not at the world’s edge', () => {
  expect(
    fogAmountAt(
      landWhere((x, y) => x === 9 && y === 9),
      9.5,
      9.5,
    ),
  ).toBe(1);
  const known = landWhere(() => true);
  expect(fogAmountAt(known, 9.5, 9.5)).toBe(0);
  expect(isNearUnexplored(known, 9, 9)).toBe(false);
  expect(fogAmountAt(known, 0.1, 9.5)).toBeGreaterThan(0.5);
});

test('fog thins out from the unknown towards the known, without a step', () => {
  const land = landWhere((x) => x >= 8);
  // Walks from x = 8, where the known land begins, to 10.95 in steps of 0.05.
  const amounts = Array.from({ length: 60 }, (_, i) => fogAmountAt(land, 8 + i * 0.05, 10.3));
  expect(amounts[0]).toBe(1);
  expect(amounts.at(-1)).toBe(0);
  for (let i = 1; i < amounts.length; i++) {
    // Allows a rise of 0.01 between samples; the next line caps each fall at 0.12.
    expect(amounts[i]).toBeLessThanOrEqual(amounts[i - 1]! + 0.01);
    expect(amounts[i - 1]! - amounts[i]!).toBeLessThan(0.12);
  }
});

test('a haze lies on all that the band doesn’t see now', () => {
  expect(hazeAt(6, 6)).toBeCloseTo(0.38);
  expect(hazeAt(20, 6)).toBeCloseTo(0.38);
  // With 6 as the second argument, the haze is full at 6 and gone at 3.8.
  expect(hazeAt(6 - 2.2, 6)).toBeCloseTo(0);
  expect(hazeAt(0, 6)).toBe(0);
});
