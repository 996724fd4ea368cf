import { C, along, band, cloth, curve, leather, line, oval, rect, type Mat, type Painting, type Pt } from '../kit';
import { held, type Fit } from '../pawn';
import type { Metal } from './metals';
import { UNIT, rivet } from './parts';

/** Paint from here on what the bow hand holds; (0, 0) is the fist. */
export const inBowHand = (page: Painting, fit: Fit, lean = 0.04): Painting => held(page, fit, 'bowHand', [0, 0], UNIT).turn(lean);

interface Bow {
  /** From the grip to each tip. */
  half: number;
  /** How far the string lies behind the grip. */
  depth: number;
  /** How far the tips bend forward again. */
  recurve?: number;
  width?: number;
  limb: Mat;
  /** A second material laid on the back of both limbs. */
  back?: string;
  grip: string;
  /** Colours of the bindings, from the grip outwards. */
  bindings?: string[];
  tips?: Mat;
  string?: string;
}

/** A bow that looks to the right, its string on the left. */
export function bow(page: Painting, look: Bow): void {
  const { half, depth, recurve = 0, width = 24, limb, back, grip, bindings = [], tips, string = C.bone } = look;
  // the limbs bend most near the grip, and turn forward again where the string leaves them
  const bends: Pt[] = recurve
    ? [
        [0.04, 0.2],
        [0.3, 0.44],
        [0.74, 0.68],
        [0.98, 0.85],
        [1 - (0.5 * recurve) / depth, 0.97],
        [1 - recurve / depth, 1.06],
      ]
    : [
        [0.05, 0.24],
        [0.24, 0.5],
        [0.58, 0.78],
        [1, 1.02],
      ];
  const arm = (up: 1 | -1) => bends.map(([back, out]): Pt => [-back * depth, -up * out * half]);
  const path = line(...arm(1).reverse(), [4, 0], ...arm(-1));
  const tip = (up: 1 | -1): Pt => [-depth + recurve * 0.92, -up * half * 1.03];
  const rest = (up: 1 | -1): Pt => [-depth - width * 0.4, -up * half * 0.84];
  const held = recurve ? [tip(1), rest(1), rest(-1), tip(-1)] : [tip(1), tip(-1)];
  const drawn = line(...held.map(([x, y]) => [x, y, 1]));
  page.ink(drawn, 7.5, { head: 1, tail: 1, rough: 0 }).ink(drawn, 3.8, { hex: string, head: 1, tail: 1, rough: 0 });
  const shape = band(path, [
    width * 0.46,
    width * 0.72,
    width,
    width * 1.06,
    width,
    width * 1.06,
    width,
    width * 0.72,
    width * 0.46,
  ]);
  page.form(shape, { ...limb, line: 7.5 });
  if (back) {
    const strip = (from: number, to: number) =>
      line(
        ...Array.from({ length: 9 }, (_, i) => along(path, from + ((to - from) * i) / 8)).map(({ x, y }): Pt => [
          x + width * 0.2,
          y,
        ]),
      );
    for (const [from, to] of [
      [0.1, 0.42],
      [0.58, 0.9],
    ])
      page.ink(strip(from, to), width * 0.4, { hex: back, head: 0.5, tail: 0.5 });
  }
  for (const [i, hex] of bindings.entries())
    for (const side of [-1, 1]) {
      const t = 0.5 + side * (0.15 + i * 0.085);
      const [a, b] = [along(path, t), along(path, t + 0.022)];
      page.form(band(line([a.x, a.y], [b.x, b.y]), width * 1.3), cloth(hex, { line: 5 }));
    }
  const hold = band(line([-2, -half * 0.17], [5, 0], [-2, half * 0.17]), width * 1.35);
  page.form(hold, leather(grip, { line: 7 }));
  for (let y = -half * 0.14; y < half * 0.15; y += 13)
    page.ink(line([-width * 0.6, y], [width * 0.7, y + 5]), 4, { alpha: 0.7, head: 0.8, tail: 0.8 });
  if (tips)
    for (const up of [1, -1] as const)
      page.form(oval(-depth + recurve, -up * half * 1.05, width * 0.36, width * 0.44), { ...tips, line: 6 });
}

interface Crossbow {
  /** Half the span of its bow, and how far the arms bend back. */
  span: number;
  bend: number;
  arms: Mat;
  thick?: number;
  stock: Mat;
  /** From its butt to its head, the hand at 0. */
  from?: number;
  to?: number;
  metal: Metal;
  bolt?: Metal;
  string?: string;
  bindings?: string;
}

/** A crossbow that points to the right, drawn and loaded. */
export function crossbow(page: Painting, look: Crossbow): void {
  const {
    span,
    bend,
    arms,
    thick = 22,
    stock,
    from = -204,
    to = 132,
    metal,
    bolt,
    string = C.bone,
    bindings = C.cinnabar,
  } = look;
  const front = to - 22;
  const tip = (up: 1 | -1): Pt => [front - bend, -up * span];
  const nut: Pt = [-104, -20];
  const cord = (up: 1 | -1) => {
    page
      .ink(line(tip(up), nut), 7, { head: 1, tail: 1, rough: 0 })
      .ink(line(tip(up), nut), 3.4, { hex: string, head: 1, tail: 1, rough: 0 });
  };
  const arm = (up: 1 | -1) => {
    const path = line([front, 0], [front + 2, -up * span * 0.36], [front - bend * 0.42, -up * span * 0.76], tip(up));
    page.form(band(path, [thick * 1.2, thick * 1.1, thick * 0.8, thick * 0.5]), { ...arms, line: 7 });
    const { x, y } = along(path, 0.42);
    page.form(band(line([x, y - 7], [x, y + 7]), thick * 1.36), cloth(bindings, { line: 5 }));
  };
  arm(-1);
  cord(-1);
  const body = curve([
    [from, -22, 1],
    [from * 0.4, -24],
    [to - 12, -18, 1],
    [to, -4],
    [to - 10, 15, 1],
    [from * 0.2, 20],
    [from * 0.62, 22],
    [from * 0.9, 40],
    [from - 4, 34, 1],
  ]);
  page.form(body, { ...stock, line: 8 });
  // the trigger and its box
  page.form(curve('-122,14! -104,16! -98,52 -112,62! -116,44'), metal.body({ line: 6 }));
  page.form(rect(-138, -27, 56, 36), metal.body({ line: 6.5 }));
  rivet(page, -124, -8, 5, metal);
  rivet(page, -96, -8, 5, metal);
  if (bolt) {
    page.form(band(line([-92, -27], [to + 12, -23]), 10), { ...arms, line: 4.5 });
    page.form(
      curve([
        [to + 6, -36, 1],
        [to + 44, -22, 1],
        [to + 6, -11, 1],
        [to + 14, -23],
      ]),
      bolt.body({ line: 5 }),
    );
    page.form(curve('-88,-28! -74,-42 -48,-40! -52,-28!'), cloth(bindings, { line: 4.5 }));
  }
  arm(1);
  cord(1);
  for (const x of [to - 40, to - 6]) page.form(band(line([x, -23], [x + 2, 18]), 12), leather(C.leather, { line: 5 }));
}
