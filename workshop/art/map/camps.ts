/*
 * Composes whole camps for the world map out of ready painters for tents, rocks, relics and icons.
 * Each camp lays its ground first and then works roughly from the rear to the front, since
 * whatever is painted later covers what is there. Coordinates are fixed numbers arranged around x
 * = 256, so moving one thing may mean moving its neighbours or its place in the order.
 */
import { C, band, cloth, curve, line, mix, oval, poly, stone, type Painting } from '../kit';
import { eye, skull } from '../icons/flesh';
import { talisman } from '../icons/keepsakes';
import { put } from '../icons/stage';
import { ding } from '../icons/war';
import { metals } from '../arms/metals';
import { fire, flag, smoke, stakes, tent, yurt } from './buildings';
import { clearing, stain } from './ground';
import { greyRock, outcrop } from './heights';
import { bones, cave, deadTree, horse, mound, rocks, stele } from './relics';

/** Ordinary camps. The nearest foot stands at FRONT; the table `world_camp_art` tells where on the map that comes to. */
export const FRONT = 456;

/**
 * The stain goes first and reaches farther than the clearing, so a dark rim is left around the
 * trodden earth.
 */
const ground = (page: Painting, hex = '#a88a5e'): void => {
  stain(page, [256, 380], 240, 92);
  clearing(page, [256, 372], 220, 86, hex);
};

const HIDE = '#8f6a44';

export function banditCamp(page: Painting): void {
  ground(page);
  // The rear arc of the palisade, painted before the tents that stand in front of it. It is taller
  // than the front arcs, 74 against 62.
  stakes(page, line([52, 372], [84, 306], [170, 268], [256, 258], [342, 268], [428, 306], [460, 372]), 74, 19);
  tent(page, 176, 356, 150, HIDE);
  tent(page, 350, 350, 140, mix(HIDE, C.cinnabar, 0.24));
  flag(page, 258, 300, 190, C.soot, 96);
  fire(page, 262, 410, 30);
  // The front arcs come last, over the camp. The space between x 170 and 344 stays open as the way
  // in.
  stakes(page, line([46, 386], [86, 426], [170, 452]), 62, 19);
  stakes(page, line([344, 452], [428, 426], [466, 386]), 62, 19);
}

export function nomadCamp(page: Painting): void {
  ground(page, '#a99a62');
  yurt(page, 160, 316, 150, '#cdbd98', C.cinnabar);
  yurt(page, 366, 322, 158, '#d9ccb0', C.azurite);
  // a standard of horse tails
  page.ink(line([262, 330], [262, 96]), 9, { head: 1, tail: 1 });
  page.lock([line([262, 118], [226, 140], [220, 196]), line([262, 118], [298, 140], [304, 196])], 16, 11, C.soot, { edge: 4 });
  page.form(oval(262, 104, 13), cloth(C.gold, { line: 5 }));
  // Nearest, so painted after the standard: it is about 115 high and its crown lies near y 301,
  // which hides the foot of the pole at 330.
  yurt(page, 262, 416, 186, '#e0d5bc', C.azurite);
  horse(page, 92, 440, 118, '#8a5a38');
  horse(page, 428, 444, 112, '#b49a74', true);
}

export function beastLair(page: Painting): void {
  stain(page, [256, 400], 220, 74);
  // Must come before anything at the front: its fade wipes the page itself, from y 390 down to
  // nothing at 450, including the stain already there.
  outcrop(
    page,
    [
      { x: 150, foot: 400, wide: 220, high: 196 },
      { x: 362, foot: 396, wide: 220, high: 226, crag: true },
      { x: 254, foot: 420, wide: 320, high: 250 },
    ],
    greyRock,
  );
  cave(page, 256, 430, 164, 146);
  // After the cave, whose dark would otherwise cover the eyes. `put` returns a painter, which is
  // then called with the page.
  for (const x of [226, 284]) put(eye('#e8b23c'), { x, y: 366, scale: 0.13 })(page);
  bones(page, [
    [148, 436, 1.2],
    [356, 440, 0.4],
    [392, 420, 2],
  ]);
  put(skull, { x: 196, y: 436, scale: 0.13 })(page);
  rocks(page, [
    [66, 436, 54],
    [440, 440, 60],
    [316, 452, 34],
  ]);
}

