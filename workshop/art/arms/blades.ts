import { C, band, cloth, curve, leather, lerp, line, oval, placed, poly, rect } from '../kit';
import type { Mat, Painting, Pt, Shape } from '../kit';
import { type Metal } from './metals';
import { cloudHook } from './ornaments';
import { collar, spindle, upright, wrap } from './parts';

type Part = (page: Painting) => unknown;
const ALONG = Math.PI / 2;

interface Ground {
  metal: Metal;
  /** Cast or cut into the blade, over both its faces. */
  pattern?: Part;
  /** Without it the blade is flat in the middle. */
  midrib?: boolean;
  line?: number;
}

/** A blade with two edges: one face lit, the other in shade, a ridge between them. */
export function twoEdged(page: Painting, outline: Shape, top: number, foot: number, ground: Ground): void {
  const { metal, pattern, midrib = true, line: width = 7 } = ground;
  page.form(outline, metal.edge({ tone: 0.09, dir: ALONG }));
  page.inside(outline, () => {
    page.form(rect(0, top - 12, 160, foot - top + 24), metal.edge({ tone: -0.15, dir: ALONG }));
    pattern?.(page);
    if (!midrib) return;
    page.ink(upright(top + 10, foot), 5, { hex: metal.cut, alpha: 0.85 });
    page.ink(line([-4, top + 30], [-4, foot - 4]), 2.6, { hex: metal.shine, alpha: 0.85 });
  });
  page.glint(
    outline,
    upright(top, foot),
    [
      [0.18, 13],
      [0.25, 5],
      [0.58, 18],
      [0.66, 6],
    ],
    metal.polish,
    metal.shine,
  );
  page.glaze(upright(foot - 34, foot + 6), 90, C.ink, 0.34, 24).contour(outline, width);
}

/** A blade with one edge, on its left: a dark back and a bright ground strip along `edge`. */
export function oneEdged(
  page: Painting,
  outline: Shape,
  edge: Shape,
  strip: number,
  { metal, pattern, line: width = 7 }: Ground,
) {
  page.form(outline, metal.edge({ tone: -0.1, dir: ALONG }));
  page.inside(outline, () => {
    pattern?.(page);
    page.form(band(edge, strip * 2, false), metal.edge({ tone: 0.17, dir: ALONG }));
    page.ink(placed(edge, strip + 1, 0, 1, 0, 0, 0), 3.6, { hex: metal.cut, alpha: 0.75 });
  });
  page.glint(
    outline,
    edge,
    [
      [0.24, 12],
      [0.31, 5],
      [0.62, 16],
    ],
    metal.polish * 0.8,
    metal.shine,
  );
  page.contour(outline, width);
}

// ---------------------------------------------------------------- fittings: the guard lies at y -50, the pommel at y 58

const GUARD = -50;
const POMMEL = 58;

export const guards = {
  none: () => undefined,
  /** Two short wings, as they were cast with the blade. */
  wings:
    (metal: Metal, reach = 46): Part =>
    (page) =>
      page.form(
        curve([
          [-reach, -76, 1],
          [0, -60],
          [reach, -76, 1],
          [reach - 4, -50],
          [22, -36],
          [0, -40],
          [-22, -36],
          [4 - reach, -50],
        ]),
        metal.body({ line: 7 }),
      ),
  bar:
    (metal: Metal, reach = 42): Part =>
    (page) =>
      page.form(band(line([-reach, GUARD - 2], [0, GUARD + 2], [reach, GUARD - 2]), [20, 24, 20]), metal.body({ line: 7 })),
  /** A trapeze of stone with a step: the mark of a sword with jade fittings. */
  stone:
    (m: Mat, reach = 44): Part =>
    (page) => {
      const foot = spindle([
        [reach * 0.66, -78, 1],
        [reach, -54],
        [reach * 0.8, -38, 1],
      ]);
      page.form(foot, { ...m, line: 7 });
      for (const side of [-1, 1])
        page.ink(line([side * 10, -62], [side * (reach - 14), -60], [side * (reach - 18), -50], [side * 12, -48]), 4, {
          alpha: 0.6,
        });
    },
  /** Leaves that clasp the foot of the blade. */
  petals:
    (metal: Metal, hex: string): Part =>
    (page) => {
      for (const [x, turn] of [
        [-30, -0.9],
        [30, 0.9],
        [-14, -0.35],
        [14, 0.35],
      ] as const) {
        const petal = curve([
          [x * 0.4, -40, 1],
          [x - 17, -72],
          [x + turn * 22, -104, 1],
          [x + 17, -72],
        ]);
        page.form(petal, cloth(hex, { line: 6, bulge: 1, gloss: 0.5 }));
      }
      collar(page, -44, 66, 16, metal.body({ line: 6 }));
    },
} as const;

