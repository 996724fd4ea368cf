/*
 * Paints icons of food and drink, from grain and fish to vessels of wine. They are Parts, or
 * functions that return one for given colours, and grainSack is put together from two others with
 * put. Painting runs from back to front, so contents and legs come first and the vessel then hides
 * their ends. Materials come from the kit and from the shared metals and lacquer, and nothing is
 * kept between two paintings except the outline of the sack.
 */
import { C, band, cloth, curve, line, mix, oval, poly, ridge, stone, wood } from '../kit';
import { lacquered, metals } from '../arms/metals';
import { cloudHook } from '../arms/ornaments';
import { fill, flat, put, type Part } from './stage';

// What is eaten and drunk.

const { bronze, gold } = metals;

/** An ear of millet, heavy with grain. */
export const ear =
  (hex: string = '#e0b34e'): Part =>
  (page) => {
    page.inlay(line('-110,204 -70,60 10,-60 90,-130'), 26, mix(hex, C.moss, 0.5));
    // The sign of turn chooses the side a leaf grows to and its size the length: -1 takes the tip
    // from x -84 to -204, 0.9 takes it from -60 to 48.
    for (const [x, y, turn] of [
      [-84, 120, -1],
      [-60, 70, 0.9],
    ])
      page.form(
        curve([
          [x, y, 1],
          [x + turn * 50, y - 50],
          [x + turn * 120, y - 40, 1],
          [x + turn * 60, y - 8],
        ]),
        flat(mix(hex, C.moss, 0.6), { line: 12 }),
      );
    // Counts down so that the grains at the tip are painted first and the lower ones overlap them.
    for (let i = 6; i >= 0; i--) {
      // The square makes the ear droop: y climbs by 21 units from i = 0 to 1 but by 11 from 5 to
      // 6, while x advances by a steady 22.
      const [x, y] = [-20 + i * 22, -10 - i * 22 + i * i];
      for (const side of [-1, 1])
        page.form(oval(x + side * 40, y - side * 10, 50, 31, -0.9 + side * 0.5), flat(hex, { line: 12 }));
    }
    page.form(oval(146, -130, 44, 31, -0.7), flat(hex, { line: 12 }));
  };

/**
 * Built once when the module loads, since neither of the sack's colours affects the outline.
 */
const sackShape = curve(
  '-70,-120! -110,-170 -60,-190 0,-166 60,-190 110,-170 70,-120! 150,-30 170,90 130,180 0,196 -130,180 -170,90 -150,-30',
);
/** A tied sack. */
export const sack =
  (hex: string = C.hemp, cord: string = C.cinnabar): Part =>
  (page) => {
    page.form(
      sackShape,
      cloth(hex, {
        line: 16,
        streak: 0.2,
        relief: [ridge(-16, 16, '-40,-110 -80,0 -90,100'), ridge(14, 18, '30,-110 60,10 60,110')],
      }),
    );
    // The cord reaches 14 units past the neck, which is 70 wide on either side at y -120, so it
    // appears to go round it.
    page.inlay(line('-84,-116 0,-98 84,-116'), 34, cord);
  };

/** A sack of grain that shows what is in it. */
export const grainSack: Part = (page) => {
  // The sack moves right and shrinks, its right edge ending near 170 * 0.92 + 24 = 180, to make
  // room for the ear in front.
  put(sack(), { x: 24, y: 16, scale: 0.92 })(page);
  put(ear(), { x: -66, y: 40, scale: 0.74 })(page);
};

