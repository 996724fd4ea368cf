import type { Hex } from '../../combat/types';

/* Where flat-topped hexes lie. This file imports no tables, because the worker that paints the ground bundles it. */

export interface Point {
  readonly x: number;
  readonly y: number;
}

export const axialToPixel = ({ q, r }: Hex, size: number, yScale: number): Point => ({
  x: size * 1.5 * q,
  y: size * Math.sqrt(3) * (r + q / 2) * yScale,
});

export function roundAxial(q: number, r: number): Hex {
  const s = -q - r;
  const [wholeQ, wholeR, wholeS] = [Math.round(q), Math.round(r), Math.round(s)];
  const [offQ, offR, offS] = [Math.abs(wholeQ - q), Math.abs(wholeR - r), Math.abs(wholeS - s)];
  // adding 0 turns −0 into 0
  if (offQ > offR && offQ > offS) return { q: 0 - wholeR - wholeS, r: wholeR + 0 };
  return { q: wholeQ + 0, r: offR > offS ? 0 - wholeQ - wholeS : wholeR + 0 };
}

export function pixelToAxial({ x, y }: Point, size: number, yScale: number): Hex {
  if (size <= 0 || yScale <= 0) return { q: 0, r: 0 };
  const flatY = y / yScale;
  return roundAxial(((2 / 3) * x) / size, ((-1 / 3) * x + (Math.sqrt(3) / 3) * flatY) / size);
}
