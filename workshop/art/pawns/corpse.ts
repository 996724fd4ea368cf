/*
 * Paints a walking corpse: bare legs and arms, a torn shroud with a hole over the ribs, and a
 * stooped head with loose hair. The body and the head are fitted separately through worn, each
 * between its own save and restore, so the measures of one do not carry over to the other. nape,
 * collar and belt come from the living body, and the head is the common parametric face with its
 * values pushed towards decay. Hair is laid both behind and in front of that face.
 */
import { C, band, cloth, curve, line, mix, oval, ramp, ridge, skin } from '../kit';
import type { Mat, Painting, Points, Relief } from '../kit';
import { TORSO, worn, type Fit, type Measures } from '../pawn';
import { belt, collar, nape } from './body';
import { head } from './face';

const flesh = C.skinDead;
const shroud = mix(C.hemp, C.moss, 0.35);
/**
 * The changes are spread last, so a caller can override the wear and the line width as well as add
 * folds.
 */
const rag = (changes: Partial<Mat> = {}) => cloth(shroud, { streak: 0.22, speck: 0.14, line: 9, ...changes });
/**
 * Odd paths become hollows and even ones swellings: three paths get 15, -13 and 15, so
 * neighbouring folds differ in light.
 */
const folds = (...points: Points[]): Relief[] => points.map((path, i) => ridge(i % 2 ? -13 : 15, 11, path));

/** The head hangs forward: a little smaller and lower than a living man's, so that his helmet still covers it. */
const STOOPED: Measures = { from: [272, 402], to: [259, 173], scale: 0.168 };

/**
 * The far leg at x 330 goes first. Nothing is mirrored, so both bare feet point right.
 */
function legs(page: Painting): void {
  for (const [x, tone] of [
    [330, -0.1],
    [190, 0],
  ]) {
    page.form(band(line([x + 6, 400], [x - 6, 460], [x, 520]), [66, 40, 30], false), skin(flesh, { line: 9, tone }));
    page.form(
      curve([
        [x - 22, 512],
        [x + 12, 506],
        [x + 44, 528],
        [x + 60, 546, 1],
        [x - 24, 548, 1],
      ]),
      skin(flesh, { line: 9, tone }),
    );
    for (const d of [22, 34, 46]) page.ink(line([x + d, 532], [x + d + 4, 545]), 4);
  }
}

/**
 * The dark hole is painted first, then five ribs 25 apart, clipped to it so that their ends vanish
 * behind the cloth.
 */
function ribs(page: Painting): void {
  const hole = curve('300,212! 336,196 372,206! 366,252 378,290! 350,318 330,346! 306,322 276,326! 286,270');
  page.form(hole, { ramp: ramp('#33262a'), bulge: 0.3, line: 8 });
  page.inside(hole, () => {
    for (let i = 0; i < 5; i++) {
      const y = i * 25;
      const rib = line([268, 226 + y], [310, 212 + y], [350, 222 + y], [386, 248 + y]);
      page.form(band(rib, [12, 15, 14, 10]), cloth(mix(C.bone, flesh, 0.35), { line: 5, speck: 0.15 }));
    }
  });
  // The ribs have painted over the inner half of the hole's line, so the edge is drawn once more.
  page.contour(hole, 7);
}

