/*
 * Computes four square tables of gradient noise once, when the module loads, and reads them back
 * at any position with bilinear blending. Each table sums octaves of random gradients and wraps at
 * its borders, so tex can fold a coordinate into it without a seam. The string passed as seed
 * fixes what a table holds.
 */
import { lerp, rng } from './numbers';

const SIDE = 512;
const fade = (t: number) => t * t * t * (t * (t * 6 - 15) + 10);

/** A field of gradient noise that repeats every 512 units, values about -1 to 1. */
function field(seed: string, cellsX: number, cellsY: number, octaves: number, gain = 0.5): Float32Array {
  const out = new Float32Array(SIDE * SIDE);
  const random = rng(seed);
  let strength = 1;
  for (let octave = 0, fx = cellsX, fy = cellsY; octave < octaves && fx <= SIDE && fy <= SIDE; octave++, fx *= 2, fy *= 2) {
    const gx = new Float32Array(fx * fy);
    const gy = new Float32Array(fx * fy);
    for (let i = 0; i < gx.length; i++) {
      const a = random() * 6.2832;
      gx[i] = Math.cos(a);
      gy[i] = Math.sin(a);
    }
    for (let y = 0; y < SIDE; y++) {
      // The half unit matters at 512 cells: without it every sample would fall on a lattice point,
      // where gradient noise is 0.
      const v = ((y + 0.5) / SIDE) * fy;
      const y0 = v | 0;
      const ty = v - y0;
      const above = y0 * fx;
      const below = ((y0 + 1) % fy) * fx;
      for (let x = 0; x < SIDE; x++) {
        const u = ((x + 0.5) / SIDE) * fx;
        const x0 = u | 0;
        const tx = u - x0;
        const x1 = (x0 + 1) % fx;
        const a = gx[above + x0] * tx + gy[above + x0] * ty;
        const b = gx[above + x1] * (tx - 1) + gy[above + x1] * ty;
        const c = gx[below + x0] * tx + gy[below + x0] * (ty - 1);
        const d = gx[below + x1] * (tx - 1) + gy[below + x1] * (ty - 1);
        out[y * SIDE + x] += strength * lerp(lerp(a, b, fade(tx)), lerp(c, d, fade(tx)), fade(ty));
      }
    }
    strength *= gain;
  }
  // Scales the sum to a root mean square of 0.45, so that fields with different octaves and gains
  // are equally strong.
  const power = out.reduce((sum, v) => sum + v * v, 0);
  const level = 0.45 / Math.sqrt(power / out.length);
  return out.map((v) => v * level);
}

export const NOISE = {
  soft: field('soft', 6, 6, 4),
  rough: field('rough', 24, 24, 4, 0.7),
  streak: field('streak', 6, 96, 3, 0.7),
  speck: field('speck', 256, 256, 2, 0.8),
};

/** The value of a noise field at any place. */
export function tex(noise: Float32Array, x: number, y: number): number {
  x -= Math.floor(x / SIDE) * SIDE;
  y -= Math.floor(y / SIDE) * SIDE;
  const x0 = x | 0;
  const y0 = y | 0;
  const tx = x - x0;
  // The mask also catches a tiny negative x or y, which the folding above can round up to exactly
  // 512.
  const above = (y0 & 511) * SIDE;
  const below = ((y0 + 1) & 511) * SIDE;
  const left = x0 & 511;
  const right = (x0 + 1) & 511;
  return lerp(lerp(noise[above + left], noise[above + right], tx), lerp(noise[below + left], noise[below + right], tx), y - y0);
}
