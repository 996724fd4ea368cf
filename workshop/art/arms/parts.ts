import { C, along, band, clamp, cloth, curve, leather, line, oval, ramp, wood } from '../kit';
import type { Mat, Painting, Pt, Shape } from '../kit';
import { fits, held as onCanvas, type Fit } from '../pawn';
import type { Paint } from '../pictures';
import { metals, type Metal } from './metals';

// A weapon stands on the line x = 0 with its tip up; the middle of the fist is (0, 0) and covers y -38 to 38.
// One unit is a third of a unit of the pawn's canvas, so a man is 640 high.

export const UNIT = 0.33;

/** A picture of what the weapon hand holds, leaning a little outwards. */
export const held =
  (fit: Fit, paint: Paint, lean = -0.1): Paint =>
  (page) =>
    paint(onCanvas(page, fit, 'weaponHand', [0, 0], UNIT).turn(lean));
export const oneHanded = (paint: Paint): Paint => held(fits.oneHanded, paint);
export const long = (paint: Paint, lean = -0.07): Paint => held(fits.long, paint, lean);
export const small = (paint: Paint, lean = -0.16): Paint => held(fits.small, paint, lean);

/** A form with two like sides, told by its half widths from top to bottom: [half width, y, corner?]. */
export function spindle(profile: Pt[]): Shape {
  const right = profile.map(([w, y, corner]) => [w, y, corner ?? 0]);
  const left = profile.map(([w, y, corner]) => [-w, y, corner ?? 0]).reverse();
  const isPoint = ([w]: Pt) => Math.abs(w) < 0.5;
  return curve([...right, ...left.filter((point) => !isPoint(point))]);
}

export const upright = (from: number, to: number): Shape => line([0, from], [0, to]);

/** A ring round a shaft, a collar or a ferrule. */
export const collar = (page: Painting, y: number, width: number, height: number, m: Mat) =>
  page.form(
    curve([
      [-width / 2, y - height / 2, 1],
      [0, y - height / 2 + 3],
      [width / 2, y - height / 2, 1],
      [width / 2 + 1, y],
      [width / 2, y + height / 2, 1],
      [0, y + height / 2 + 3],
      [-width / 2, y + height / 2, 1],
      [-width / 2 - 1, y],
    ]),
    m,
  );

/** Cord or leather wound round a grip. */
export function wrap(page: Painting, from: number, to: number, width: number, hex: string, step = 13): void {
  page.form(band(upright(from, to), [width, width * 0.9, width]), leather(hex, { line: 6, wear: 0.3 }));
  for (let y = from + 9; y < to - 3; y += step)
    page.ink(line([-width / 2, y + 5], [0, y], [width / 2, y - 5]), 4, { alpha: 0.75, head: 0.8, tail: 0.8 });
}

/** Rings of leather or cloth where the hands lie. */
export function bindings(page: Painting, places: number[], width: number, hex: string, height = 14): void {
  for (const y of places) collar(page, y, width, height, cloth(hex, { line: 4.5 }));
}

interface ShaftLook {
  hex?: string;
  width?: number;
  /** Lacquer instead of bare wood. */
  glossy?: boolean;
  /** Metal at its foot. */
  foot?: Metal;
  /** A little crooked, as it grew. */
  crooked?: number;
}

export function shaft(page: Painting, from: number, to: number, look: ShaftLook = {}): void {
  const { hex = C.wood, width = 23, glossy, foot, crooked = 0 } = look;
  const path = line([0, from], [crooked, from * 0.7 + to * 0.3], [-crooked * 0.7, from * 0.35 + to * 0.65], [crooked * 0.4, to]);
  const m = wood(hex, { line: 6.5, dir: 1.55, ...(glossy && { gloss: 0.7, streak: 0.1, wear: 0.2 }) });
  page.form(band(path, [width * 0.94, width, width * 0.96]), m);
  if (crooked)
    for (const t of [0.22, 0.5, 0.83]) {
      const { x, y } = along(path, t);
      page.ink(oval(x - 2, y, width * 0.2, width * 0.3), 3, { alpha: 0.7 });
    }
  if (foot) {
    const point = spindle([
      [width * 0.62, to - 34, 1],
      [width * 0.62, to],
      [width * 0.28, to + 16],
      [0, to + 24, 1],
    ]);
    page.form(point, foot.body({ line: 6 }));
  }
}

/** Horsehair below a blade, or a tassel at a pommel: it hangs from (x, y) and widens. */
export function tassel(page: Painting, x: number, y: number, length: number, spread: number, hex: string): void {
  const hang = (share: number) =>
    line([x + share * 5, y], [x + share * spread * 0.66, y + length * 0.4], [x + share * spread * 0.9, y + length]);
  const count = Math.round(clamp(spread * 1.1, 14, 46));
  page.lock([hang(-1), hang(-0.3), hang(0.4), hang(1)], count, 7, hex, {
    lo: 0.24,
    hi: 0.62,
    edge: 4.5,
    ragged: 0.4,
    shine: [0.18, 0.6],
  });
}

/** A cord with a knot and a tassel, tied to what it decorates. */
export function pendant(page: Painting, x: number, y: number, hex: string, stone?: Mat): void {
  const at: Pt = [x + 14, y + 26];
  page.inlay(line([x, y], [x + 12, y + 8], at), 9, hex);
  tassel(page, at[0], at[1], 52, 13, hex);
  page.form(oval(at[0], at[1], 10, 11), stone ?? cloth(hex, { line: 5 }));
}

export const rivet = (page: Painting, x: number, y: number, r = 7, metal: Metal = metals.bronze) =>
  page.form(oval(x, y, r, r * 0.94), metal.body({ line: 4, patina: 0.1, tone: 0.06 }));

/** A glowing or shining stone: dark rim, clear colour, one spark. */
export function gem(page: Painting, x: number, y: number, rx: number, ry: number, hex: string, metal = metals.gold): void {
  page.form(oval(x, y, rx + 5, ry + 5), metal.body({ line: 6 }));
  page.form(oval(x, y, rx, ry), { ramp: ramp(hex, undefined, C.bone), bulge: 1, gloss: 1, line: 4, ragged: 0.2 });
  page.form(oval(x - rx * 0.25, y - ry * 0.4, rx * 0.24), { ramp: ramp(C.bone), bulge: 0, tone: 0.3 });
}
