import { C, Painting, alpha, bronze, cloth, mix, oval, path2d, poly, ramp } from '../kit';
import type { Brush } from '../kit/brush';
import type { Mat, Pt, Shape } from '../kit';
import type { Paint } from '../pictures';

// Icons are put together from things. Each thing is painted about the point (0, 0) and reaches about 200 units to every
// side, so that it fills a picture of 512 units by itself.

export type Part = (page: Painting) => unknown;

interface Place {
  x?: number;
  y?: number;
  scale?: number;
  /** Clockwise. More than a quarter turn lights it from below. */
  turn?: number;
  /** Looks the other way. */
  flip?: boolean;
}

/** A thing in its place. */
export const put =
  (part: Part, { x = 0, y = 0, scale = 1, turn = 0, flip = false }: Place): Part =>
  (page) =>
    page.within([0, 0], [x, y], scale, () => {
      page.turn(turn);
      if (flip) page.g.scale(-1, 1);
      part(page);
    });

export const group =
  (...parts: Part[]): Part =>
  (page) => {
    for (const part of parts) part(page);
  };

/** Things on a sheet of their own: what darkens or lights them leaves the ground alone, and they cast a shadow on it. */
function lay(page: Painting, parts: readonly Part[], shadow: number): void {
  const sheet = new Painting(page.name, page.w, page.h);
  sheet.measure([0, 0], [page.w / 2, page.h / 2], Math.min(page.w, page.h) / 512);
  for (const part of parts) part(sheet);
  const { g } = page;
  g.save();
  g.shadowColor = alpha('#0a0505', shadow);
  g.shadowBlur = 22;
  g.shadowOffsetY = 14;
  g.drawImage(sheet.c, 0, 0, page.w, page.h);
  g.restore();
}

/** One thing, or a few, on nothing. */
export const loose =
  (...parts: Part[]): Paint =>
  (page) =>
    lay(page, parts, 0);

const grounds = new Map<string, Painting>();
/** Every ground is painted once: all icons on it have the very same rim. */
function ground(page: Painting, name: string, paint: (fresh: Painting) => void): void {
  const known = grounds.get(name) ?? new Painting(name);
  if (!grounds.has(name)) paint(known);
  grounds.set(name, known);
  page.g.drawImage(known.c, 0, 0, page.w, page.h);
}

/** The lacquer that icons lie on: dark, in one pigment, a little lighter in the middle. */
const bed = (hex: string, o: Partial<Mat> = {}): Mat => ({
  ramp: ramp(mix(hex, C.ink, 0.6), mix(hex, C.ink, 0.84), mix(hex, C.ink, 0.24)),
  bulge: 0.4,
  speck: 0.08,
  streak: 0.14,
  rim: 0.3,
  line: 9,
  ...o,
});

/** What a medal stands for is told by its ground. */
export const grades = {
  attack: C.cinnabar,
  shot: mix(C.malachite, C.pine, 0.5),
  guard: C.azurite,
  aid: mix(C.ochre, C.leather, 0.62),
  wile: C.plum,
  order: C.soot,
  craft: mix(C.gold, C.earth, 0.4),
} as const;
type Grade = keyof typeof grades;

/** A square with cut corners, `inset` from the edge of the page. */
const tile = (inset: number, cut: number): Shape => {
  const [a, b] = [inset, 512 - inset];
  return poly([a + cut, a], [b - cut, a], [b, a + cut], [b, b - cut], [b - cut, b], [a + cut, b], [a, b - cut], [a, a + cut]);
};

/** Things on a square lacquer tile with a bronze frame. */
export const plaque =
  (grade: Grade, ...parts: Part[]): Paint =>
  (page) => {
    const hex = grades[grade];
    ground(page, `plaque ${grade}`, (fresh) => {
      fresh.form(tile(10, 44), bronze({ line: 11, round: 14, patina: 0.35, wear: 0.8 }));
      const plate = tile(40, 34);
      fresh.form(plate, bed(hex, { bulge: 0.3, round: 60 }));
      fresh.inside(plate, () => fresh.glaze(oval(256, 246, 130), 0, mix(hex, C.bone, 0.2), 0.5, 90));
      fresh.contour(plate, 9);
    });
    page.inside(tile(12, 44), () => lay(page, parts, 0.8));
  };

/** Things on a round lacquer plate with a rim of worn bronze. */
export const medal =
  (grade: Grade, ...parts: Part[]): Paint =>
  (page) => {
    const hex = grades[grade];
    ground(page, `medal ${grade}`, (fresh) => {
      fresh.form(oval(256, 256, 246, 245), bronze({ line: 10, round: 16, patina: 0.35, wear: 0.8 }));
      const plate = oval(256, 256, 212, 211);
      fresh.form(plate, bed(hex));
      fresh.inside(plate, () => fresh.glaze(oval(250, 244, 120), 0, mix(hex, C.bone, 0.16), 0.44, 90));
      fresh.contour(plate, 9);
    });
    page.inside(oval(256, 256, 244), () => lay(page, parts, 0.8));
  };

/** A stroke that keeps its width: strings, ropes, links. */
export const EVEN: Brush = { head: 1, tail: 1, rough: 0.04 };

/** A plain form of one pigment: most things are two or three of these. */
export const flat = (hex: string, o: Partial<Mat> = {}): Mat => cloth(hex, { line: 13, bulge: 0.8, speck: 0.05, ...o });

export const around = (x: number, y: number, r: number, angle: number, squash = 1): Pt => [
  x + Math.cos(angle) * r,
  y + Math.sin(angle) * r * squash,
];

export const fill = (page: Painting, shape: Shape, hex: string, a = 1): void => {
  page.g.fillStyle = alpha(hex, a);
  page.g.fill(path2d(shape));
};
