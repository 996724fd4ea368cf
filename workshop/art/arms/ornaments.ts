/*
 * Draws small ornaments straight onto the page it is given. The beast mask is laid out in its own
 * units and moved into place by the page, while the hook and the whirl work out page positions
 * themselves through a local `at`.
 */
import { C, curve, line, oval, ramp, rampHex, readPoints, type Painting, type Pt } from '../kit';
import { polished, type Metal } from './metals';

/** The staring mask of old bronzes, about 120 units wide round (0, 0): horns, eyes, snout and fangs, and no lower jaw. */
export function beastMask(page: Painting, x: number, y: number, scale: number, metal: Metal, eyes: string = C.ink): void {
  // Taken from the metal's own ramp, so that horns and jaw lines suit whichever metal is passed.
  const hex = rampHex(metal.body().ramp, 0.62);
  // A `side` of -1 flips x only: 8,-30 becomes -8,-30. Corner marks in the string would be lost
  // here.
  const sides = (points: string, side: number) => line(readPoints(points).map(([px, py]) => [px * side, py]));
  page.within([0, 0], [x, y], scale, () => {
    for (const side of [-1, 1]) {
      page.inlay(sides('8,-30 28,-48 52,-44 62,-24 48,-14 42,-26', side), 15, hex, { head: 0.6, tail: 0.5 });
      page.inlay(sides('6,18 22,26 44,24 60,8 52,-2', side), 14, hex, { head: 0.7, tail: 0.4 });
      page.form(
        curve([
          [side * 16, 28, 1],
          [side * 22, 52, 1],
          [side * 30, 28, 1],
        ]),
        polished(C.bone, { line: 5 }),
      );
      page.form(oval(side * 27, -6, 15, 12), metal.body({ line: 7, tone: 0.12, patina: 0 }));
      page.form(oval(side * 27, -5, 7), { ramp: ramp(eyes), bulge: 0.6, line: 3 });
    }
    // Painted after both halves, so the snout covers the inner ends of the jaw lines at x 6 and
    // -6.
    page.form(curve('-7,-50! 0,-58 7,-50! 8,-8 16,14 0,26 -16,14 -8,-8'), metal.body({ line: 7, patina: 0 }));
  });
}

/** A hooked cloud, drawn from its tail to its eye; `turn` 1 or -1 tells which way it curls. */
export function cloudHook(page: Painting, x: number, y: number, size: number, hex: string, turn: 1 | -1 = 1, width = 10): void {
  // `turn` mirrors x alone; at size 60 the tail starts 30 left of the centre, or 30 right for -1.
  // The line width does not grow with `size`.
  const at = (dx: number, dy: number): Pt => [x + dx * size * turn, y + dy * size];
  page.inlay(
    line(at(-0.5, 0.5), at(-0.42, -0.1), at(0, -0.5), at(0.46, -0.24), at(0.4, 0.2), at(0.08, 0.22), at(0.04, -0.06)),
    width,
    hex,
  );
}

/** Four hooks whirling round a point, as on lacquered boxes. */
export function whirl(
  page: Painting,
  x: number,
  y: number,
  from: number,
  to: number,
  count: number,
  hex: string,
  width = 14,
  squash = 1,
): void {
  for (let i = 0; i < count; i++) {
    const turn = (i / count) * Math.PI * 2;
    const at = (share: number, ahead: number): Pt => {
      // A share of 0 lies on radius `from` and 1 on `to`; `squash` then flattens the circle in y
      // only.
      const r = from + (to - from) * share;
      return [x + Math.cos(turn + ahead) * r, y + Math.sin(turn + ahead) * r * squash];
    };
    // Keeps hooks apart for whatever count: with 4, spread is about 1.97, so a hook reaches 0.62 *
    // 1.97 = 1.22 radians ahead, short of the next one at 1.57.
    const spread = 6.3 / count / 0.8;
    page.inlay(
      line(
        at(0, 0),
        at(0.5, 0.1 * spread),
        at(1, 0.36 * spread),
        at(0.9, 0.62 * spread),
        at(0.62, 0.56 * spread),
        at(0.68, 0.4 * spread),
      ),
      width,
      hex,
    );
  }
}