export const fish =
  (hex: string = mix(C.azurite, C.bone, 0.4)): Part =>
  (page) => {
    page.form(curve('130,0! 200,-84! 196,0 200,90! 130,30!'), flat(mix(hex, C.cinnabar, 0.4), { line: 14, streak: 0.4 }));
    page.form(curve('-30,-84! 40,-140 90,-64!'), flat(mix(hex, C.cinnabar, 0.4), { line: 13, streak: 0.4 }));
    // Tail and back fin are already there, so the body covers their roots. It is kept in a
    // constant because the scales are confined to it.
    const body = curve('-200,10! -140,-66 -20,-100 90,-56 150,6 90,70 -20,106 -140,80');
    page.form(body, flat(hex, { line: 16, gloss: 0.5 }));
    page.inside(body, () => {
      page.glaze(line('-200,70 -20,96 140,50'), 70, C.bone, 0.7, 20);
      // Four columns of three scales, opening towards the head. The last column starts at x 100,
      // where the body narrows, and its upper scale is cut by the outline.
      for (let i = 0; i < 4; i++)
        for (const y of [-50, -10, 30])
          page.ink(line([-20 + i * 40, y - 20], [-4 + i * 40, y], [-20 + i * 40, y + 20]), 8, { alpha: 0.6 });
    });
    page.ink(line('-84,-66 -62,0 -84,70'), 13);
    page.form(oval(-134, -12, 20), flat(C.bone, { line: 9 }));
    fill(page, oval(-134, -12, 9), C.ink);
  };

/** A jar sealed with clay and red paper. */
export const wineJar: Part = (page) => {
  page.form(
    curve('-70,-110! 70,-110! 84,-70 150,0 150,110 90,194 -90,194 -150,110 -150,0 -84,-70'),
    stone(mix(C.rust, C.soot, 0.35), { line: 16, gloss: 0.5, speck: 0.1 }),
  );
  // The cloth hangs to y -90 and 94 units to either side, past the mouth at -110 and 70, so it
  // hides the rim.
  page.form(curve('-86,-150 -40,-192 40,-192 86,-150 94,-90! 40,-104 0,-88 -40,-104 -94,-90!'), cloth(C.cinnabar, { line: 15 }));
  page.inlay(line('-80,-112 0,-100 80,-112'), 22, C.gold);
  page.form(poly('0,0 62,62 0,124 -62,62'), flat(C.cinnabar, { line: 13, bulge: 0.2 }));
  // The hook shares its centre with the label, whose corners run from y 0 to 124; move the two
  // together.
  cloudHook(page, 0, 62, 54, C.gold, 1, 18);
};

/** The three-legged cup of the old kings. */
export const jue: Part = (page) => {
  const m = bronze.body({ line: 15, patina: 0.45, tone: 0.04 });
  // Legs and handle are painted before the cup, whose wall covers the places where they join it.
  for (const points of ['-50,50 -70,130 -96,200', '60,50 84,130 104,196', '6,60 6,140 0,204'])
    page.form(band(line(points), [42, 34, 16]), m);
  page.form(band(line('96,-40 160,-50 160,30 96,40'), 30), m);
  page.form(
    curve(
      `
        -204,-150! -120,-104 -40,-90 60,-100 150,-140 204,-176! 170,-90 110,-40! 110,40 70,90 0,100 -70,86
        -104,30 -110,-40! -160,-90
      `,
    ),
    m,
  );
  for (const x of [-20, 40]) {
    page.form(band(line([x, -90], [x, -170]), 22), m);
    page.form(oval(x, -182, 26, 18), gold.body({ line: 12 }));
  }
  page.inlay(line('-96,0 0,14 100,0'), 24, C.gold);
};

/** Flat cakes tied in a leaf. */
export const cakes: Part = (page) => {
  // The order is y, x, colour, from the bottom cake up. A cake is about 116 high but the next sits
  // 66 above it, so it covers the upper part of the one below. The constant assertion keeps the
  // colour a string and the places numbers.
  for (const [y, x, hex] of [
    [110, 0, '#d9a65a'],
    [44, 14, '#e6bb72'],
    [-22, -10, '#d9a65a'],
  ] as const) {
    page.form(
      curve([
        [x - 150, y - 16],
        [x, y - 52],
        [x + 150, y - 16],
        [x + 146, y + 34],
        [x, y + 64],
        [x - 146, y + 34],
      ]),
      flat(hex, { line: 15, speck: 0.4, streak: 0.2 }),
    );
    page.ink(line([x - 130, y + 6], [x, y + 26], [x + 130, y + 6]), 9, { alpha: 0.5 });
  }
  page.form(curve('-50,-86! 0,-70 56,-84! 70,60 60,186! 0,200 -56,186! -64,60'), flat('#6f9a52', { line: 14, streak: 0.4 }));
  page.inlay(line('-160,50 0,84 160,50'), 24, C.hemp);
  page.inlay(line('0,80 -60,20 -20,0 6,70 60,10 70,50 8,80'), 18, C.hemp);
};