export const pommels = {
  none: () => undefined,
  disc:
    (metal: Metal, r = 25): Part =>
    (page) => {
      page.form(oval(0, POMMEL + 6, r, r * 0.72), metal.body({ line: 7 }));
      page.ink(oval(0, POMMEL + 5, r * 0.5, r * 0.34), 4, { hex: metal.cut });
    },
  ring:
    (metal: Metal, r = 25): Part =>
    (page) => {
      const hoop = oval(0, POMMEL + r, r, r * 0.92);
      page.form(
        band({ p: [...hoop.p, ...hoop.p.slice(0, 2)], closed: false }, r * 0.5, false),
        metal.body({ line: 0, bulge: 0.8 }),
      );
      page.contour(oval(0, POMMEL + r, r * 1.25, r * 1.17), 6).contour(oval(0, POMMEL + r, r * 0.74, r * 0.66), 5);
    },
  stone:
    (m: Mat, r = 27): Part =>
    (page) => {
      page.form(oval(0, POMMEL + 8, r, r * 0.84), { ...m, line: 7 });
      for (let i = 0; i < 6; i++) {
        const a = (i / 6) * Math.PI * 2;
        const at = (reach: number, turn: number) => [
          Math.cos(a + turn) * reach * r,
          POMMEL + 8 + Math.sin(a + turn) * reach * r * 0.84,
        ];
        page.ink(line(at(0.3, 0), at(0.56, 0.2), at(0.68, 0.7)), 4, { alpha: 0.6 });
      }
    },
} as const;

/** A grip of wood with wound cord, and rings cast on it if wanted. */
export const grips = {
  cord:
    (hex: string, to = POMMEL, width = 27): Part =>
    (page) =>
      wrap(page, GUARD, to, width, hex),
  bare:
    (m: Mat, to = POMMEL, width = 26): Part =>
    (page) => {
      page.form(band(upright(GUARD, to), [width, width * 0.84, width]), { ...m, line: 6 });
    },
} as const;

// ---------------------------------------------------------------- patterns, from the tip (`top`) to the foot of a blade

/** How far along the blade each sign lies. */
const places = (top: number, foot: number, step: number) =>
  Array.from({ length: Math.max(1, Math.floor((foot - top) / step)) }, (_, i) => top + (i + 0.5) * step);

