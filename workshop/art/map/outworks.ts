/*
 * Paints the places around a city, and the camp and fort of the band, each as a separate function
 * working on the page it receives. The three working yards start from one shared ground painter,
 * while the ruins, the camp and the fort lay their own. After that the order runs from far to
 * near, so fences, gates and loose things overlap what stands behind them. Nothing is kept between
 * calls.
 */
import { C, curve, line, mix, poly, stone, wood, type Painting } from '../kit';
import { put } from '../icons/stage';
import { anvil } from '../icons/tools';
import { drum, target } from '../icons/war';
import { ruinedWall } from '../land/fieldWorks';
import { weaponRack } from '../land/garrison';
import { grassFoot } from '../land/growth';
import { masonry } from '../land/masonry';
import { LOAM, fire, flag, hall, smoke, stakes, tent } from './buildings';
import { clearing, stain, stand } from './ground';
import { cave, horse, rocks, timber } from './relics';

/* What stands outside the walls of a city: one clear thing in a yard. */

const ground = (page: Painting, hex = '#b3976a'): void => {
  // The clearing is smaller than the stain and its centre lies 10 higher, so a dark rim about 16
  // deep remains in front and almost none behind.
  stain(page, [256, 376], 240, 92);
  clearing(page, [256, 366], 228, 86, hex);
};

/** A kiln beside an open shed. */
export function smithy(page: Painting): void {
  ground(page, '#a1875f');
  const kiln = curve('286,396! 300,250 330,130! 384,130! 414,250 430,396!');
  // Smoke goes first here, so the kiln's rim at y 130 covers the place where it begins.
  smoke(page, 358, 132, 120);
  page.form(kiln, stone('#a06f4c', { line: 8, speck: 0.24, streak: 0.2, dir: 0.04, bulge: 0.9 }));
  page.inside(kiln, () => {
    for (let y = 160; y < 390; y += 30) page.ink(line([280, y], [358, y + 8], [440, y]), 4, { alpha: 0.35, head: 1, tail: 1 });
  });
  cave(page, 358, 396, 74, 78, '#f0903a');
  // The shed is 262 wide around x 176 and so reaches x 307, past the kiln's left side. Painted
  // after the kiln, it stands in front of it.
  hall(page, 176, 388, 262, { high: 96, rise: 78, width: 8 });
  put(anvil(), { x: 258, y: 424, scale: 0.3 })(page);
  rocks(page, [
    [440, 424, 42],
    [404, 434, 36],
  ]);
}

/** Horses in a pen before their long shed. */
export function stable(page: Painting): void {
  ground(page, '#b09a60');
  hall(page, 256, 312, 400, { thatched: true, high: 84, rise: 96, width: 8, upper: true });
  horse(page, 166, 404, 190, '#87552f');
  horse(page, 348, 410, 186, '#c2a884', true);
  page.fur(curve('404,420! 416,352 452,334 484,360 494,420! 448,432'), stone('#c9a550', { line: 0 }), () => 1.5, {
    n: 160,
    len: 24,
    width: 6,
  });
  // Rails and posts follow the horses, which puts the animals inside the pen. The posts come last
  // and cross over the rails.
  for (const y of [416, 440]) timber(page, [36, y - 4], [476, y], 12);
  for (const x of [50, 152, 256, 360, 462]) timber(page, [x, 456], [x, 396], 15);
}

/** A drill ground: targets, arms and a drum. */
export function drillGround(page: Painting): void {
  ground(page, '#c0a678');
  hall(page, 256, 272, 210, { roof: C.malachite, wall: C.cinnabar, high: 46, rise: 60, width: 7 });
  stand(page, weaponRack, [256, 440], [388, 348], 0.42);
  for (const x of [90, 176]) {
    // The legs meet at y 268 behind the target, which is painted next and hides the upper part of
    // them.
    for (const side of [-1, 1]) timber(page, [x, 268], [x + side * 34, 380], 11);
    put(target, { x, y: 322, scale: 0.21 })(page);
  }
  put(drum, { x: 274, y: 350, scale: 0.28 })(page);
  for (const x of [48, 416]) flag(page, x, 420, 210, x < 256 ? C.azurite : C.cinnabar, 84);
  stakes(page, line([42, 412], [130, 440], [206, 446]), 40, 18);
  stakes(page, line([306, 446], [382, 440], [470, 412]), 40, 18);
}

