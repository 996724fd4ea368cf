import { C, along, band, cloth, curve, hairRamp, leather, lerp, line, mix, oval, readPoints } from '../kit';
import type { Mat, Painting, Pt, Relief, Shape } from '../kit';
import type { Metal } from './metals';

// Everything is in the measures of the head: skull top y 26, brows 175, ears x 95, right edge x 398. A helmet takes the
// hair away, so its own picture shows the hair at the temples.

const BLACK = '#2f2826';

/** Hair before the ears and in the neck. */
export function temples(page: Painting, hex = BLACK): void {
  const left = curve('92,120! 88,200 104,268 132,300! 146,262 160,214 176,150 190,112!');
  const right = curve('356,110! 380,150 384,196 392,226! 404,196 408,150 400,112!');
  for (const shape of [left, right]) page.form(shape, { ramp: hairRamp(hex), bulge: 0.5, line: 10, streak: 0.3, dir: 1.4 });
  page.lock([line('104,150 108,230 126,306'), line('164,150 148,214 140,280')], 14, 7, hex, {
    edge: 0,
    ragged: 0.4,
    lo: 0.14,
    hi: 0.5,
  });
}

interface Bowl {
  /** The highest point (skull 26). */
  top?: number;
  /** How far it stands away from the head. */
  wide?: number;
  /** 1 ends in a point, 0 is round. */
  pointed?: number;
}

/** From brow to brow over the skull. */
export function bowlShape({ top = -44, wide = 0, pointed = 0.4 }: Bowl = {}): Shape {
  const rise = (share: number) => lerp(168, top, share);
  return curve([
    [84 - wide, 172, 1],
    [86 - wide, rise(0.36)],
    [lerp(126, 142, pointed) - wide * 0.8, rise(0.7)],
    [lerp(180, 206, pointed) - wide * 0.3, rise(0.94 - pointed * 0.05)],
    [252, top],
    [lerp(326, 300, pointed) + wide * 0.3, rise(0.94 - pointed * 0.05)],
    [lerp(378, 362, pointed) + wide * 0.8, rise(0.7)],
    [416 + wide, rise(0.36)],
    [422 + wide, 166, 1],
    [344, 134],
    [250, 126],
    [160, 142],
  ]);
}

const BROW: Pt[] = readPoints('78,170 158,138 250,124 346,130 428,164');
export const browLine = (wide = 0, drop = 0): Shape =>
  line(...BROW.map(([x, y], i) => [x + (i < 2 ? -wide : i > 2 ? wide : 0), y + drop]));
export const browBand = (page: Painting, m: Mat, width = 36, wide = 0): Painting => page.form(band(browLine(wide), width), m);

/** Lines from the top down to the brow: seams, ribs, ridges. */
export const meridian = (share: number, top = -44, wide = 0): Shape =>
  line(
    [252 + share * 24, top + 6],
    [254 + share * (126 + wide * 0.8), lerp(140, top, 0.62)],
    [254 + share * (150 + wide), 142 + Math.abs(share) * 14],
  );

export const ribs = (shares: number[], height: number, top?: number, wide?: number): Relief[] =>
  shares.map((share) => ({ at: meridian(share, top, wide), w: 7, h: height, even: true }));

export function riveted(page: Painting, path: Shape, count: number, r: number, metal: Metal, from = 0.08, to = 0.92): void {
  for (let i = 0; i < count; i++) {
    const { x, y } = along(path, lerp(from, to, count > 1 ? i / (count - 1) : 0));
    page.form(oval(x, y, r, r * 0.94), metal.body({ line: 4.5, patina: 0.1, tone: 0.08 }));
  }
}

// the flap behind the near ear and the one before the far cheek
const FLAPS = {
  near: {
    shape: '98,144! 70,232 60,334! 108,350 152,330! 156,244 166,148!',
    top: '92,156 128,152 168,156',
    foot: '54,328 106,346 158,326',
  },
  far: {
    shape: '386,140! 420,228 436,324! 406,338 386,320! 388,240',
    top: '384,152 402,150 422,156',
    foot: '382,320 408,334 440,318',
  },
} as const;

/** Guards for cheeks and neck, of one piece. */
export function flaps(page: Painting, m: (o?: Partial<Mat>) => Mat, trim?: string): void {
  for (const { shape, foot } of [FLAPS.far, FLAPS.near]) {
    page.form(curve(shape), m({ line: 9, round: 26 }));
    if (trim) page.form(band(line(foot), 14), cloth(trim, { line: 6 }));
  }
}