export const patterns = {
  chevrons:
    (top: number, hex: string, a = 0.5): Part =>
    (page) => {
      for (const y of places(top, GUARD - 10, 25))
        page.ink(line([-32, y - 16], [0, y + 4], [32, y - 16]), 3.4, { hex, alpha: a, tail: 0.4 });
    },
  lozenges:
    (top: number, hex: string, width = 15, step = 33): Part =>
    (page) => {
      for (const y of places(top, GUARD - 12, step)) {
        const lozenge = poly([0, y - step * 0.42], [width, y], [0, y + step * 0.42], [-width, y]);
        page.contour(lozenge, 5.5, hex);
      }
    },
  /** The back of a tortoise. */
  shell:
    (top: number, hex: string, width = 20): Part =>
    (page) => {
      for (const [i, y] of places(top, GUARD - 8, 29).entries()) {
        const x = i % 2 ? 4 : -4;
        const plate = poly(
          [x - width, y - 8],
          [x, y - 17],
          [x + width, y - 8],
          [x + width, y + 8],
          [x, y + 17],
          [x - width, y + 8],
        );
        page.contour(plate, 4.4, hex);
      }
    },
  /** Waves, one row above the other. */
  water:
    (top: number, hex: string): Part =>
    (page) => {
      for (const [i, y] of places(top, GUARD, 19).entries())
        for (const x of i % 2 ? [-22, 0, 22] : [-33, -11, 11, 33])
          page.ink(line([x - 11, y + 8], [x - 6, y - 3], [x, y - 7], [x + 6, y - 3], [x + 11, y + 8]), 4.2, {
            hex,
            alpha: 0.9,
            head: 0.8,
            tail: 0.8,
          });
    },
  /** The grain of steel that was folded many times. */
  folds:
    (top: number, hex: string): Part =>
    (page) => {
      for (const x of [-14, -4, 6, 15]) {
        const grain = places(top, GUARD, 36).map((y, i): Pt => [x + (i % 2 ? 4 : -4), y]);
        page.ink(line(...grain), 3.6, { hex, alpha: 0.7, head: 0.3, tail: 0.3 });
      }
    },
  /** Points of light joined by thin lines. */
  stars:
    (top: number, hex: string): Part =>
    (page) => {
      const path = places(top, GUARD - 20, 42).map((y, i) => [[-9, 10, -3, 12, -12, 5, -6, 9][i % 8], y] as Pt);
      page.ink(line(...path), 2.8, { hex, alpha: 0.55, head: 1, tail: 1 });
      for (const [i, [x, y]] of path.entries()) {
        const r = i % 3 ? 5.5 : 8.5;
        page.glaze(oval(x, y, r * 2), 0, hex, 0.4, 6);
        page.form(
          poly([x, y - r * 1.5], [x + r * 0.6, y], [x, y + r * 1.5], [x - r * 0.6, y]),
          cloth(hex, { line: 0, bulge: 0, tone: 0.3 }),
        );
      }
    },
  /** The scrolls of a dragon, up the whole blade. */
  dragon:
    (top: number, hex: string, size = 36): Part =>
    (page) => {
      for (const [i, y] of places(top, GUARD - 4, size * 1.02).entries())
        cloudHook(page, i % 2 ? 3 : -3, y, size, hex, i % 2 ? 1 : -1, size * 0.3);
    },
  /** Signs like small birds, cut one below the other and filled with gold. */
  birdScript:
    (top: number, hex: string, step = 34): Part =>
    (page) => {
      for (const [i, y] of places(top, GUARD - 8, step).entries()) {
        const side = i % 2 ? 1 : -1;
        page.ink(line([side * -9, y - 12], [0, y - 7], [side * 11, y - 13]), 5, { hex, alpha: 1 });
        page.ink(line([0, y - 7], [side * 4, y + 1], [side * -7, y + 9], [side * 6, y + 13]), 5, { hex, alpha: 1 });
      }
    },
} as const;

/** Both edges still hot from the forge. */
export const emberEdge =
  (outline: Shape): Part =>
  (page) => {
    for (const [width, hex, a] of [
      [30, C.cinnabar, 0.75],
      [17, C.ochre, 0.85],
      [7, '#ffe9b0', 0.9],
    ] as const)
      page.glaze({ ...outline, closed: false }, width, hex, a, width * 0.5);
  };

/** The bright seam of a colour along the edges. */
export const sheen =
  (outline: Shape, hex: string, a = 0.7, width = 20): Part =>
  (page) =>
    page.glaze({ ...outline, closed: false }, width, hex, a, width * 0.5);

// ---------------------------------------------------------------- whole weapons

interface Sword {
  /** From the guard to the tip. */
  length: number;
  width?: number;
  metal: Metal;
  outline?: (tip: number, half: number) => Shape;
  pattern?: (tip: number, outline: Shape) => Part;
  midrib?: boolean;
  guard: Part;
  grip: Part;
  pommel: Part;
  /** A tassel, a pendant or a gem. */
  extra?: Part;
  /** Notches in the edges: side, y, depth. */
  nicks?: Pt[];
}

export const outlines = {
  straight: (tip: number, half: number) =>
    spindle([
      [0, tip, 1],
      [half * 0.62, tip + 32],
      [half * 0.92, tip + 66],
      [half * 0.96, lerp(tip, GUARD, 0.5)],
      [half, GUARD, 1],
    ]),
  /** Drawn in before the tip, as the bronze swords of the south are. */
  waisted: (tip: number, half: number) =>
    spindle([
      [0, tip, 1],
      [half * 0.5, tip + 30],
      [half * 0.8, tip + 74],
      [half * 0.82, lerp(tip, GUARD, 0.42)],
      [half * 1.04, lerp(tip, GUARD, 0.72)],
      [half, GUARD, 1],
    ]),
  /** The tip broke off and was ground anew, askew. */
  broken: (tip: number, half: number) =>
    curve([
      [-half * 0.5, tip, 1],
      [half * 0.34, tip + 26, 1],
      [half * 0.94, tip + 58],
      [half, GUARD, 1],
      [-half, GUARD, 1],
      [-half * 0.96, tip + 40],
    ]),
} as const;

