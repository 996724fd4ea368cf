import { createSeededRandom, fnv1aHash, type RandomSource } from '../data/random';
import type { Party } from '../world/types';

/**
 * The smith's luck is settled beforehand: each blueprint and each piece has a seed and counts its turns.
 * Who loads a save and tries again gets the same again.
 */

/** What all seeds of a campaign grow from. */
function craftingSeedBase({ campaignState, originId = '', protagonistId = '', mercenaries }: Party): string {
  const eventSeed = Math.floor(campaignState?.eventSeed || 0);
  if (eventSeed > 0) return `campaign|${eventSeed}`;
  const roster = mercenaries.map(({ id }) => id).filter((id) => id !== '');
  return ['legacy', originId, protagonistId, roster.toSorted().join(',')].join('|');
}

/** The stored seed, else one for good from the campaign's and what names the sequence. */
export const settledSeed = (stored: number | undefined, party: Party, ...names: readonly string[]): number =>
  Math.floor(stored || 0) >>> 0 || fnv1aHash([craftingSeedBase(party), ...names].join('|'));

export const countedTurns = (stored: number | undefined): number => Math.max(0, Math.floor(stored || 0));

export const turnRandom = (seed: number, turn: number): RandomSource => createSeededRandom(fnv1aHash(`${seed}|${turn}`));
