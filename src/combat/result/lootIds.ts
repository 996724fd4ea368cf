import type { RandomSource } from '../../data/random';

const randomDigits = 4;

/** Ids of what a battle leaves behind begin with a word that tells where it came from; other rules read that word. */
export function createLootId(prefix: string, rng: RandomSource): string {
  const digits = Math.floor(rng() * 65536)
    .toString(36)
    .padStart(randomDigits, '0');
  return `${prefix}-${Date.now()}-${digits}`;
}