export function sword(page: Painting, look: Sword): void {
  const { length, width = 50, metal, outline = outlines.straight, pattern, midrib, nicks = [] } = look;
  const tip = GUARD - length;
  const shape = outline(tip, width / 2);
  twoEdged(page, shape, tip, GUARD, { metal, midrib, pattern: pattern?.(tip + 74, shape) });
  for (const [side, y, depth] of nicks) {
    const x = side * (width / 2 + 5);
    const notch = curve([
      [x, y - depth, 1],
      [x - side * depth * 1.25, y, 1],
      [x, y + depth * 0.8, 1],
    ]);
    page.cut(notch).ink(line([x - side * 4, y - depth + 2], [x - side * depth * 1.2, y], [x - side * 4, y + depth * 0.7]), 5);
  }
  look.grip(page);
  look.guard(page);
  look.pommel(page);
  look.extra?.(page);
}

interface Sabre {
  length: number;
  width?: number;
  metal: Metal;
  /** How far the tip lies to the right of the foot (below 0: to the left). */
  bend?: number;
  /** Its belly: how much wider the blade grows towards the tip. */
  belly?: number;
  /** The end: cut off straight, slanting, or swept to a point. */
  tip?: 'chop' | 'slant' | 'sweep';
  foot?: number;
  pattern?: (tip: number) => Part;
  /** Teeth on the back. */
  teeth?: number;
}

/** A blade with its edge on the left, from its foot up. */
export function sabreBlade(page: Painting, look: Sabre): void {
  const { length, width = 46, metal, bend = 0, belly = 0, tip = 'slant', foot = GUARD, pattern, teeth = 0 } = look;
  const top = foot - length;
  const back = (t: number): Pt => [width / 2 + bend * t * t, lerp(foot, top, t)];
  const edge = (t: number): Pt => [bend * t * t - width / 2 - belly * Math.sin(t * 2.5) * width, lerp(foot, top, t)];
  const reach = { chop: 0.99, slant: 0.86, sweep: 0.62 }[tip];
  const spine: Pt[] = [0, 0.35, 0.7].map(back);
  for (let i = 0; i < teeth; i++) {
    const [x, y] = back(0.3 + (i / teeth) * 0.52);
    spine.push([x, y, 1], [x + 17, y - 22, 1], [x - 1, y - 20, 1]);
  }
  if (teeth) spine.splice(1, 2);
  const cutting = [0, 0.2, 0.4, 0.6, 0.8, 1].map((t) => edge(t * reach));
  const end: Pt = [...back(1), 1];
  if (tip === 'sweep') end[0] -= width * 0.1;
  const [endX, endY] = edge(reach);
  const outline = curve([
    [...spine[0], 1],
    ...spine.slice(1),
    end,
    [endX, endY, tip === 'sweep' ? 0 : 1],
    ...cutting.slice(1, 5).reverse(),
    [...cutting[0], 1],
  ]);
  const strip = line(
    ...(tip === 'sweep' ? [...cutting, [(endX + end[0]) / 2 - 2, (endY + end[1]) / 2 - 6], end] : [...cutting, end]),
  );
  oneEdged(page, outline, strip, width * 0.24, { metal, pattern: pattern?.(top) });
}

export function sabre(
  page: Painting,
  { grip, guard, pommel, extra, ...blade }: Sabre & Pick<Sword, 'grip' | 'guard' | 'pommel' | 'extra'>,
): void {
  sabreBlade(page, blade);
  grip(page);
  guard(page);
  pommel(page);
  extra?.(page);
}

/** Rings hung through the back of a heavy blade. */
export const backRings =
  (places: Pt[], metal: Metal): Part =>
  (page) => {
    for (const [x, y] of places)
      page.inlay(oval(x, y, 13, 14), 9, metal.shine).form(oval(x - 11, y, 4), leather(C.ink, { line: 0 }));
  };

/** A groove beside the back of a blade, filled with a colour. */
export const backLine =
  (from: Pt, to: Pt, hex: string, width = 10): Part =>
  (page) =>
    page.inlay(line(from, to), width, hex, { head: 0.3, tail: 0.9 });
