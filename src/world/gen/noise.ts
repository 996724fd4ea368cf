import { lerp } from '../../data/numbers';

/* Perlin's gradient noise in two dimensions, from 0 to 1. The same seed always gives the same values. */

/** The gradients point to the twelve edges of a cube, seen from above. */
const gradientX = [1, -1, 1, -1, 1, -1, 1, -1, 0, 0, 0, 0];
const gradientY = [1, 1, -1, -1, 0, 0, 0, 0, 1, -1, 1, -1];

const fade = (t: number): number => t * t * t * (t * (6 * t - 15) + 10);

const slope = (hash: number, dx: number, dy: number): number => gradientX[hash % 12]! * dx + gradientY[hash % 12]! * dy;

/** Holds the 256 entries twice, so that an entry plus a coordinate is still an index. */
export function buildPerlinPermutation(seed: number): Uint8Array {
  const order = Uint8Array.from({ length: 256 }, (_, index) => index);
  let state = seed >>> 0;
  for (let last = 255; last > 0; last--) {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    const other = state % (last + 1);
    [order[last], order[other]] = [order[other]!, order[last]!];
  }
  const permutation = new Uint8Array(512);
  permutation.set(order);
  permutation.set(order, 256);
  return permutation;
}

export class PerlinNoise {
  readonly #permutation: Uint8Array;

  constructor(seed: number) {
    this.#permutation = buildPerlinPermutation(seed);
  }

  noise2D(x: number, y: number): number {
    const permutation = this.#permutation;
    const left = Math.floor(x);
    const top = Math.floor(y);
    const dx = x - left;
    const dy = y - top;
    const west = permutation[left & 255]! + (top & 255);
    const east = permutation[(left & 255) + 1]! + (top & 255);
    const u = fade(dx);
    const north = lerp(slope(permutation[west]!, dx, dy), slope(permutation[east]!, dx - 1, dy), u);
    const south = lerp(slope(permutation[west + 1]!, dx, dy - 1), slope(permutation[east + 1]!, dx - 1, dy - 1), u);
    return (lerp(north, south, fade(dy)) + 1) / 2;
  }

  /** Octaves of finer and fainter noise. */
  fractalNoise(x: number, y: number, octaves = 4, persistence = 0.5, lacunarity = 2): number {
    let sum = 0;
    let total = 0;
    let amplitude = 1;
    let frequency = 1;
    for (let octave = 0; octave < octaves; octave++) {
      sum += this.noise2D(x * frequency, y * frequency) * amplitude;
      total += amplitude;
      amplitude *= persistence;
      frequency *= lacunarity;
    }
    return sum / total;
  }
}
