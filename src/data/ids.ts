import { clamp } from './numbers';
import type { RandomSource } from './random';

/* Ids are texts of parts joined by "-"; every record that the game keeps in a list is found by one. */

export type Clock = () => number;

export interface IdOptions {
  readonly now?: Clock;
  readonly rng?: RandomSource;
}

/** Ids made in the same millisecond differ in this. One for the whole program, never saved. */
let idCounter = 0;

function nextCount(): number {
  idCounter = (idCounter + 1) % Number.MAX_SAFE_INTEGER;
  return idCounter;
}

const timePart = (time: number): string => (Number.isFinite(time) ? Math.max(0, Math.floor(time)) : 0).toString(36);

function randomPart(draw: number): string {
  const fraction = Number.isFinite(draw) ? clamp(draw, 0, 0.999999999) : 0;
  return Math.floor(fraction * 4294967295)
    .toString(36)
    .padStart(6, '0');
}

export const createId = (prefix: string, { now = Date.now, rng = Math.random }: IdOptions = {}): string =>
  [prefix, timePart(now()), nextCount().toString(36), randomPart(rng())].join('-');

export const createRecruitId = (cityId: string, day: number, index: number, options?: IdOptions): string =>
  createId(`rec-${cityId}-${day}-${index}`, options);

export const createHireId = (memberId: string): string => createId(`${memberId || 'merc'}-hire`);

const randomIdSuffix = (rng: RandomSource): string => Math.floor(rng() * 16777215).toString(36);

/** What a generator of people, items or foes is handed: chance, time and names for what it makes. */
export interface GenerationContext {
  readonly rng: RandomSource;
  readonly now: Clock;
  readonly idFactory: (prefix: string) => string;
}

export function createGenerationContext(given: Partial<GenerationContext> = {}): GenerationContext {
  const { rng = Math.random, now = Date.now } = given;
  return { rng, now, idFactory: given.idFactory ?? ((prefix) => [prefix, now().toString(36), randomIdSuffix(rng)].join('-')) };
}
