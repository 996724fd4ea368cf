import { createSeededRandom, fnv1aHash, type RandomSource } from '../data/random';
import type { Party } from '../world/types';

/**
 * The smith's luck is settled beforehand: each blueprint and each piece has a seed and counts its turns.
 * Who loads a save and tries again gets the same again.
 */

/** The stored seed, else one for good from the campaign's and what names the sequence. */
export const settledSeed = (stored: number | undefined, { campaignState }: Party, ...names: readonly string[]): number =>
  Math.floor(stored || 0) >>> 0 || fnv1aHash(['campaign', campaignState.eventSeed, ...names].join('|'));

export const countedTurns = (stored: number | undefined): number => Math.max(0, Math.floor(stored || 0));

export const turnRandom = (seed: number, turn: number): RandomSource => createSeededRandom(fnv1aHash(`${seed}|${turn}`));
