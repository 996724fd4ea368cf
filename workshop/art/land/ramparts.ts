import { C, band, curve, leather, lerp, line, mix, oval, poly, wood, type Painting, type Pt } from '../kit';
import { metals } from '../arms/metals';
import { beastMask } from '../arms/ornaments';
import { grassFoot, cloud } from './growth';
import { WALL, beam, facing, masonry, merlons, place, tiles } from './masonry';

interface Rampart {
  /** The foot of the wall's near face, from left to right. */
  way: Pt[];
  height: number;
  /** From the near edge of its top to the far one. */
  deep: Pt;
  crown: number;
  /** Stones: how high and how long. */
  course: number;
  width: number;
}

/** A wall that follows its foot from point to point, merlons on both edges of its top. */
export function rampart(page: Painting, { way, height, deep, crown, course, width }: Rampart): void {
  const raised = ([x, y]: Pt, back = 0): Pt => [x + deep[0] * back, y + deep[1] * back - height, 1];
  const parts = way.slice(1).map((to, i) => [way[i], to] as const);
  for (const [from, to] of parts)
    for (const t of [0.1, 0.3, 0.5, 0.7, 0.9]) {
      const reach = Math.abs(to[0] - from[0]) * 0.14;
      page.shadow(lerp(from[0], to[0], t), lerp(from[1], to[1], t), reach, height * 0.1, 0.2);
    }
  const count = ([a, b]: readonly [Pt, Pt]): number =>
    Math.max(2, Math.round(Math.hypot(b[0] - a[0], b[1] - a[1]) / (crown * 1.7)));
  const inwards = deep.map((step) => step * 0.22);
  for (const part of parts)
    merlons(
      page,
      raised(part[0], 1),
      raised(part[1], 1),
      count(part),
      crown,
      inwards.map((step) => -step),
      WALL,
      width,
    );
  for (const [from, to] of parts)
    page.form(poly([raised(from), raised(to), raised(to, 1), raised(from, 1)]), masonry('#a58f69', { line: width }));
  // faces that turn away from the light above are darker where they look to the side
  for (const [from, to] of parts) {
    const tone = to[1] < from[1] ? -0.12 : 0;
    facing(page, { corners: [from, to, raised(to), raised(from)], tone, course, brick: course * 2, width: width * 0.8 });
  }
  page.contour(poly([...way, ...way.map((point) => raised(point)).reverse()]), width * 1.5);
  for (const part of parts) merlons(page, raised(part[0]), raised(part[1]), count(part), crown, inwards, WALL, width);
}

const outerWall = { height: 128, deep: [14, -44], crown: 34, course: 20, width: 3.6 };

/** Pieces of a city's outer wall on a page of 512. */
export const wallPiece =
  (...way: Pt[]) =>
  (page: Painting): void =>
    rampart(page, { ...outerWall, way });
export const crownPiece =
  (from: Pt, to: Pt) =>
  (page: Painting): void =>
    merlons(page, from, to, 5, 60, [10, -26], WALL, 5);
export function footing(page: Painting): void {
  for (let i = 0; i < 60; i++) {
    const [x, y] = [80 + page.rnd() * 352, 250 + page.rnd() * 120];
    page.form(cloud(`footing ${i}`, x, y, 26, 19, 4, 0.12), masonry(mix('#7d766c', WALL, page.rnd()), { line: 4, bulge: 0.7 }));
  }
}
/** The long walls behind the garrison: half as many units to the page, so everything is smaller. */
export const longWall =
  (...way: Pt[]) =>
  (page: Painting): void =>
    rampart(page, { way, height: 62, deep: [4, -15], crown: 15, course: 9, width: 1.8 });

/** A row of merlons that closes the edge of a wall walk, its foot at the page's lower edge. */
export function battlement(page: Painting): void {
  const { w, h } = page;
  merlons(page, [6, h - 8], [w - 20, h - 8], 3, h * 0.62, [14, -30], WALL, 9);
}

