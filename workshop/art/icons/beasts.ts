import { C, mix, oval } from '../kit';
import { tigerHead, wolf } from '../pawns/beasts';
import type { Part } from './stage';

/** A detail of a larger painting: its point (x, y) comes to the middle, and nothing shows beyond `r`. */
const detail =
  (x: number, y: number, scale: number, paint: Part, r = 205): Part =>
  (page) =>
    page.inside(oval(0, 0, r), () => page.within([x, y], [0, 0], scale, () => paint(page)));

const coat = { hex: '#c27a34', belly: C.bone, stripe: C.ink };
export const tigerFace = detail(420, 186, 1.9, (page) => tigerHead(page, coat));
export const wolfFace = detail(412, 180, 1.9, (page) => wolf(page, { hex: mix(C.ash, C.azurite, 0.16) }));
