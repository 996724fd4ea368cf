/*
 * Paints faces of beasts as icons. The tiger and the wolf are cut out of the larger paintings of
 * the pawns by `detail`, which shifts, enlarges and clips them; the bull is drawn here from
 * mirrored halves and a head laid over them.
 */
import { C, curve, mix, oval, type Pt } from '../kit';
import { tigerHead, wolf } from '../pawns/beasts';
import { fill, flat, type Part } from './stage';

/** A detail of a larger painting: its point (x, y) comes to the middle, and nothing shows beyond `r`. */
const detail =
  (x: number, y: number, scale: number, paint: Part, r = 205): Part =>
  (page) =>
    page.inside(oval(0, 0, r), () => page.within([x, y], [0, 0], scale, () => paint(page)));

const coat = { hex: '#c27a34', belly: C.bone, stripe: C.ink };
/**
 * The whole head is painted, and the circle cuts it down. At a scale of 1.9 a radius of 205 shows
 * about 108 units of the painting around (420, 186), so a change of the tiger's proportions means
 * choosing this point anew.
 */
export const tigerFace = detail(420, 186, 1.9, (page) => tigerHead(page, coat));
export const wolfFace = detail(412, 180, 1.9, (page) => wolf(page, { hex: mix(C.ash, C.azurite, 0.16) }));

/** A bull that looks at you with its horns down. */
export const bullHead: Part = (page) => {
  // Ears and head share this material, so that they read as one hide.
  const hide = flat(mix(C.leather, C.soot, 0.45), { line: 16, streak: 0.3 });
  for (const side of [-1, 1]) {
    // Mirrors a point: `at(60, -96)` is (-60, -96) on the left side. Without a third number the
    // point is no corner.
    const at = (x: number, y: number, corner = 0): Pt => [side * x, y, corner];
    page.form(
      curve([
        at(60, -96, 1),
        at(130, -96),
        at(160, -150),
        at(150, -206, 1),
        at(204, -140),
        at(196, -60),
        at(130, -24),
        at(70, -40, 1),
      ]),
      flat(C.bone, { line: 15, streak: 0.2 }),
    );
    page.form(curve([at(90, -30, 1), at(150, -16), at(186, 26, 1), at(130, 40), at(92, 20, 1)]), hide);
  }
  // Painted after horns and ears, because their inner ends lie inside this outline and must be
  // hidden.
  page.form(curve('-96,-110 0,-134 96,-110 116,-20 84,80 70,170 0,200 -70,170 -84,80 -116,-20'), hide);
  page.form(curve('-74,96 0,76 74,96 82,150 40,198 -40,198 -82,150'), flat(mix(C.skin, C.plum, 0.4), { line: 13 }));
  // Nostril, eye, then pupil, which must follow the eye to be seen. The pupil sits 4 units further
  // in and 4 lower than the eye's middle, which turns the look down and inwards.
  for (const side of [-1, 1]) {
    fill(page, oval(side * 34, 142, 15, 20, side * 0.4), C.ink);
    fill(page, oval(side * 66, -14, 22, 18, side * 0.5), '#f0a83a');
    fill(page, oval(side * 62, -10, 9), C.ink);
  }
};
