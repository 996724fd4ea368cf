import { lerp, smoothstep } from './numbers';

/** A fraction in [0, 1) of its own for each point of a lattice and each seed. Salt the seed by XOR, for numbers of one's own. */
export function latticeNoise(x: number, y: number, seed: number): number {
  let hash = seed ^ Math.imul(x, 73856093) ^ Math.imul(y, 19349663);
  hash = Math.imul(hash ^ (hash >>> 16), 2246822519);
  return ((hash ^ (hash >>> 13)) >>> 0) / 4294967296;
}

/** The same between the points: hills and valleys, one unit wide. */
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
