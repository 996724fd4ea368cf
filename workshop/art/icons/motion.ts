import { C, curve, line, mix } from '../kit';
import type { Painting, Pt } from '../kit';
import { around, fill, flat, type Part } from './stage';

// Strokes of a dry brush: how a thing moves.

/** A crescent round (x, y) from one angle to another: thin where it begins, heaviest just before its end. */
export const sweep =
  (from: number, to: number, r = 170, width = 74, hex: string = C.bone, x = 0, y = 0): Part =>
  (page) => {
    const crescent = (outer: number, thick: number, begin: number, end: number) => {
      const at = (t: number, inward: number): Pt => around(x, y, outer - thick * inward, begin + (end - begin) * t);
      const places = [0.15, 0.3, 0.45, 0.6, 0.75, 0.9];
      const swell = (t: number) => Math.sin(Math.PI * t ** 1.6);
      return curve([
        [...at(0, 0), 1],
        ...places.map((t) => at(t, 0)),
        [...at(1, 0), 1],
        ...places.toReversed().map((t) => at(t, swell(t))),
      ]);
    };
    const turn = to - from;
    const body = crescent(r, width, from, to);
    page.form(body, flat(hex, { bulge: 0, line: 0, streak: 0.5, speck: 0.12, tone: 0.04 }));
    page.inside(body, () => {
      fill(page, crescent(r - width * 0.62, width * 0.16, from + turn * 0.25, to - turn * 0.05), mix(hex, C.ink, 0.5), 0.7);
      fill(page, crescent(r - width * 0.2, width * 0.1, from, to - turn * 0.4), mix(hex, C.ink, 0.5), 0.5);
    });
    fill(page, crescent(r + width * 0.26, width * 0.16, from + turn * 0.3, to - turn * 0.12), hex, 0.85);
  };

/** Straight strokes behind something that flies or is thrust along `angle`; the middle one would end at (x, y). */
export const rush =
  (x: number, y: number, angle: number, length = 230, spread = 78, width = 26, hex: string = C.bone): Part =>
  (page) => {
    const stroke = (side: number, begin: number, end: number, thick: number) => {
      const [sx, sy] = around(x, y, side * spread, angle + Math.PI / 2);
      const at = (along: number, across: number): Pt => {
        const [ax, ay] = around(sx, sy, along * length, angle);
        return around(ax, ay, across * thick, angle + Math.PI / 2);
      };
      const shape = curve([
        [...at(begin, 0), 1],
        at(begin * 0.4 + end * 0.6, 0.5),
        [...at(end, 0.2), 1],
        [...at(end - 0.06, -0.3), 1],
        at(begin * 0.4 + end * 0.6, -0.5),
      ]);
      page.form(shape, flat(hex, { bulge: 0, line: 0, streak: 0.4, tone: 0.04 }));
    };
    stroke(-1, -1, -0.06, width);
    stroke(1, -0.9, 0, width);
    stroke(-1.44, -0.8, -0.3, width * 0.5);
    stroke(1.44, -0.74, -0.24, width * 0.5);
  };

/** A ragged star with `spikes` long and as many short points. */
const star = (x: number, y: number, r: number, spikes: number, inner: number, shift = 0.3) =>
  curve(
    Array.from({ length: spikes * 2 }, (_, i): Pt => {
      const reach = i % 2 ? inner : i % 4 ? 0.8 : 1;
      return [...around(x, y, r * reach, ((i + shift) / spikes) * Math.PI), 1];
    }),
  );

/** Where a blow lands: a torn star with a bright heart. */
export const burst =
  (x: number, y: number, r: number, hex: string = C.ochre, spikes = 8): Part =>
  (page) => {
    page.form(star(x, y, r, spikes, 0.5), flat(hex, { bulge: 0, line: 11 }));
    fill(page, star(x, y, r * 0.66, spikes, 0.52), mix(C.bone, '#fff3c8', 0.6));
  };

/** A brush stroke that turns round (x, y) and ends in a spear's point. */
export const returning =
  (from: number, to: number, r = 150, width = 48, hex: string = C.bone, x = 0, y = 0): Part =>
  (page) => {
    const way = Math.sign(to - from);
    const at = (radius: number, angle: number): Pt => around(x, y, radius, angle);
    const places = [0.2, 0.4, 0.6, 0.8];
    const swell = (t: number) => (width / 2) * (0.35 + 0.65 * t);
    const tip = to + way * (width / r) * 1.25;
    const shape = curve([
      [...at(r, from), 1],
      ...places.map((t) => at(r + swell(t), from + (to - from) * t)),
      [...at(r + width * 0.46, to), 1],
      [...at(r + width * 1.02, to - way * 0.06), 1],
      [...at(r - width * 0.06, tip), 1],
      [...at(r - width * 1.02, to - way * 0.02), 1],
      [...at(r - width * 0.46, to), 1],
      ...places.toReversed().map((t) => at(r - swell(t), from + (to - from) * t)),
    ]);
    page.form(shape, flat(hex, { bulge: 0.5, line: 11, streak: 0.3 }));
  };

/** Rings of a cry or a tremor, open towards `angle`. */
export const waves =
  (x: number, y: number, angle: number, radii: readonly number[], hex: string = C.bone, open = 0.62, width = 26): Part =>
  (page) => {
    for (const r of radii) {
      const arc = [-1, -0.5, 0, 0.5, 1].map((t) => around(x, y, r, angle + t * open));
      page.ink(line(...arc), width, { hex, alpha: 1, head: 0.1, tail: 0.1, rough: 0.08 });
    }
  };

/** Lightning; `points` are its outline. */
export const bolt =
  (points: string, hex: string = '#ffe9a6'): Part =>
  (page: Painting) =>
    page.form(curve(points), flat(hex, { bulge: 0.2, line: 12, tone: 0.1 }));