function arm(page: Painting, side: -1 | 1): void {
  const x = (offset: number) => 264 + side * offset;
  const hand = side < 0 ? 376 : 364;
  const tone = side > 0 ? -0.06 : 0.02;
  page.form(band(line([x(180), 250], [x(204), 310], [x(194), hand - 8]), [42, 34, 26], false), skin(flesh, { line: 9, tone }));
  for (const [i, spread] of [-26, -9, 8, 24].entries()) {
    // The two middle fingers are the longest: their tips lie 42 below the hand's height, those of
    // the outer two 34.
    const tip = hand + 46 - Math.abs(i - 1.5) * 8;
    page.form(
      band(line([x(194) + spread * 0.5, hand], [x(194) + spread, hand + 24], [x(194) + spread * 0.8, tip]), [15, 13, 3], false),
      skin(flesh, { line: 6, tone }),
    );
  }
  // An oval without a line covers the roots of the fingers and joins them to the arm.
  page.form(oval(x(194), hand - 2, 21, 18), skin(flesh, { line: 0, tone }));
  const edge = [
    x(76),
    126,
    x(140),
    138,
    x(190),
    190,
    x(222),
    258,
    x(226),
    312,
    x(206),
    290,
    x(196),
    330,
    x(172),
    292,
    x(150),
    318,
    x(140),
    262,
    x(108),
    214,
  ];
  // The flat list is read in pairs, so its length must stay even. Points 4 to 8 are the torn hem
  // and get sharp corners; adding a point before them means shifting this range.
  const sleeve = curve(Array.from({ length: edge.length / 2 }, (_, i) => [edge[i * 2], edge[i * 2 + 1], i > 3 && i < 9 ? 1 : 0]));
  const inner = [
    ridge(14, 11, [x(146), 170], [x(184), 240], [x(196), 300]),
    ridge(-12, 9, [x(118), 180], [x(156), 250], [x(164), 300]),
  ];
  page.form(sleeve, rag({ tone, relief: inner }));
}

/** A dead man in rags who walks again, in the measures of the living: armour and weapons fit him. */
export function corpse(page: Painting, fit: Fit): void {
  page.g.save();
  worn(page, fit, TORSO);
  legs(page);
  nape(page, shroud);
  // The far arm goes behind the trunk, while the near arm waits until after the belt. In the
  // living body both arms lie under the trunk.
  arm(page, 1);
  const trunk = curve(`206,108 146,132 114,188 134,256 152,330 142,392 116,450! 150,440 168,480! 206,452 232,492! 270,456 300,490!
    330,450 368,480! 398,442! 378,386 372,326 390,250 410,180 384,134 326,106 268,160`);
  page.form(trunk, rag({ relief: folds('180,190 196,290 180,410', '346,190 336,290 352,410', '240,400 232,470') }));
  collar(page, mix(C.earth, C.moss, 0.4), C.ash, 26);
  // The hole lies over shroud and collar, and the belt then crosses its lower part.
  ribs(page);
  belt(page, 356, 148, 382, cloth(C.rust, { streak: 0.2 }), 24);
  arm(page, -1);
  page.g.restore();

  // A second save, because the head uses the stooped measures instead of those of the torso.
  page.g.save();
  worn(page, fit, STOOPED);
  const hair = '#4a4740';
  // Long strands laid before the head, so that they hang behind the face and neck.
  page.lock([line('120,100 70,220 78,400 50,470'), line('170,80 130,240 150,380 130,490')], 40, 9, hair, {
    lo: 0.1,
    hi: 0.5,
    wave: 12,
    ragged: 0.5,
  });
  head(page, {
    skin: flesh,
    jaw: 0.9,
    long: 8,
    hollow: 1.4,
    age: 0.9,
    eye: 1.25,
    brow: 0.5,
    browTilt: -3,
    scalpAlpha: 0.2,
    dead: 'walking',
    // head calls this inside the skull outline after the features are done. The two x values are
    // the middles of the eyes, so the dark strokes sit just under them, and the last line is a
    // crack in the brow.
    marks: () => {
      for (const x of [214, 340]) page.ink(line([x - 34, 216], [x, 234], [x + 30, 216]), 15, { hex: '#3c3440', alpha: 0.55 });
      page.ink(line('352,96 330,120 348,140 326,160'), 7, { hex: '#3a2a2a' });
    },
  });
  // These locks and the next come after the head and fall over its sides and part of the face.
  page.lock([line('270,24 170,40 104,130 84,260'), line('280,30 220,60 170,110 150,250')], 30, 9, hair, {
    lo: 0.14,
    hi: 0.55,
    wave: 8,
    ragged: 0.6,
  });
  page.lock([line('300,22 380,50 412,140 430,330'), line('300,30 350,60 392,140 404,300')], 16, 8, hair, {
    lo: 0.1,
    hi: 0.45,
    wave: 10,
    ragged: 0.6,
  });
  page.g.restore();
}