/** A gate that leads nowhere, and three columns of a hall. */
export function ruins(page: Painting): void {
  stain(page, [256, 386], 230, 76, '#4a4236', 0.55);
  stand(page, ruinedWall, [256, 404], [206, 370], 0.74);
  // Listed from far to near, with feet at y 358, 384 and 412, so that a nearer column covers a
  // farther one. Tone rises in the same order.
  for (const [x, y, high, tone] of [
    [356, 358, 220, -0.06],
    [446, 384, 150, -0.02],
    [398, 412, 250, 0.03],
  ]) {
    // The four upper points lie at uneven heights, from 16 above the nominal top to 6 below it,
    // which gives the broken end. The foot bulges down by 7, and the base painted next hides it.
    const column = curve([
      [x - 24, y, 1],
      [x - 20, y - high, 1],
      [x - 4, y - high - 16],
      [x + 8, y - high + 6],
      [x + 20, y - high - 4, 1],
      [x + 24, y, 1],
      [x, y + 7],
    ]);
    page.form(column, masonry('#a39b8a', { line: 8, tone }));
    page.form(
      poly([x - 34, y + 14], [x - 28, y - 10], [x + 28, y - 10], [x + 34, y + 14]),
      masonry('#8f887a', { line: 7, tone }),
    );
  }
  page.form(poly([196, 414], [206, 388], [330, 402], [324, 430]), masonry('#a39b8a', { line: 7 }));
  grassFoot(page, '60,410 240,436 460,424', 9, 40);
}

/** The band at rest. */
export function bandCamp(page: Painting): void {
  stain(page, [256, 380], 240, 96);
  clearing(page, [256, 366], 218, 84, '#b3976a');
  // The flag comes before the tents so that they can stand in front of its pole.
  flag(page, 256, 300, 230, C.azurite, 120);
  tent(page, 156, 342, 200, mix(C.hemp, C.bone, 0.4));
  tent(page, 364, 336, 190, mix(C.azurite, C.silk, 0.3));
  fire(page, 262, 404, 44);
  for (const [from, to] of [
    [158, 204],
    [326, 372],
  ])
    page.form(poly([from, 428], [from + 6, 404], [to - 4, 404], [to, 428]), wood(C.wood, { line: 6, dir: 0 }));
}

/** The band's own fort. */
export function fort(page: Painting): void {
  stain(page, [256, 396], 240, 84);
  // The keep's foot at y 250 falls behind the battlements, which are painted later and rise to y
  // 240.
  hall(page, 256, 250, 210, { roof: C.malachite, wall: C.cinnabar, high: 46, rise: 66, width: 8, upper: true });
  const wall = poly([66, 262], [446, 262], [462, 424], [50, 424]);
  page.form(wall, stone(LOAM, { line: 9, speck: 0.16, streak: 0.16, dir: 0.03, bulge: 0.3 }));
  page.inside(wall, () => {
    for (let y = 296; y < 420; y += 32) page.ink(line([40, y], [472, y]), 4, { hex: '#5b4029', alpha: 0.4, head: 1, tail: 1 });
  });
  // Eight battlements, 26 wide with gaps of 20, from x 92 to x 414. They reach 8 below the wall's
  // upper edge, so no seam shows. The towers painted next cover the first and the last one.
  for (let x = 92; x < 440; x += 46)
    page.form(poly([x - 13, 240], [x + 13, 240], [x + 13, 270], [x - 13, 270]), stone(LOAM, { line: 6, tone: 0.08 }));
  for (const x of [74, 438]) {
    page.form(
      poly([x - 42, 196], [x + 42, 196], [x + 50, 436], [x - 50, 436]),
      stone(LOAM, { line: 9, speck: 0.16, bulge: 0.6 }),
    );
    hall(page, x, 200, 122, { roof: C.malachite, wall: C.cinnabar, high: 32, rise: 50, width: 7.5, upper: true });
  }
  // No light is passed, so the gateway stays dark.
  cave(page, 256, 426, 96, 112);
  flag(page, 256, 148, 130, C.azurite, 100);
}