/** Guards of laced plates. */
export function platedFlaps(page: Painting, plate: Mat, lace: string, rows = 4, trim?: string): void {
  for (const [i, { shape, top, foot }] of [FLAPS.far, FLAPS.near].entries()) {
    const outline = curve(shape);
    page.form(outline, leather(C.lacquer, { line: 9 }));
    page.inside(outline, () => page.lamellar(line(top), line(foot), rows, i ? 3 : 2, plate, { lace, wrap: 0 }));
    page.mould(outline, 0.7, { round: 30 }).contour(outline, 9);
    if (trim) page.form(band(line(foot), 15), cloth(trim, { line: 6 }));
  }
}

/** A stud or tube on the crown. */
export const knob = (page: Painting, top: number, metal: Metal, height = 46): void => {
  page.form(
    curve([
      [226, top + 12, 1],
      [252, top - 2],
      [278, top + 12, 1],
      [266, top - height * 0.36],
      [262, top - height, 1],
      [242, top - height, 1],
      [238, top - height * 0.36],
    ]),
    metal.body({ line: 8 }),
  );
};

/** Horsehair that rises from the crown and falls back to the left. */
export function horsetail(page: Painting, top: number, hex: string, size = 1): void {
  const at = (x: number, y: number): Pt => [250 + x * size, top + y * size];
  const outer = line(at(4, 8), at(-30, -62), at(-112, -66), at(-176, 18), at(-186, 108));
  const inner = line(at(8, 8), at(-8, -34), at(-82, -26), at(-124, 44), at(-126, 104));
  page.lock([outer, inner], Math.round(34 * size) + 8, 10, hex, {
    lo: 0.24,
    hi: 0.62,
    edge: 5.5,
    ragged: 0.34,
    shine: [0.26, 0.66],
  });
}

/** An upright brush of horsehair along the crown. */
export function brush(page: Painting, top: number, hex: string, height = 92, spread = 74): void {
  const guide = (share: number) =>
    line(
      [250 + share * 26, top + 10],
      [250 + share * spread * 0.8, top - height * 0.5],
      [250 + share * spread, top - height * (1 - share * share * 0.3)],
    );
  page.lock([guide(-1), guide(-0.4), guide(0.4), guide(1)], 46, 10, hex, {
    lo: 0.24,
    hi: 0.62,
    edge: 5.5,
    ragged: 0.2,
    shine: [0.3, 0.7],
  });
}

/** A long tail feather with bars, from the crown outwards. */
export function feather(page: Painting, path: Shape, width: number, hex: string, bars: string): void {
  const vane = band(path, [width * 0.3, width * 0.62, width * 0.94, width, width * 0.74, width * 0.14], false);
  page.form(vane, cloth(hex, { line: 7.5, bulge: 0.6 }));
  page.inside(vane, () => {
    for (let t = 0.16; t < 0.94; t += 0.13) {
      const { x, y, dir } = along(path, t);
      const [dx, dy] = [Math.cos(dir + 1.9) * width, Math.sin(dir + 1.9) * width];
      const [ex, ey] = [Math.cos(dir - 1.9) * width, Math.sin(dir - 1.9) * width];
      page.ink(line([x + dx, y + dy], [x, y], [x + ex, y + ey]), 10, { hex: bars, head: 0.7, tail: 0.7 });
    }
    page.ink(path, 5, { hex: mix(bars, C.ink, 0.4), head: 1, tail: 0.3 });
  });
  page.contour(vane, 7);
}

/** Cords under the chin. */
export const chinCord = (page: Painting, hex: string, width = 9): void => {
  page.inlay(line('126,268 160,350 232,410 284,420'), width, hex, { head: 0.9, tail: 0.8 });
  page.inlay(line('392,236 374,340 330,402 288,420'), width, hex, { head: 0.9, tail: 0.8 });
  page.inlay(line('284,418 276,444 268,468'), width, hex, { head: 0.9, tail: 0.5 });
  page.inlay(line('288,418 298,442 300,462'), width, hex, { head: 0.9, tail: 0.5 });
};

/** Cloth or straw wound round the head in turns, from the brow up. */
export function coils(page: Painting, turns: number, top: number, m: (i: number) => Mat, wide = 0, slant = 0): void {
  for (let i = turns - 1; i >= 0; i--) {
    const share = i / turns;
    const bend = Math.sqrt(1 - share * share * 0.86);
    const height = ((142 - top) / turns) * 1.34;
    const y = lerp(146, top + 10, share);
    const half = (172 + wide) * bend;
    const path = line(
      [252 - half, y + 24 * bend + slant],
      [252 - half * 0.52, y - 8 * bend],
      [254, y - 20 * bend],
      [252 + half * 0.52, y - 14 * bend],
      [252 + half, y + 18 * bend - slant],
    );
    page.form(band(path, [height * 0.8, height, height, height, height * 0.8], false), m(i));
  }
}
