/** A source of fractions in [0, 1). Rules take one as an argument; the platform's generator is only ever a default. */
export type RandomSource = () => number;

const TWO_32 = 4294967296;
const FNV_OFFSET = 2166136261;
const FNV_PRIME = 16777619;

/** 32-bit FNV-1a over the UTF-16 code units, so that Chinese texts give the same rolls everywhere. */
export function hashStringFnv1a(text: string): number {
  let hash = FNV_OFFSET;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), FNV_PRIME);
  return hash >>> 0;
}

/** The same hash, never 0: a stored seed of 0 means none. */
export const fnv1aHash = (text: string): number => hashStringFnv1a(text) || 1;

/** A simple signed hash, by which pictures are chosen and scattered over the land. */
export function stringHash31(text: string): number {
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 31) + text.charCodeAt(i)) | 0;
  return hash;
}

/** Mulberry32. */
export function createSeededRandom(seed: number): RandomSource {
  let state = seed >>> 0;
  return () => {
    state = (state + 1831565813) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / TWO_32;
  };
}

export const stringSeededRandom = (seed: string): RandomSource => createSeededRandom(hashStringFnv1a(seed));

/** Linear congruential: simpler than `createSeededRandom`, kept where stored worlds and camps depend on its sequence. */
export function createLcgRandom(seed: number): RandomSource {
  let state = seed >>> 0;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / TWO_32;
  };
}

/** A whole number from `min` to `max`, both included. */
export const randomIntWithRng = (min: number, max: number, rng: RandomSource): number =>
  min + Math.floor(rng() * (max - min + 1));

/** Undefined only for an empty list, which still costs its draw. */
export function pickWithRng<T>(list: readonly [T, ...T[]], rng: RandomSource): T;
export function pickWithRng<T>(list: readonly T[], rng: RandomSource): T | undefined;
export function pickWithRng<T>(list: readonly T[], rng: RandomSource): T | undefined {
  return list[Math.min(list.length - 1, Math.floor(rng() * list.length))];
}

/** A copy in random order. */
export function shuffled<T>(list: readonly T[], rng: RandomSource): T[] {
  const order = [...list];
  for (let last = order.length - 1; last > 0; last--) {
    const other = Math.floor(rng() * (last + 1));
    [order[last], order[other]] = [order[other]!, order[last]!];
  }
  return order;
}

/**
 * One entry by weight. Entries without a weight above 0 can't be picked; when none has one, nothing is drawn and the result is null.
 * A draw is used up from the first entry on: callers with seeded generators rely on this order.
 */
export function pickWeighted<T>(entries: readonly T[], weightOf: (entry: T) => number, rng: RandomSource): T | null {
  const candidates = entries.filter((entry) => weightOf(entry) > 0);
  const total = candidates.reduce((sum, entry) => sum + weightOf(entry), 0);
  if (candidates.length === 0) return null;
  let rest = rng() * total;
  return candidates.find((entry) => (rest -= weightOf(entry)) <= 0) ?? candidates.at(-1)!;
}