export function graveCamp(page: Painting): void {
  stain(page, [256, 392], 232, 86, '#3c3a40', 0.6);
  deadTree(page, 380, 330, 250, -0.06);
  mound(page, 150, 336, 190, 100, '#7c7a5c');
  mound(page, 332, 360, 220, 112, '#6f7158');
  stele(page, 148, 354, 74);
  mound(page, 206, 430, 260, 132, '#7f7c5e');
  stele(page, 336, 386, 84, '#7c7a78');
  stele(page, 206, 446, 104);
  for (const [x, y, size] of [
    [84, 404, 24],
    [398, 428, 30],
    [290, 310, 20],
  ])
    ghostFire(page, x, y, size);
  put(skull, { x: 430, y: 438, scale: 0.13 })(page);
  bones(page, [[112, 444, 1.4]]);
}

/** The cold light over graves. */
export function ghostFire(page: Painting, x: number, y: number, size: number, hex = '#7fc4b4'): void {
  const { g } = page;
  const glow = g.createRadialGradient(x, y - size, 0, x, y - size, size * 2.4);
  // Two digits of alpha are appended, so `hex` has to be in the form #rrggbb; a colour name or the
  // short form would make `addColorStop` throw.
  glow.addColorStop(0, `${hex}b0`);
  glow.addColorStop(1, `${hex}00`);
  g.fillStyle = glow;
  g.fillRect(x - size * 2.5, y - size * 3.5, size * 5, size * 5);
  // Grows from the point (x, y), so the pale inner flame stays rooted in the outer one. At size 24
  // the tips are about 46 and 26 high.
  const flame = (k: number, colour: string, width: number) =>
    page.form(
      curve([
        [x + size * 0.2 * k, y - size * 1.9 * k, 1],
        [x + size * 0.5 * k, y - size * 0.6 * k],
        [x, y],
        [x - size * 0.5 * k, y - size * 0.6 * k],
      ]),
      cloth(colour, { line: width, bulge: 0.3 }),
    );
  flame(1, hex, 3.4);
  flame(0.56, '#e2f2e6', 0);
}

/** A stepped altar between banners of yellow paper. */
export function cultCamp(page: Painting): void {
  ground(page, '#8d7a5c');
  for (const [x, high] of [
    [92, 226],
    [420, 226],
    [164, 268],
    [348, 268],
  ]) {
    // Poles farther from the middle stand a little higher on the page, as if farther back: the
    // foot is at 379.6 for x 92 and at 386.8 for x 164.
    page.ink(line([x, 396 - Math.abs(x - 256) * 0.1], [x, 396 - high]), 9, { head: 1, tail: 1 });
    const strip = curve([
      [x - 24, 404 - high, 1],
      [x + 24, 404 - high, 1],
      [x + 20, 470 - high],
      [x + 26, 528 - high, 1],
      [x, 516 - high],
      [x - 26, 528 - high, 1],
      [x - 20, 470 - high],
    ]);
    page.form(strip, cloth('#d2a545', { line: 5 }));
    for (const down of [24, 52, 80])
      page.ink(line([x - 11, 404 - high + down], [x + 3, 396 - high + down], [x + 11, 408 - high + down]), 6, {
        hex: C.cinnabar,
        alpha: 1,
      });
  }
  // Lowest and widest step first. Each one above reaches 8 over the top of the step below: the
  // second ends at 394, the first begins at 386.
  for (const [half, y, high] of [
    [150, 392, 42],
    [112, 354, 40],
    [76, 318, 38],
  ])
    page.form(
      poly([256 - half, y - 6], [256 + half, y - 6], [256 + half + 12, y + high], [256 - half - 12, y + high]),
      stone('#8b7b74', { line: 5.5, speck: 0.2, bulge: 0.3 }),
    );
  // Runs down over all three steps and widens from 44 to 70 towards the viewer, so it has to
  // follow them.
  page.form(band(line([256, 316], [256, 432]), [44, 70]), cloth(C.cinnabar, { line: 4.5, bulge: 0.2 }));
  put(ding(metals.bronze), { x: 256, y: 262, scale: 0.34 })(page);
  smoke(page, 256, 196, 150, '#5d4a66');
  for (const x of [120, 392]) put(talisman, { x, y: 420, scale: 0.17, turn: x > 256 ? 0.2 : -0.2 })(page);
}
