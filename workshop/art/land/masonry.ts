import {
  C,
  along,
  band,
  clamp,
  curve,
  lerp,
  line,
  mix,
  poly,
  stone,
  wood,
  type Mat,
  type Painting,
  type Pt,
  type Shape,
} from '../kit';

/**
 * Things with walls, seen from high above and in front. A block has a plan on the ground: `u` runs along its face from the far left to
 * the near corner, `v` from there into the depth, and heights go straight up the page.
 */
export interface Plan {
  origin: Pt;
  u: Pt;
  v: Pt;
}

/** The point of the page that shows a place: shares of `u` and `v`, and a height. */
export const place =
  ({ origin, u, v }: Plan) =>
  (a: number, b: number, height = 0, corner = 1): Pt => [
    origin[0] + a * u[0] + b * v[0],
    origin[1] + a * u[1] + b * v[1] - height,
    corner,
  ];
export type Place = ReturnType<typeof place>;

/** Rammed earth and old brick, as the board paints the sides of a wall walk. */
export const WALL = '#94805e';
const JOINT = '#463625';

export const masonry = (hex: string, o: Partial<Mat> = {}): Mat =>
  stone(hex, { bulge: 0.16, round: 14, streak: 0.14, speck: 0.2, rim: 0.1, line: 0, ...o });

interface Facing {
  /** Its four corners: lower left, lower right, upper right, upper left. */
  corners: readonly [Pt, Pt, Pt, Pt];
  hex?: string;
  tone?: number;
  /** Height of a course, and of stones along it. */
  course?: number;
  brick?: number;
  width?: number;
}

/** A face of stones in courses that follow it, whatever way it runs. */
export function facing(page: Painting, { corners, hex = WALL, tone = 0, course = 14, brick = 26, width = 2.4 }: Facing): Shape {
  const [a, b, c, d] = corners;
  const shape = poly([a, b, c, d]);
  const at = (t: number, up: number): Pt => [
    lerp(lerp(a[0], b[0], t), lerp(d[0], c[0], t), up),
    lerp(lerp(a[1], b[1], t), lerp(d[1], c[1], t), up),
  ];
  page.form(shape, masonry(hex, { tone }));
  const length = Math.hypot(b[0] - a[0], b[1] - a[1]);
  const height = Math.hypot(d[0] - a[0], d[1] - a[1]);
  const rows = Math.max(1, Math.round(height / course));
  const columns = Math.max(1, Math.round(length / brick));
  page.inside(shape, () => {
    for (let row = 0; row < rows; row++) {
      const [low, top] = [row / rows, (row + 1) / rows];
      for (let i = 0; i <= columns; i++) {
        const from = (i - (row % 2) / 2 + (page.rnd() - 0.5) * 0.2) / columns;
        const to = from + 1 / columns;
        if (page.rnd() < 0.5) {
          const block = poly([at(from, low), at(to, low), at(to, top), at(from, top)]);
          const isLight = page.rnd() < 0.5;
          page.glaze(block, 0, isLight ? '#f4dfb4' : '#2a1c22', isLight ? 0.12 : 0.16, 0.6);
        }
        page.ink(line(at(to, low), at(to, top)), width * 0.8, { hex: JOINT, alpha: 0.62, head: 0.7, tail: 0.5 });
      }
      page.ink(line(at(-0.02, low), at(0.3, low), at(0.7, low), at(1.02, low)), width, {
        hex: JOINT,
        alpha: 0.7,
        head: 0.8,
        tail: 0.8,
      });
    }
  });
  return shape;
}

/** A row of merlons along an edge, on a low parapet. `deep` is the way to the back of the wall's top. */
export function merlons(
  page: Painting,
  from: Pt,
  to: Pt,
  count: number,
  height: number,
  deep: Pt,
  hex = WALL,
  width = 2.6,
): void {
  const at = (t: number, up: number, back = 0): Pt => [
    lerp(from[0], to[0], t) + deep[0] * back,
    lerp(from[1], to[1], t) + deep[1] * back - up,
  ];
  const block = (start: number, end: number, up: number): void => {
    const top = poly([at(start, up), at(end, up), at(end, up, 1), at(start, up, 1)]);
    const side = deep[0] > 0 ? end : start;
    page.form(poly([at(side, 0), at(side, up), at(side, up, 1), at(side, 0, 1)]), masonry(hex, { tone: -0.16, line: width }));
    page.form(top, masonry(mix(hex, C.bone, 0.25), { tone: 0.06, line: width }));
    const face = poly([at(start, -1), at(end, -1), at(end, up), at(start, up)]);
    page.form(face, masonry(hex, { tone: -0.03, line: width }));
    page.ink(line(at(start, up * 0.5), at(end, up * 0.5)), width * 0.7, { hex: JOINT, alpha: 0.6 });
  };
  block(0, 1, height * 0.42);
  // the far ones first
  const order = Array.from({ length: count }, (_, i) => (from[1] < to[1] ? i : count - 1 - i));
  for (const i of order) block((i + 0.16) / count, (i + 0.84) / count, height);
}

/** A straight timber with its end grain. */
export function beam(page: Painting, from: Pt, to: Pt, thick: number, hex = '#6d4c32', width = 3): void {
  page.form(band(line(from, to), thick), wood(hex, { line: width, dir: Math.atan2(to[1] - from[1], to[0] - from[0]) }));
}

/** Tiles down a slope between an edge above and one below: rounded rows, each ending in a disc. */
export function tiles(
  page: Painting,
  ridge: readonly [Pt, Pt],
  eaves: readonly [Pt, Pt],
  rows: number,
  hex: string,
  tone = 0,
  width = 2.6,
): void {
  const slope = poly([ridge[0], ridge[1], eaves[1], eaves[0]]);
  page.form(slope, masonry(hex, { tone: tone - 0.05, bulge: 0.3, round: 20, line: width }));
  const row = (t: number): Shape => {
    const top = [lerp(ridge[0][0], ridge[1][0], t), lerp(ridge[0][1], ridge[1][1], t)];
    const low = [lerp(eaves[0][0], eaves[1][0], t), lerp(eaves[0][1], eaves[1][1], t)];
    // roofs hang a little between ridge and eaves
    return line(top, [lerp(top[0], low[0], 0.5), lerp(top[1], low[1], 0.5) + 3], low);
  };
  page.inside(slope, () => {
    for (let i = 0; i <= rows; i++) {
      const way = row(clamp((i + 0.5) / rows));
      page.ink({ ...way, p: way.p.map(([x, y]) => [x + width * 0.9, y]) }, width * 1.5, {
        hex: '#1c1a20',
        alpha: 0.62,
        head: 0.8,
        tail: 0.9,
      });
      page.ink(way, width * 0.9, { hex: mix(hex, C.bone, 0.34), alpha: 0.5, head: 0.7, tail: 0.8 });
    }
  });
  for (let i = 0; i < rows; i++) {
    const { x, y } = along(row((i + 0.5) / rows), 1);
    page.form(
      curve([
        [x - width * 1.3, y],
        [x, y - width * 1.3],
        [x + width * 1.3, y],
        [x, y + width * 1.4],
      ]),
      masonry(mix(hex, C.bone, 0.2), { line: width * 0.6 }),
    );
  }
}
