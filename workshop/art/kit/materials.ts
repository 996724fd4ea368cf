import { C, mix, ramp, type Ramp } from './colour';
import { line, type PointList, type Pt, type Shape } from './shapes';

export interface Mat {
  ramp: Ramp;
  /** How round the form is: 0 flat, 1 full. */
  bulge?: number;
  /** Width of the rounded edge in units (default: a third of the small side). */
  round?: number;
  /** Folds, dents, muscles. */
  relief?: Relief[];
  /** Dry-brush grain: direction and strength. */
  dir?: number;
  streak?: number;
  /** Pigment grain. */
  speck?: number;
  /** Darker, pooled rim. */
  rim?: number;
  /** Metal: sharper, brighter lights and a cool bounce. */
  gloss?: number;
  /** Bright scuffed edges and scratches. */
  wear?: number;
  patina?: number;
  patinaHex?: string;
  /** Width and colour of the contour. */
  line?: number;
  ink?: string;
  /** How torn the border between light and shade is: 1 dry brush, 0 smooth. */
  ragged?: number;
  /** Shifts the whole form darker or lighter. */
  tone?: number;
  alpha?: number;
}

/** A soft ridge (h > 0) or groove (h < 0) along a line, or a bump at a point. */
export interface Relief {
  at: Shape | Pt;
  w: number;
  h: number;
  ry?: number;
  /** As high at the ends of its line as in the middle. */
  even?: boolean;
}
export const ridge = (h: number, w: number, ...points: PointList): Relief => ({ at: line(...points), w, h });
export const bump = (h: number, x: number, y: number, rx: number, ry = rx): Relief => ({ at: [x, y], w: rx, ry, h });

type Changes = Partial<Mat>;
export const cloth = (hex: string, o: Changes = {}): Mat => ({
  ramp: ramp(hex),
  bulge: 0.7,
  streak: 0.06,
  speck: 0.07,
  rim: 0.16,
  line: 7,
  ...o,
});
export const skin = (hex: string, o: Changes = {}): Mat => ({
  ramp: ramp(hex, mix(hex, '#5a2a26', 0.55), mix(hex, '#fff0d0', 0.42)),
  bulge: 0.8,
  streak: 0.03,
  speck: 0.03,
  rim: 0.14,
  ragged: 0.35,
  line: 8,
  ...o,
});
export const leather = (hex = C.leather, o: Changes = {}): Mat => ({
  ramp: ramp(hex),
  bulge: 0.8,
  streak: 0.16,
  speck: 0.1,
  rim: 0.2,
  wear: 0.55,
  line: 7,
  ...o,
});
export const wood = (hex = C.wood, o: Changes = {}): Mat => ({
  ramp: ramp(hex),
  bulge: 0.9,
  streak: 0.34,
  speck: 0.05,
  rim: 0.14,
  wear: 0.25,
  line: 7,
  ...o,
});
export const bronze = (o: Changes = {}): Mat => ({
  ramp: ramp(C.bronze, '#452f22', '#d9b06a'),
  bulge: 1,
  streak: 0.12,
  speck: 0.09,
  rim: 0.2,
  gloss: 0.8,
  wear: 0.6,
  patina: 0.6,
  patinaHex: C.malachite,
  line: 7,
  ...o,
});
/** Ground and polished bronze, for blades. */
export const edgeBronze = (o: Changes = {}): Mat => ({
  ...bronze(),
  ramp: ramp('#a98a52', '#453322', '#ecd8a0'),
  bulge: 0,
  line: 0,
  wear: 0.4,
  streak: 0.18,
  ...o,
});
export const iron = (o: Changes = {}): Mat => ({
  ramp: ramp(C.iron, '#2e3138', '#b9c0c0'),
  bulge: 1,
  streak: 0.16,
  speck: 0.08,
  rim: 0.2,
  gloss: 0.9,
  wear: 0.7,
  patina: 0.35,
  patinaHex: C.rust,
  line: 7,
  ...o,
});
export const stone = (hex = C.ash, o: Changes = {}): Mat => ({
  ramp: ramp(hex),
  bulge: 1,
  streak: 0.12,
  speck: 0.22,
  rim: 0.12,
  line: 7,
  ...o,
});