/** A lacquer box of good food. */
export const foodBox: Part = (page) => {
  page.form(curve('-80,-70 -50,-130 10,-104 50,-140 100,-70'), flat('#e6c878', { line: 13, speck: 0.4 }));
  page.form(oval(-92, -66, 56, 46), flat('#a8402c', { line: 13, streak: 0.3 }));
  page.form(oval(98, -64, 50, 42), flat('#7fae5e', { line: 13, streak: 0.3 }));
  page.form(curve('-190,-50! 0,-26 190,-50! 184,30 -184,30'), lacquered(C.ink, { line: 15 }));
  page.form(curve('-184,30! 0,52 184,30! 176,130 130,170! -130,170! -176,130'), lacquered(C.cinnabar, { line: 16 }));
  // The constant assertion keeps side at -1 or 1 instead of any number when it is passed on to
  // cloudHook.
  for (const side of [-1, 1] as const) cloudHook(page, side * 70, 102, 66, C.gold, side, 20);
  page.ink(line('-168,2 0,20 168,2'), 14, { hex: C.gold, alpha: 1 });
};

/** A lacquer bowl heaped with millet, chopsticks across. */
export const bowl: Part = (page) => {
  page.form(curve('-140,-30 -100,-108 -20,-140 70,-130 134,-76 146,-24'), flat('#e6c878', { line: 14, speck: 0.5 }));
  for (const [x, y] of [
    [-70, -80],
    [-10, -110],
    [50, -94],
    [-30, -60],
    [90, -56],
    [20, -64],
  ])
    fill(page, oval(x, y, 11, 8), '#a87a30');
  page.form(band(line('20,-190 112,-20'), 20), wood(C.wood, { line: 10 }));
  page.form(band(line('76,-200 150,-26'), 20), wood(C.wood, { line: 10 }));
  // The bowl goes last because its rim hides the bottom of the heap and the lower ends of the
  // chopsticks.
  page.form(
    curve('-186,-36! 0,-16 186,-36! 170,60 110,130 70,150! 66,180! -66,180! -70,150! -110,130 -170,60'),
    lacquered(C.cinnabar, { line: 16 }),
  );
  page.ink(line('-158,24 -80,44 0,48 80,44 158,24'), 17, { hex: C.gold, alpha: 1, head: 0.6, tail: 0.6 });
};

/** Cured meat on its bone. */
export const joint: Part = (page) => {
  page.form(band(line('60,80 150,160'), 50), flat(C.bone, { line: 13 }));
  for (const [x, y] of [
    [176, 146],
    [140, 182],
  ])
    page.form(oval(x, y, 30, 28), flat(C.bone, { line: 13 }));
  // The meat covers the near end of the bone, which starts at 60,80, inside this outline.
  page.form(
    curve('-180,-60 -160,-150 -60,-190 50,-150 110,-50 116,60 80,110 10,100 -90,80 -160,30'),
    flat('#a8402c', { line: 16, streak: 0.4 }),
  );
  page.form(oval(-66, -66, 78, 84, 0.4), flat(mix(C.bone, '#d87a5a', 0.4), { line: 12 }));
  // Same centre and turn as the cut face, so the bone sits evenly in its middle.
  page.form(oval(-66, -66, 30, 32, 0.4), flat(C.bone, { line: 11 }));
};
