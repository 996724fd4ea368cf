/*
 * Draws the objects that mark a fighter's past, each as a part around (0, 0). What is painted
 * later covers what came before, and the drawings build their depth on that: things behind first,
 * then the body, then marks and small pieces. Other parts are fitted in with `put`, which returns
 * a part that still has to be called with the page.
 */
import { C, band, cloth, curve, line, mix, oval, poly, ridge, stone, wood } from '../kit';
import { metals } from '../arms/metals';
import { sack } from './food';
import { fill, flat, put, type Part } from './stage';

// Things that stand for a fighter's background.

const { bronze, gold } = metals;

export const campfire: Part = (page) => {
  page.form(
    curve('-6,110 -110,90 -130,0 -80,-80! -60,-40 -50,-110 10,-200! 20,-110 60,-80 70,-120! 130,-20 120,80'),
    flat('#dd5a2b', { line: 14, bulge: 0.5 }),
  );
  // The inner flame has no outline, so it glows inside the outer one without a hard edge.
  page.form(curve('0,100 -60,80 -64,20 -20,-50! 0,0 30,-40! 70,20 56,84'), flat('#f6c04e', { line: 0 }));
  // Two crossing logs, each the other's mirror image, laid over the foot of the flames.
  for (const points of ['-180,180 150,90', '180,180 -150,90']) page.form(band(line(points), 52), wood(C.wood, { line: 14 }));
};

/** A seedling that broke through the rock. */
export const sprout: Part = (page) => {
  // The stem is one path inked twice: the stroke of 22 on top of the stroke of 46 leaves about 12
  // on each side as an outline. Both paths must stay the same.
  page
    .ink(line('0,110 -10,0 10,-90'), 46, { head: 1, tail: 0.7 })
    .ink(line('0,110 -10,0 10,-90'), 22, { hex: '#7fae5e', alpha: 1, head: 1, tail: 0.7 });
  page.form(curve('0,-50! 40,-150 190,-176! 170,-70 80,-20'), flat('#93c06a', { line: 15, streak: 0.3 }));
  page.form(curve('-6,0! -60,-90 -190,-90! -150,10 -70,40'), flat('#74a856', { line: 15, streak: 0.3 }));
  // The rock comes last. Its notch, deepest at (-14, 120), closes around the stem's root at (0,
  // 110), so the seedling seems to come out of the crack.
  page.form(curve('-190,190! -160,110 -50,84 -14,120! 20,84 130,96 190,190!'), stone(C.earth, { line: 16 }));
};

/** All that someone could carry, on a stick. */
export const bundle: Part = (page) => {
  // The stick goes first, so the bundle hides the part of it that runs behind.
  page.form(band(line('-190,190 130,-190'), 34), wood(C.wood, { line: 13 }));
  page.form(
    curve('40,-100! 120,-90 190,0 180,110 90,170 -30,140 -60,40 -20,-60'),
    cloth(C.azurite, { line: 16, relief: [ridge(14, 18, '50,-80 90,20 70,120')] }),
  );
  page.form(poly('20,20 90,10 96,80 30,90'), cloth(C.ochre, { line: 10, bulge: 0.2 }));
  // The knot is painted over the bundle's top edge and has the same cloth colour, which ties the
  // two together.
  page.form(curve('30,-90! -30,-150 -50,-90 20,-66! 90,-40 130,-110 60,-104'), cloth(C.azurite, { line: 13 }));
};

export const brokenBowl: Part = (page) => {
  // The dark inside of the bowl. The wall, painted next, covers its front half and leaves the back
  // to show above the broken rim.
  page.form(oval(0, -40, 172, 56), flat(C.soot, { line: 14, bulge: -0.5 }));
  page.form(
    curve('-176,-40! -90,4! -60,-40! -10,20! 40,-10! 80,26! 176,-40! 160,70 90,150! 80,180! -80,180! -90,150! -160,70'),
    stone(mix(C.hemp, C.ash, 0.3), { line: 16 }),
  );
  // Starts at (-10, 20), one of the low points of the broken rim, so the crack runs on from the
  // break.
  page.ink(line('-10,20 10,70 -14,130'), 13, { head: 1, tail: 0.1 });
  page.form(oval(-50, -50, 40, 20), bronze.body({ line: 11 }));
};

