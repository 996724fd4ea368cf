/*
 * Paints a row of pointed stakes and a broken earth wall on a page 512 units wide, laying shapes
 * down from back to front so that a later form hides what it overlaps. Points that several shapes
 * need are worked out once and reused: the stakes' positions also place their lashings, and one
 * crest bounds both the top and the face of the wall. Courses and footing stones are painted with
 * the face as a clip, so they may overshoot its ragged edge. The course painter is exported, takes
 * its own bounds and leaves clipping to its caller.
 */
import {
  C,
  along,
  band,
  cloth,
  curve,
  line,
  mix,
  poly,
  ridge,
  stone,
  wood,
  type Mat,
  type Painting,
  type Pt,
  type Shape,
} from '../kit';
import { cloud, grassFoot, moss } from './growth';

/* What men left on open ground. The ground line is at three quarters of the page. */

const earthen = (hex: string, o: Partial<Mat> = {}): Mat => stone(hex, { streak: 0.2, dir: 0.02, speck: 0.26, ...o });

/** A chest-high palisade over the whole width, so that neighbours join. */
export function palisade(page: Painting): void {
  page.shadow(256, 398, 246, 20, 0.4);
  for (const [from, to] of [
    [96, 150],
    [420, 366],
  ])
    page.form(band(line([from, 424], [to, 300]), 20), wood('#75563a', { line: 6, tone: -0.15 }));
  // Kept as a list because the lashings need the same x values again. Centres lie about 64 apart
  // and a stake is 60 to 70 wide, which closes the row. The sixth stake (i = 5) stands 40 lower
  // than its neighbours, as y grows downwards.
  const stakes = Array.from({ length: 8 }, (_, i) => ({
    x: 32 + i * 64 + (page.rnd() - 0.5) * 10,
    top: 190 + (page.rnd() - 0.5) * 50 + (i === 5 ? 40 : 0),
    half: 30 + page.rnd() * 5,
    lean: (page.rnd() - 0.5) * 14,
    foot: 392 + Math.sin(i * 2.4) * 5,
  }));
  for (const { x, top, half, lean, foot } of stakes) {
    const tip = x + lean;
    const shaft = curve([
      [tip, top, 1],
      [tip + half * 0.7, top + 32],
      [x + half, top + 54, 1],
      [x + half, foot, 1],
      [x, foot + 7],
      [x - half, foot, 1],
      [x - half + lean, top + 54, 1],
      [tip - half * 0.6, top + 32],
    ]);
    page.form(shaft, wood('#86623f', { line: 8, dir: 1.52, tone: (page.rnd() - 0.5) * 0.14, speck: 0.16 }));
    const cut = curve([
      [tip, top + 3, 1],
      [tip + half * 0.66, top + 32],
      [x + half - 3, top + 53, 1],
      [x + 4, top + 62],
      [x - half + lean + 3, top + 53, 1],
      [tip - half * 0.56, top + 32],
    ]);
    page.form(cut, wood('#bd9664', { line: 4, dir: 1.52, bulge: 0.6 }));
  }
  // The rails run from -16 to 528, past both page edges, so no cut end shows where neighbours
  // meet. Lashings alternate: the rail at 268 is tied to the odd stakes, the one at 346 to the
  // even ones.
  for (const y of [268, 346]) {
    page.form(band(line([-16, y + 4], [256, y - 4], [528, y + 2]), 20), wood('#6f5036', { line: 6, dir: 0.02 }));
    for (const { x } of stakes.filter((_, i) => i % 2 === (y > 300 ? 0 : 1)))
      for (const d of [-8, 0, 8]) page.form(band(line([x + d - 6, y - 16], [x + d + 6, y + 17]), 8), cloth(C.hemp, { line: 3 }));
  }
  grassFoot(page, '0,398 256,404 512,398', 12, 26);
}

