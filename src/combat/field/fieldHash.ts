/*
 * A battlefield draws nothing from a random source: every choice is a hash of the battle's seed, of hexes and of fixed labels.
 * So the same seed gives the same field on every device. One rounding done otherwise would give other fields.
 */

const PRIME_X = 374761393;
const PRIME_Y = 668265263;
const PRIME_MIX = 1274126177;
const FNV_PRIME = 16777619;
const TWO_32 = 4294967296;

/** 0 to 1, both included. The products outgrow whole numbers on purpose: their rounding is part of the result. */
export function hashCell(x: number, y: number, seed: number): number {
  let low = (seed + x * PRIME_X + y * PRIME_Y) | 0;
  low = ((low ^ (low >> 13)) * PRIME_MIX) | 0;
  return ((low ^ (low >> 16)) & 0x7fffffff) / 0x7fffffff;
}

/** A seed of its own for each labelled purpose. */
export function mixSeedWithString(seed: number, text: string): number {
  let mixed = seed | 0;
  for (let i = 0; i < text.length; i++) mixed = Math.imul(mixed ^ text.charCodeAt(i), FNV_PRIME);
  return mixed;
}

export function hashSeedLabel(seed: number, label: string): number {
  let mixed = mixSeedWithString(seed, label);
  mixed = Math.imul(mixed ^ (mixed >>> 16), 2146121005);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 2221713035);
  return ((mixed ^ (mixed >>> 16)) >>> 0) / TWO_32;
}

function latticeValue(x: number, y: number, seed: number): number {
  let mixed = seed ^ Math.imul(x, PRIME_X) ^ Math.imul(y, PRIME_Y);
  mixed = Math.imul(mixed ^ (mixed >>> 13), PRIME_MIX);
  return ((mixed ^ (mixed >>> 16)) >>> 0) / TWO_32;
}

const blend = (from: number, to: number, share: number): number => from + (to - from) * share;
const ease = (share: number): number => share * share * (3 - 2 * share);

/** Smooth noise over the field, 0 to 1. */
export function hexValueNoise(q: number, r: number, scale: number, seed: number): number {
  const x = (q + r / 2) * scale;
  const y = ((r * Math.sqrt(3)) / 2) * scale;
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = ease(x - left);
  return blend(
    blend(latticeValue(left, top, seed), latticeValue(left + 1, top, seed), across),
    blend(latticeValue(left, top + 1, seed), latticeValue(left + 1, top + 1, seed), across),
    ease(y - top),
  );
}

function plainOctave(q: number, r: number, scale: number, seed: number): number {
  const x = q * scale;
  const y = r * scale;
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = x - left;
  return blend(
    blend(hashCell(left, top, seed), hashCell(left + 1, top, seed), across),
    blend(hashCell(left, top + 1, seed), hashCell(left + 1, top + 1, seed), across),
    y - top,
  );
}

/** −1 to 1; three octaves without easing. */
export const layeredCellNoise = (q: number, r: number, seed: number): number =>
  (0.5 * plainOctave(q, r, 0.15, seed) + 0.3 * plainOctave(q, r, 0.3, seed + 1000) + 0.2 * plainOctave(q, r, 0.6, seed + 2000)) *
    2 -
  1;

/** A whole number between the two bounds, both included, in whichever order they come. */
export function seededIntInRange(a: number, b: number, seed: number, salt: number): number {
  const low = Math.max(0, Math.min(a, b));
  const high = Math.max(low, a, b);
  return high <= low ? low : low + Math.floor(hashCell(salt, high + low + 17, seed) * (high - low + 1));
}
