import { lerp, smoothstep } from './numbers';

/** A fixed random fraction in [0, 1) for each point of a lattice and each seed. XOR the seed with a constant for independent numbers. */
export function latticeNoise(x: number, y: number, seed: number): number {
  let hash = seed ^ Math.imul(x, 73856093) ^ Math.imul(y, 19349663);
  hash = Math.imul(hash ^ (hash >>> 16), 2246822519);
  return ((hash ^ (hash >>> 13)) >>> 0) / 4294967296;
}

/** The same, blended between the points: smooth hills and valleys, one unit wide. */
export function valueNoise(x: number, y: number, seed: number): number {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = smoothstep(x - left);
  return lerp(
    lerp(latticeNoise(left, top, seed), latticeNoise(left + 1, top, seed), across),
    lerp(latticeNoise(left, top + 1, seed), latticeNoise(left + 1, top + 1, seed), across),
    smoothstep(y - top),
  );
}
