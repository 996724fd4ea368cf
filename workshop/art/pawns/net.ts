import { C, band, cloth, curve, line, lerp, mix, oval, path2d, type Painting, type Pt } from '../kit';

const [COLUMNS, ROWS] = [6, 7];
const hemp = mix(C.hemp, C.silk, 0.35);

/** Draped over a standing man: narrow at the brow, wide at the ring. */
function drape(u: number, v: number): Pt {
  const side = u * 2 - 1;
  const half = 34 + 130 * Math.sin(Math.min(1, v * 1.25 + 0.04) * 1.5);
  return [256 + side * half, 8 + v * 350 + (1 - v) * 34 * side * side + Math.cos(side * 1.5) * 26 * v];
}
/** Every second row of knots stands between those of the row above. */
const knot = (row: number, i: number): Pt => drape((i + (row % 2) / 2) / COLUMNS, row / ROWS);
const knotsIn = (row: number) => COLUMNS + 1 - (row % 2);

function cord(page: Painting, ...points: Pt[]): void {
  page.ink(line(...points), 13, { head: 1, tail: 0.9, rough: 0.1 });
  page.ink(line(...points), 7.5, { hex: hemp, head: 1, tail: 0.9, rough: 0.3 });
}

/** A hemp net of diamonds with stones in its hem; a torn one has a hole with hanging ends. */
export function net(page: Painting, torn: boolean): void {
  const isGone = ([x, y]: Pt) => torn && Math.hypot((x - 268) / 86, (y - 200) / 122) < 1;
  if (!torn) {
    page.g.fillStyle = '#2a1d1638';
    const edge = Array.from({ length: 9 }, (_, i) => i / 8);
    page.g.fill(path2d(curve([...edge.map((v) => drape(1, v)), ...edge.toReversed().map((v) => drape(0, v))])));
  }
  for (let row = 0; row < ROWS; row++)
    for (let i = 0; i < knotsIn(row); i++) {
      const from = knot(row, i);
      for (const below of row % 2 ? [i, i + 1] : [i - 1, i]) {
        if (below < 0 || below >= knotsIn(row + 1)) continue;
        const to = knot(row + 1, below);
        if (isGone(from) && isGone(to)) continue;
        const end: Pt = isGone(to) ? [lerp(from[0], to[0], 0.5), lerp(from[1], to[1], 0.5) + 16] : to;
        if (isGone(from)) cord(page, to, [lerp(to[0], from[0], 0.4), to[1] + 18]);
        else cord(page, from, end);
      }
      if (!isGone(from)) page.form(oval(from[0], from[1], 9, 8), cloth(hemp, { line: 4 }));
    }
  const hem = Array.from({ length: 17 }, (_, i) => drape(i / 16, 1));
  page.form(band(line(...hem), 13), cloth(hemp, { line: 6 }));
  for (const [x, y] of hem.filter((_, i) => i % 2 === 0)) page.form(oval(x, y + 10, 10, 12), cloth(C.ash, { line: 6 }));
}