/** A piece of city wall, seen from the field. */
export function cityWall(page: Painting): void {
  rampart(page, {
    way: [
      [10, 420],
      [502, 420],
    ],
    height: 210,
    deep: [0, -74],
    crown: 56,
    course: 32,
    width: 6,
  });
  grassFoot(page, '10,424 256,430 502,424', 8, 26);
}

/** Steps that climb along the wall at their left, away from the viewer: 90 by 150 units of the board. */
export function wallStairs(page: Painting): void {
  const { w } = page;
  const unit = w / 90;
  const [front, back, top] = [142 * unit, 48 * unit, 48 * unit];
  const steps = 8;
  page.shadow(w / 2, front, w * 0.46, 14, 0.36);
  /** How far up the page a place on the flight lies, from 0 at its foot to 1 at its head. */
  const floor = (t: number): number => lerp(front, back, t);
  const wide = (t: number): [number, number] => [lerp(2, 12, t), w - lerp(2, 12, t)];
  for (let i = steps - 1; i >= 0; i--) {
    const [low, high] = [i / steps, (i + 1) / steps];
    const [left, right] = wide(low);
    const [farLeft, farRight] = wide(high);
    const rise = top * high;
    const riser = poly(
      [left, floor(low) - top * low],
      [right, floor(low) - top * low],
      [right, floor(low) - rise],
      [left, floor(low) - rise],
    );
    const tread = poly(
      [left, floor(low) - rise],
      [right, floor(low) - rise],
      [farRight, floor(high) - rise],
      [farLeft, floor(high) - rise],
    );
    page.form(tread, masonry('#b19a74', { line: 4, bulge: 0.1 }));
    page.glaze(
      line([w * 0.3, floor(low) - rise - 12], [w / 2, floor(low) - rise - 10], [w * 0.7, floor(low) - rise - 12]),
      16,
      '#5d4c3a',
      0.24,
      12,
    );
    page.form(riser, masonry(WALL, { line: 4, tone: -0.12 }));
    for (const t of [0.2, 0.46, 0.74]) {
      const x = lerp(left, right, t + (i % 2) * 0.1);
      page.ink(line([x, floor(low) - top * low - 2], [x, floor(low) - rise + 2]), 3, { hex: '#463625', alpha: 0.7 });
    }
  }
  // a low cheek keeps people from falling into the yard
  const outer = poly([w - 24, front + 2], [w - 2, front + 2], [w - 12, back - top - 14], [w - 32, back - top - 14]);
  page.form(outer, masonry('#a58f69', { line: 5, bulge: 0.3 }));
  page.form(
    poly([w - 24, front - 12], [w - 2, front - 12], [w - 2, front + 8], [w - 24, front + 8]),
    masonry(WALL, { line: 5, tone: -0.1 }),
  );
}

/** A storehouse of the garrison: plastered walls under one long roof. */
export function storehouse(page: Painting): void {
  const { w, h } = page;
  const at = place({ origin: [w * 0.06, h * 0.62], u: [w * 0.66, h * 0.26], v: [w * 0.22, -h * 0.12] });
  const [wall, ridge] = [h * 0.26, h * 0.42];
  page.shadow(w * 0.5, h * 0.78, w * 0.44, h * 0.08, 0.4);
  facing(page, { corners: [at(1, 0), at(1, 1), at(1, 1, wall), at(1, 0, wall)], hex: '#a5906c', tone: -0.14, width: 2.4 });
  facing(page, { corners: [at(0, 0), at(1, 0), at(1, 0, wall), at(0, 0, wall)], hex: '#a5906c', width: 2.4 });
  for (let i = 0; i <= 6; i++) beam(page, at(i / 6, 0), at(i / 6, 0, wall), 9, '#5a3b28', 3);
  const [left, right] = [at(0.1, 0.5, ridge), at(0.9, 0.5, ridge)];
  const eave = (a: number, b: number): Pt => at(a, b, wall * 0.94);
  tiles(page, [right, right], [eave(1.04, -0.16), eave(1.04, 1.16)], 9, '#6c6e6c', -0.13, 3);
  tiles(page, [left, right], [eave(-0.04, -0.16), eave(1.04, -0.16)], 22, '#6c6e6c', 0.03, 3);
  page.form(band(line(left, right), 13), masonry('#55565a', { bulge: 1, line: 4 }));
}

