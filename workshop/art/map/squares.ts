/*
 * Builds a table of painters, one for each kind of land square; nothing is painted until a painter
 * is called with a page. A painter first covers the page with the wash of its ground and then runs
 * its things in the order given, so later arguments lie over earlier ones. The things come from
 * neighbouring modules, some directly and some wrapped here so that they fit the same one-argument
 * form.
 */
import { Painting, line, type Pt, type Shape } from '../kit';
import { silkWash, washes } from '../land/silk';
import type { Paint } from '../pictures';
import { walledCity } from './cities';
import { stain, stand } from './ground';
import { blueGreen, greyRock, range, type Peak, type Pigments } from './heights';
import { ruins } from './outworks';
import { rocks } from './relics';
import { bend, eastWest, northSouth, trodden } from './roads';
import { broadleaves, duneWaves, flowers, pines, reeds, shrubs, snowPines, thorns } from './woods';

/* Land in squares, for maps that don't paint their ground in one. */

/** A square of land with things on it. All squares of one ground have the same wash, so that any two of them join. */
const square =
  (ground: keyof typeof washes, ...things: Paint[]): Paint =>
  (page) => {
    // The sheet is named after the ground and not after the page, so squares of one ground and
    // size hand silkWash the same name, size and colours. The joins rest on that.
    const wash = new Painting(`square of ${ground}`, page.w, page.h);
    const [[one], [other]] = washes[ground];
    silkWash(wash, one, other);
    page.g.drawImage(wash.c, 0, 0, page.w, page.h);
    for (const thing of things) thing(page);
  };

/** The same picture in several places, back to front; its foot is at y 460 of its own page. */
const many =
  (paint: Paint, scale: number, ...feet: Pt[]): Paint =>
  (page) => {
    // The order of the feet is the painting order, so far places come first. The last argument
    // alternates from foot to foot: three feet get false, true, false.
    for (const [i, foot] of feet.entries()) stand(page, paint, [256, 460], foot, scale, i % 2 > 0);
  };

/** Peaks on a sheet of their own: their fading feet must not take the ground away. */
const mountains =
  (pigments: Pigments): Paint =>
  (page) => {
    const sheet = new Painting(page.name, page.w, page.h);
    // The three crags have their feet at y 356 to 384; the two low peaks stand nearer the lower
    // edge, at 424 and 426.
    const peaks: readonly Peak[] = [
      { x: 150, foot: 360, wide: 180, high: 220, crag: true },
      { x: 360, foot: 356, wide: 180, high: 250, crag: true },
      { x: 250, foot: 384, wide: 230, high: 330, crag: true },
      { x: 130, foot: 424, wide: 160, high: 130 },
      { x: 376, foot: 426, wide: 180, high: 150 },
    ];
    range(sheet, peaks, pigments, 480, 8);
    page.g.drawImage(sheet.c, 0, 0, page.w, page.h);
  };

/**
 * All shapes go into one call of trodden, so a crossing hands over both its roads together instead
 * of as two things laid one over the other.
 */
const roadOf =
  (...shapes: Shape[]): Paint =>
  (page) =>
    trodden(page, ...shapes);

const pool = (page: Painting): void => {
  stain(page, [256, 270], 230, 150, '#4c7a84', 0.75);
  // A ripple starts at x 120 to 330 and is 70 long, so it ends at 400 at the latest, well inside
  // the page.
  for (let i = 0; i < 9; i++) {
    const [x, y] = [120 + page.rnd() * 210, 190 + page.rnd() * 150];
    page.ink(line([x, y], [x + 34, y - 5], [x + 70, y]), 6, { hex: '#d5e0cc', alpha: 0.6, head: 0.1 });
  }
};

const stones = (page: Painting): void =>
  rocks(
    page,
    [
      [176, 220, 110],
      [336, 250, 150],
      [210, 350, 120],
      [366, 380, 90],
    ],
    '#a58a68',
  );

/**
 * forest_sparse picks from this list by index and snow_pines takes it whole, so a change of order
 * swaps pines and broadleaves in one and the painting order in the other.
 */
const fourTrees: Pt[] = [
  [136, 210],
  [350, 190],
  [220, 330],
  [390, 370],
];

/**
 * In swamp_reeds the pool comes before the reeds, so that the blades stand over the water.
 */
export const squares = {
  plains_grass_a: square('plains', many(flowers, 0.7, [200, 330])),
  plains_grass_b: square('plains', many(shrubs, 0.4, [330, 230], [170, 380])),
  forest_dense: square(
    'forest',
    many(broadleaves, 0.46, [130, 190], [370, 200]),
    many(pines, 0.5, [250, 270], [130, 360], [384, 366]),
    many(broadleaves, 0.5, [256, 460]),
  ),
  forest_sparse: square(
    'forest',
    many(pines, 0.42, fourTrees[0], fourTrees[3]),
    many(broadleaves, 0.44, fourTrees[1], fourTrees[2]),
  ),
  mountain_gray: square('mountain', mountains(greyRock)),
  mountain_green: square('mountain', mountains(blueGreen), many(pines, 0.26, [110, 470], [400, 476])),
  swamp_reeds: square('wetland', pool, many(reeds, 0.56, [160, 260], [356, 300], [230, 430])),
  swamp_water: square('wetland', pool),
  snow_pines: square('snow', many(snowPines, 0.46, ...fourTrees)),
  snow_plain: square('snow'),
  desert_plain_a: square('desert', duneWaves),
  desert_plain_b: square('desert'),
  desert_rocks: square('desert', stones),
  desert_scrub: square('desert', many(thorns, 0.5, [170, 220], [350, 300], [200, 430])),
  city_walled: square('plains', walledCity),
  ruins_stone: square('plains', many(ruins, 0.9, [256, 440])),
  road_straight_ns: square('plains', roadOf(northSouth)),
  road_straight_ew: square('plains', roadOf(eastWest)),
  road_cross: square('plains', roadOf(northSouth, eastWest)),
  road_corner_ne: square('plains', roadOf(bend(0, 512))),
};
