import { createSeededRandom } from '../../data/random';

/**
 * A roll that repeats: the same numbers give the same fraction in [0, 1). Only their whole parts count.
 * Callers end with a number of their own, so that two rolls on one day differ.
 */
export function hashToUnitFloat(...numbers: readonly number[]): number {
  const hash = numbers.reduce((mixed, number) => Math.imul(mixed ^ Math.floor(number), 16777619), 2166136261);
  return createSeededRandom(hash)();
}
