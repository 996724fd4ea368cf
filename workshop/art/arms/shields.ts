import { C, along, band, curve, line, mix, oval, placed, wood, type Mat, type Painting, type Pt, type Shape } from '../kit';
import { fits, held } from '../pawn';
import { metals, type Metal } from './metals';
import { UNIT, rivet } from './parts';

/** Paint from here on what the shield hand holds; (0, 0) is its middle and one unit a third of a unit of the pawn's canvas. */
export const onArm = (page: Painting): Painting => held(page, fits.shield, 'shieldHand', [0, 0], UNIT);

export const shapes = {
  round: (r: number): Shape => oval(0, 0, r, r * 1.03),
  /** Upright, with cut shoulders. */
  square: curve('-148,-150! -112,-176! 112,-176! 148,-150! 154,0 146,168! 0,180 -146,168! -154,0'),
  /** Two arches above and a drawn-in waist, as the foot soldiers of Chu carry it. */
  tower: curve(
    '0,-222! 46,-190 108,-204 148,-190! 156,-120 138,-66 146,20 152,120 142,206! 0,224 -142,206! -152,120 -146,20 -138,-66 -156,-120 -148,-190! -108,-204 -46,-190',
  ),
  /** Broad above and pointed below. */
  kite: curve(
    '0,-200 66,-194 122,-166 146,-108 140,-20 108,84 56,164 0,208! -56,164 -108,84 -140,-20 -146,-108 -122,-166 -66,-194',
  ),
  /** Four lobes, small enough for a horseman. */
  lobed: curve(
    '0,-150 60,-140 92,-100! 134,-66 142,0 134,66 92,104! 58,142 0,152 -58,142 -92,104! -134,66 -142,0 -134,-66 -92,-100! -60,-140',
  ),
} as const;

const closedLine = (shape: Shape): Shape => ({ p: [...shape.p, ...shape.p.slice(0, 2)], closed: false });

/** A rim of metal or hide along the edge, with rivets if wanted. */
export function rim(page: Painting, shape: Shape, width: number, m: Mat, rivets = 0, metal: Metal = metals.bronze): void {
  const inner = placed(shape, 0, 0, 1 - width / 300, 0, 0, 0);
  const middle = placed(shape, 0, 0, 1 - width / 600, 0, 0, 0);
  page.form(band(closedLine(middle), width, false), { ...m, line: 0 });
  page.contour(shape, 9).contour(inner, 6.5);
  for (let i = 0; i < rivets; i++) {
    const { x, y } = along(closedLine(middle), (i + 0.5) / rivets);
    rivet(page, x, y, width * 0.26, metal);
  }
}

/** The face of a shield: its form, what is painted on it, and one light over both. */
export function face(page: Painting, shape: Shape, m: Mat, paint?: () => void, dome = 0.7): void {
  page.form(shape, { ...m, line: 9 });
  if (paint) page.inside(shape, paint);
  page.mould(shape, dome, { round: 90, bulge: 0.9 }).contour(shape, 9);
}

export const boss = (page: Painting, r: number, metal: Metal, y = 0): void => {
  page.form(oval(0, y, r, r * 1.02), metal.body({ line: 9 }));
  page.form(oval(0, y - r * 0.06, r * 0.56, r * 0.56), metal.body({ line: 6.5, tone: 0.05 }));
};

/** Boards side by side. */
export function boards(page: Painting, from: number, to: number, count: number, height: number, hex: string): void {
  const width = (to - from) / count;
  for (let i = 0; i < count; i++) {
    const x = from + i * width;
    const tone = ((i * 7) % 5) * 0.025 - 0.05;
    page.form(
      curve([
        [x, -height, 1],
        [x + width, -height, 1],
        [x + width, height, 1],
        [x, height, 1],
      ]),
      wood(hex, { line: 6.5, dir: 1.56, tone, bulge: 0.5, round: 14 }),
    );
  }
}

/** Rattan: rings from the middle outwards, bound by short strokes. */
export function wicker(page: Painting, r: number, rings: number, hex: string): void {
  for (let k = rings; k >= 1; k--) {
    const radius = (r * k) / rings;
    page.form(oval(0, 0, radius, radius * 1.03), {
      ...wood(mix(hex, C.earth, k % 2 ? 0.1 : 0.32)),
      line: 6,
      bulge: 1,
      round: (r / rings) * 0.6,
    });
    const count = Math.round(radius / 5.4);
    for (let i = 0; i < count; i++) {
      const a = (i / count) * Math.PI * 2 + (k % 2) * 0.1;
      const at = (share: number, ahead: number): Pt => [
        Math.cos(a + ahead) * radius * share,
        Math.sin(a + ahead) * radius * share * 1.03,
      ];
      page.ink(line(at(0.99, 0), at(1 - 0.82 / k, 5 / radius)), 4.2, {
        hex: mix(C.earth, C.ink, 0.4),
        alpha: 0.8,
        head: 0.8,
        tail: 0.8,
      });
    }
  }
}

/** A strap of hide or metal across the face, with a rivet at each end. */
export function brace(page: Painting, from: Pt, to: Pt, width: number, m: Mat, metal: Metal = metals.iron): void {
  page.form(band(line(from, to), width), m);
  for (const t of [0.08, 0.92]) {
    const { x, y } = along(line(from, to), t);
    rivet(page, x, y, width * 0.24, metal);
  }
}

/** An irregular sheet of scrap, nailed on. */
export function scrap(page: Painting, points: Pt[], m: Mat): void {
  page.form(curve(points.map(([x, y]) => [x, y, 1])), { ...m, line: 7.5 });
  const middle = points.reduce(([sx, sy], [x, y]) => [sx + x / points.length, sy + y / points.length], [0, 0]);
  for (const [x, y] of points) rivet(page, x + (middle[0] - x) * 0.2, y + (middle[1] - y) * 0.2, 6, metals.iron);
}