export const purse: Part = (page) => {
  // The grain sack in other colours, made smaller and moved up and to the left to free the lower
  // right for the coins.
  put(sack('#7a3f5a', C.gold), { x: -10, y: -20, scale: 0.88 })(page);
  for (const [x, y] of [
    [110, 120],
    [64, 160],
    [150, 168],
  ]) {
    page.form(oval(x, y, 44, 40), gold.body({ line: 13 }));
    // The square hole, 24 wide, is painted within the loop right after its coin, so a later coin
    // can still cover it.
    page.form(poly([x - 12, y - 12], [x + 12, y - 12], [x + 12, y + 12], [x - 12, y + 12]), flat(C.ink, { line: 0, bulge: 0 }));
  }
};

/** An axe left in the block. */
export const choppingBlock =
  (axe: Part): Part =>
  (page) => {
    page.form(curve('-130,30! 130,30! 150,190! 0,206 -150,190!'), wood(C.wood, { line: 16 }));
    // The top face covers the upper edge of the block's side, so it has to follow it.
    page.form(oval(0, 30, 132, 46), wood('#d6a468', { line: 14 }));
    // `closed` comes after the spread, or the oval's own value would win. An open path lets the
    // stroke begin and end like a pen line.
    page.ink({ ...oval(0, 30, 78, 26), closed: false }, 9, { alpha: 0.6 });
    // The axe is any part that the caller chooses; it comes last, to stand in front of the block.
    put(axe, { x: 40, y: -66, turn: -0.7, scale: 0.8 })(page);
  };

/** A tortoise's shell, read by the cracks that fire drew. */
export const tortoise: Part = (page) => {
  // Kept in a constant because it is used twice, as the painted shell and as the edge that clips
  // its pattern.
  const shell = curve('0,-190 90,-170 150,-80 156,30 110,140 0,190 -110,140 -156,30 -150,-80 -90,-170');
  page.form(shell, flat('#c9a56c', { line: 16, bulge: 0.8 }));
  page.inside(shell, () => {
    // Some of these lines run out to 160, past the shell's widest point at 156. The clip trims
    // them exactly at the edge.
    for (const points of [
      '-160,-70 0,-50 160,-70',
      '-160,50 0,66 160,50',
      '0,-190 0,190',
      '-100,-150 0,-50 100,-150',
      '-100,150 0,66 100,150',
    ])
      page.ink(line(points), 11, { alpha: 0.6 });
  });
  // The cracks stay well inside the shell and need no clip. They are thicker and opaque, to stand
  // out from the faint pattern.
  for (const points of ['-70,-20 -40,20 -64,60', '-44,14 10,6 26,-30', '60,-110 44,-76 70,-40', '60,90 90,110 84,136'])
    page.ink(line(points), 20, { hex: C.cinnabar, alpha: 1, head: 0.8, tail: 0.1 });
};

/** Bone dice. */
export const dice: Part = (page) => {
  // Draws a die about its own (0, 0), so the pips turn with it. `ruby` is the colour of the pips:
  // ink for the five, cinnabar for the two.
  const die = (x: number, y: number, turn: number, pips: [number, number][], ruby: string) =>
    put(
      (p) => {
        p.form(curve('-80,-80 0,-88 80,-80 88,0 80,80 0,88 -80,80 -88,0'), flat(C.bone, { line: 15 }));
        for (const [px, py] of pips) fill(p, oval(px, py, 19), ruby);
      },
      { x, y, turn },
    )(page);
  die(
    -84,
    64,
    -0.24,
    [
      [-36, -36],
      [36, 36],
      [0, 0],
      [36, -36],
      [-36, 36],
    ],
    C.ink,
  );
  die(
    84,
    -70,
    0.34,
    [
      [-34, 0],
      [34, 0],
    ],
    C.cinnabar,
  );
};

/** Balls in the air. */
export const juggling: Part = (page) => {
  // The path of the throw goes under the balls. Its highest point, (0, -130), is also the middle
  // of the gold ball.
  page.ink(line('-150,120 -120,-60 0,-130 120,-60 150,120'), 16, { hex: C.bone, alpha: 0.8, head: 0.1, tail: 0.1 });
  // `as const` keeps each row a triple, so x and y stay numbers and the colour a string. The
  // fourth ball, at (0, 120), lies below the arc.
  for (const [x, y, hex] of [
    [-140, 70, C.cinnabar],
    [0, -130, C.gold],
    [140, 70, C.azurite],
    [0, 120, C.malachite],
  ] as const)
    page.form(oval(x, y, 60, 58), flat(hex, { line: 15, gloss: 0.5 }));
};