/** A battering ram under a roof of wet hides, its head to the right. */
export function coveredRam(page: Painting): void {
  page.shadow(244, 366, 222, 34, 0.42);
  const oak = '#7a5637';
  const wheel = (x: number, y: number, r: number, hex: string): void => {
    page.form(oval(x, y, r, r), wood(hex, { line: 8 }));
    for (const turn of [0.35, 1.4, 2.45]) {
      const [dx, dy] = [Math.cos(turn) * r * 0.86, Math.sin(turn) * r * 0.86];
      page.ink(line([x - dx, y - dy], [x + dx, y + dy]), 4.5, { alpha: 0.6 });
    }
    page.ink(oval(x, y, r * 0.72), 4, { alpha: 0.7 });
    page.form(oval(x, y, r * 0.28), metals.iron.body({ line: 6 }));
  };
  for (const x of [120, 320]) wheel(x, 318, 38, '#5b402b');
  const belly = poly([50, 214], [402, 214], [402, 304], [50, 304]);
  page.form(belly, masonry('#2a1d19', { line: 6, bulge: 0 }));
  // the ram hangs on ropes in the dark of the shed
  for (const x of [120, 226, 336]) page.form(band(line([x, 200], [x + 4, 262]), 9), leather(C.hemp, { line: 4 }));
  page.form(band(line([22, 268], [240, 262], [420, 264]), [44, 46, 48]), wood('#8a6038', { line: 8, dir: 0 }));
  for (const x of [150, 280, 380]) page.form(band(line([x, 238], [x + 3, 290]), 13), metals.iron.body({ line: 5 }));
  const head = curve('404,236! 440,228 470,240! 494,256 498,268 490,284! 466,298 438,302 404,292!');
  page.form(head, metals.darkBronze.body({ line: 9 }));
  beastMask(page, 448, 266, 0.44, metals.bronze);
  for (const x of [62, 228, 392]) beam(page, [x, 316], [x, 190], 20, oak, 7);
  beam(page, [40, 308], [412, 308], 22, oak, 7);
  const hides: [number, number, string][] = [
    [0, 0.27, '#8b5b38'],
    [0.22, 0.53, '#6e4a33'],
    [0.48, 0.78, '#94683f'],
    [0.73, 1, '#7a4f34'],
  ];
  const slope = (t: number, down: number): Pt => [lerp(lerp(64, 392, t), lerp(22, 430, t), down), lerp(92, 216, down), 0];
  for (const [from, to, hex] of hides) {
    const hem = [1, 0.75, 0.5, 0.25, 0].map((t, i) => {
      const [x, y] = slope(lerp(from, to, t), 1);
      return [x, y + (i % 2 ? 14 : 0) + page.rnd() * 8, i === 0 || i === 4 ? 1 : 0];
    });
    page.form(
      curve([[...slope(from, 0).slice(0, 2), 1], [...slope(to, 0).slice(0, 2), 1], ...hem]),
      leather(hex, { line: 8, round: 40, wear: 0.5 }),
    );
    for (let i = 0; i < 9; i++) {
      const [x, y] = slope(lerp(from + 0.02, to - 0.02, page.rnd()), 0.1 + page.rnd() * 0.8);
      page.ink(line([x, y], [x - 3, y + 9], [x - 2, y + 18]), 4, { alpha: 0.34, tail: 0.05 });
    }
  }
  page.form(band(line([54, 92], [228, 86], [402, 92]), [20, 22, 20]), wood(oak, { line: 7, dir: 0 }));
  for (const x of [80, 160, 244, 326, 382]) page.form(band(line([x - 4, 78], [x + 4, 106]), 11), leather(C.hemp, { line: 4 }));
  for (const x of [112, 336]) wheel(x, 338, 46, oak);
}