/** What is left of a wall of rammed earth on a footing of stones. */
export function ruinedWall(page: Painting): void {
  const hex = '#97805c';
  page.shadow(256, 410, 236, 30, 0.42);
  const crest: Pt[] = [
    [40, 250, 1],
    [58, 150],
    [92, 112, 1],
    [140, 122],
    [172, 84, 1],
    [232, 96],
    [258, 142, 1],
    [286, 150],
    [306, 214, 1],
    [352, 222],
    [376, 262, 1],
    [430, 268],
    [470, 318, 1],
  ];
  // the top, seen from above, is the same crest a little further back
  const top = curve([...crest.map(([x, y, corner]) => [x + 14, y - 30, corner]), [486, 400, 1], [40, 400, 1]]);
  page.form(top, earthen(mix(hex, C.bone, 0.24), { line: 8, bulge: 0.3 }));
  // The crest is closed along the foot from right to left. Painted after the top, the face covers
  // its lower part and leaves a strip of it in view.
  const face = curve([...crest, [476, 402, 1], [256, 414], [34, 400, 1]]);
  page.form(face, earthen(hex, { line: 0, tone: -0.06, bulge: 0.35, round: 40 }));
  page.inside(face, () => layers(page, 130, 400, 26));
  for (const x of [104, 206, 330]) page.form(cloud(`socket ${x}`, x, 292, 9, 8, 5), { ...earthen('#3a2a22'), line: 3 });
  page.ink(line([250, 142], [236, 200], [256, 250], [238, 318]), 6, { tail: 0.05 });
  page.ink(line([256, 250], [290, 280], [296, 330]), 4.5, { tail: 0.05 });
  page.ink(line([70, 176], [86, 220], [74, 260]), 4.5, { tail: 0.05 });
  page.contour(face, 8);
  footing(page, face);
  page.form(band(line([300, 330], [372, 372], [452, 424]), [22, 20, 18]), wood('#64482f', { line: 6 }));
  for (const [x, y, r] of [
    [424, 392, 24],
    [470, 412, 18],
    [388, 420, 17],
    [60, 418, 20],
    [96, 428, 13],
  ])
    page.form(cloud(`rubble ${x}`, x, y, r * 1.2, r, 4, 0.12), earthen(mix(hex, C.ash, 0.3), { line: 5 }));
  moss(page, top, 196, 82, 50, 16);
  grassFoot(page, '24,420 256,432 492,424', 9, 30);
}

/** The courses in which earth was rammed: no two quite alike, the joints washed out in places. */
export function layers(page: Painting, top: number, bottom: number, step: number, left = 0, right = 512): void {
  // A course may reach past `bottom`: 130 to 400 by 26 gives 11 courses, the last from 390 to 416.
  // `step` has to be above zero, or the loop would not end.
  for (let y = top; y < bottom; y += step) {
    // Called afresh for each point, so a line wanders by up to 3.5 either way.
    const wave = () => y + (page.rnd() - 0.5) * 7;
    const middle = (left + right) / 2;
    const hex = page.rnd() < 0.5 ? '#fff0cc' : '#2a1a2c';
    page.glaze(line([left, wave() + step / 2], [middle, wave() + step / 2], [right, wave() + step / 2]), step, hex, 0.13, 3);
    for (let x = left + page.rnd() * 40; x < right; x += 60 + page.rnd() * 80) {
      const length = 40 + page.rnd() * 90;
      page.ink(line([x, wave()], [x + length / 2, wave()], [x + length, wave()]), 5, { hex: '#4d3a28', alpha: 0.62, head: 0.1 });
    }
  }
}

function footing(page: Painting, face: Shape): void {
  page.inside(face, () => {
    for (let i = 0; i < 12; i++) {
      // Stones follow about 38 apart (460 / 12) and are 40 wide, so they nearly close the row. The
      // clip trims what passes the wall's end.
      const { x } = along(line([30, 0], [490, 0]), (i + 0.3 * page.rnd()) / 12);
      const lump = poly([x, 362 + page.rnd() * 8], [x + 34, 360 + page.rnd() * 8], [x + 38, 400], [x + 18, 408], [x - 2, 398]);
      page.form(
        lump,
        stone('#7d766e', { line: 4, tone: (page.rnd() - 0.5) * 0.14, relief: [ridge(3, 5, [x + 4, 370], [x + 30, 370])] }),
      );
    }
  });
}
