import { createSeededRandom, fnv1aHash, type RandomSource } from '../data/random';
import type { Party } from '../world/types';

/*
 * Forging and reforging draw from stored seeds: each blueprint and each piece has one, and counts how often it was used.
 * So a player who loads a save and tries again gets the same result.
 */

/** The stored seed; without one, a new seed from the campaign and these names, which the caller stores. */
export const settledSeed = (stored: number | undefined, { campaignState }: Party, ...names: readonly string[]): number =>
  Math.floor(stored || 0) >>> 0 || fnv1aHash(['campaign', campaignState.eventSeed, ...names].join('|'));

export const countedTurns = (stored: number | undefined): number => Math.max(0, Math.floor(stored || 0));

export const turnRandom = (seed: number, turn: number): RandomSource => createSeededRandom(fnv1aHash(`${seed}|${turn}`));
