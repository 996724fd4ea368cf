/*
 * Paints the hair of a figure, one function per style, found by key in the table at the end. Paint
 * is laid in layers, so the order of calls decides what covers what: hair that hangs behind comes
 * first, then the hair on the skull, then the knot, and last the bands and pins that hide the
 * joins. Tied styles mostly begin with drawnBack and add a bun or a cloth, while loose ones are
 * built from strands. Shapes are placed by fixed coordinates in which y grows downwards, so a knot
 * above the head has negative y.
 */
import {
  C,
  along,
  band,
  bronze,
  cloth,
  curve,
  hairRamp,
  leather,
  line,
  oval,
  wood,
  type Painting,
  type Points,
  type Pt,
  type Shape,
} from '../kit';

// Everything here is painted in the measures of the head.

const BLACK = '#2f2826';
/**
 * Turns each guide into a line and fills between them with settings shared by the loose styles.
 * Callers vary the number, the wave and the raggedness; banditMessy goes up to a wave of 12 and
 * 0.5 ragged, against the defaults of 2 and 0.2.
 */
const strands = (page: Painting, guides: Points[], n: number, hex: string, wave = 2, ragged = 0.2) =>
  page.lock(
    guides.map((guide) => line(guide)),
    n,
    9,
    hex,
    { lo: 0.12, hi: 0.52, edge: 4, shine: [0.25, 0.65], wave, ragged },
  );

/** Hair drawn back tightly from the brow to a knot at (x, y), with a few short ones escaping. */
function drawnBack(page: Painting, hex: string, x: number, y: number): void {
  // Builds a guide from the hairline to the knot through their midpoint, pushed aside by the bend.
  // With the knot at (246, 18), the first guide starts at (140, 262), has its midpoint at (193,
  // 140), and so passes through (131, 94).
  const to = (from: Pt, bendX: number, bendY: number): Shape =>
    line(from, [(from[0] + x) / 2 + bendX, (from[1] + y) / 2 + bendY], [x, y]);
  // The skull shape is the same for every style and does not move with x and y; only the guides
  // follow the knot.
  const cap = curve(`146,250! 112,196 98,120 142,46 236,10 342,32 398,104 402,176! 386,150 376,116 318,80 262,78 204,92 174,128
    168,180 160,214`);
  // Runs round the hairline from the left temple to the right. Sideways bends are negative on the
  // left and positive from x 270 on, so the hair bows outwards over the skull instead of cutting
  // straight to the knot.
  const flow = [
    to([140, 262], -62, -46),
    to([160, 214], -58, -30),
    to([170, 160], -40, -28),
    to([186, 108], -28, -18),
    to([226, 84], -10, -6),
    to([270, 76], 4, -4),
    to([320, 80], 16, -10),
    to([370, 110], 30, -14),
    to([396, 176], 46, -30),
  ];
  page.form(cap, { ramp: hairRamp(hex), bulge: 0.7, line: 11, tone: -0.1, streak: 0.1 });
  page.inside(cap, () => {
    page.lock(flow, 120, 8, hex, { lo: 0.14, hi: 0.5, edge: 0, ragged: 0.05, shine: [0.34, 0.72] });
    page.mould(cap, 0.7, { round: 90, bulge: 0.6 });
  });
  // Drawn after the work inside the cap has ended, because these wisps hang lower than its left
  // end at y 250: one reaches y 282, the other 270.
  page.lock([line('148,196 140,236 150,282'), line('172,186 160,232 158,270')], 9, 6, hex, {
    edge: 2,
    ragged: 0.5,
  });
}

/** Hair twisted into a bun that fills the outline. */
function bun(page: Painting, outline: Shape, hex: string, turns: Points[]): void {
  page.form(outline, { ramp: hairRamp(hex), bulge: 1, line: 11, tone: -0.06 });
  page.inside(outline, () => {
    page.lock(
      turns.map((turn) => line(turn)),
      46,
      8,
      hex,
      { lo: 0.1, hi: 0.5, edge: 0, shine: [0.3, 0.7] },
    );
  });
  // The strands are painted over the form and can cover the inner part of its outline, so the
  // contour is drawn again at the same width of 11. Change both widths together.
  page.mould(outline, 0.8).contour(outline, 11);
}

/**
 * The shaft sags by 4 in the middle: from (152, -40) to (346, -56) it passes through (249, -44).
 * The knob is painted at the first point, so swapping the ends moves it to the other side.
 */
const pin = (page: Painting, from: Pt, to: Pt) => {
  page.form(
    band(line(from, [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 + 4], to), [8, 13, 9]),
    bronze({ line: 6, patina: 0.2 }),
  );
  page.form(oval(from[0], from[1], 14, 12), bronze({ line: 6 }));
};
/**
 * Callers give one width for each point, which lets the ribbon swell and taper along its length.
 */
const ribbon = (page: Painting, hex: string, points: Points, widths: number[]) =>
  page.form(band(line(points), widths), cloth(hex, { line: 8 }));

const tall = curve('214,8 198,-34 206,-78 244,-100 284,-90 304,-52 298,-14 282,8');
/**
 * Shared by the buns that stand over the middle of the head. The guides may run past an outline,
 * reaching y -112 where tall stops at -100, since bun paints them inside the shape.
 */
const twist: Points[] = [
  '200,30 206,-20 190,-70',
  '226,24 250,-30 206,-96',
  '262,20 296,-30 250,-112',
  '300,20 330,-40 300,-100',
];

/**
 * The band follows the bun to cover its foot, where it meets the drawn hair. The pin comes last
 * and crosses in front, sticking out on both sides.
 */
function compactTopknot(page: Painting): void {
  drawnBack(page, BLACK, 246, 18);
  bun(page, tall, BLACK, twist);
  page.form(band(line('202,-2 248,12 296,-4'), [26, 30, 26]), cloth(C.cinnabar, { line: 8 }));
  pin(page, [152, -40], [346, -56]);
}

/**
 * A cloth takes the place of bun here, so no strands are painted for the knot. The folds start
 * near the knot at (206, 24) and spread upwards, and the loose end of the tie hangs at the left.
 */
function warriorBun(page: Painting): void {
  drawnBack(page, '#33291f', 206, 24);
  const cover = curve('152,26 134,-22 158,-66 208,-80 256,-60 272,-14 252,26! 204,40');
  const folds = [
    { at: line('206,30 190,-20 170,-60'), w: 9, h: -9 },
    { at: line('214,30 222,-20 236,-58'), w: 9, h: -9 },
  ];
  page.form(cover, cloth(C.hemp, { bulge: 1, line: 11, relief: folds }));
  page.form(band(line('150,22 204,40 256,24'), [22, 26, 22]), cloth(C.cinnabar, { line: 8 }));
  page.form(curve('152,26! 112,44 84,84 72,130! 98,118 120,84 158,48'), cloth(C.cinnabar, { line: 8 }));
}

/** A small bronze crown over the knot, held by a long pin: a man of rank. */
function officerTopknot(page: Painting): void {
  drawnBack(page, BLACK, 248, 18);
  bun(page, curve('212,14 206,-26 252,-44 298,-24 292,14'), BLACK, twist);
  const crown = curve('194,14! 182,-50 206,-96! 250,-84 300,-98! 320,-52 308,12! 250,30');
  page.form(crown, bronze({ line: 11, patina: 0.25, tone: 0.05 }));
  page.inlay(line('214,-72 250,-60 292,-74'), 11, C.gold).inlay(line('206,-8 250,6 298,-8'), 11, C.gold);
  page.form(oval(250, -30, 16, 18), cloth(C.malachite, { line: 7 }));
  pin(page, [136, -30], [366, -46]);
}

/**
 * The knot sits to the left, between x 84 and 186, so it needs turns of its own; the shared twist
 * lies between 190 and 330.
 */
function compactKnot(page: Painting): void {
  const hex = '#4a3426';
  drawnBack(page, hex, 150, 40);
  const outline = curve('112,60 76,30 84,-18 130,-36 176,-14 186,30 160,62');
  bun(page, outline, hex, ['170,60 120,50 84,10', '176,30 130,10 100,-20', '180,0 150,-20 120,-40']);
  page.form(band(line('150,66 182,44 194,8'), [20, 22, 18]), cloth(C.hemp, { line: 7 }));
}

/**
 * Both ribbon tails are painted before the bun and the band, which then hide their upper ends near
 * (214, 0).
 */
function ribbonBun(page: Painting): void {
  drawnBack(page, BLACK, 240, 18);
  ribbon(page, C.azurite, '214,0 150,10 100,60 78,130 84,190', [18, 26, 30, 26, 14]);
  ribbon(page, C.azurite, '214,4 160,40 136,90 116,150', [16, 24, 26, 12]);
  bun(page, curve('206,10 184,-30 204,-68 248,-78 292,-62 306,-24 282,12'), BLACK, twist);
  page.form(band(line('198,2 246,18 294,2'), [30, 34, 30]), cloth(C.azurite, { line: 8 }));
}

function officerHigh(page: Painting): void {
  drawnBack(page, BLACK, 246, 18);
  bun(page, curve('222,-70 208,-104 236,-126 276,-122 290,-92 276,-68'), BLACK, twist);
  const wrap = curve('196,14! 208,-76! 250,-68 290,-78! 304,12! 250,30');
  page.form(wrap, leather(C.lacquer, { line: 11 }));
  // Each inlay dips by 12 in the middle: the first goes from y -50 to -38 and back. The lowest
  // dips to y 10, still above the wrap's lower edge at 30.
  for (const y of [-50, -26, -2]) page.inlay(line([208, y], [250, y + 12], [294, y]), 10, C.gold);
}

/**
 * The tail is painted before the cap so that its roots, close to the knot at (226, 16), disappear
 * under the drawn hair. The leather band then covers the join.
 */
function looseTail(page: Painting): void {
  const tail = [
    '220,0 120,-50 30,30 20,190 50,300',
    '224,16 150,-10 80,60 72,190 90,290',
    '230,30 170,20 116,80 108,180 110,250',
  ];
  strands(page, tail, 52, BLACK, 7, 0.3);
  drawnBack(page, BLACK, 226, 16);
  page.form(band(line('196,-16 222,16 248,30'), [34, 36, 30]), leather(C.rust, { line: 8 }));
}

function banditMessy(page: Painting): void {
  const hex = '#3a2c22';
  strands(
    page,
    ['130,90 60,130 30,230 60,330', '160,90 100,180 100,270 90,340', '176,100 140,190 146,270 130,320'],
    40,
    hex,
    12,
    0.5,
  );
  strands(page, ['386,90 440,150 440,240 420,290', '380,100 410,180 406,240 412,270'], 18, hex, 10, 0.5);
  // These tufts spring from a small patch around x 250 to 300 and spread left, up and right. They
  // follow the side hair so that they fall over it, and the headband is laid across afterwards.
  strands(
    page,
    [
      '250,70 130,60 70,90 20,80',
      '250,60 150,0 100,-20 50,-50',
      '260,60 220,-20 180,-60 150,-90',
      '270,60 270,-30 260,-70 250,-110',
      '280,60 330,-20 360,-50 372,-80',
      '290,66 380,30 430,20 462,0',
      '300,76 390,80 430,100 470,110',
    ],
    110,
    hex,
    8,
    0.45,
  );
  page.form(
    band(line('104,150 180,112 270,98 350,106 402,140'), [30, 34, 36, 34, 30]),
    cloth(C.cinnabar, { line: 10, streak: 0.2 }),
  );
}

function cropped(page: Painting): void {
  const cap = curve(`142,226! 110,190 100,118 146,44 240,10 342,34 396,106 400,170! 384,140 368,106 312,84 250,84 196,100 172,140
    166,196`);
  // The last function gives the direction of each hair, pointing away from (240, 150). At (340,
  // 150) the angle is 0, to the right; at (240, 50) it is minus a quarter turn, straight up.
  page.fur(cap, { ramp: hairRamp('#3d332c'), bulge: 0.7, line: 10, round: 80 }, (x, y) => Math.atan2(y - 150, x - 240), {
    n: 700,
    len: 24,
    width: 7,
    edge: 5,
    curl: 0.3,
  });
}

function greyElder(page: Painting): void {
  const hex = '#a29b90';
  drawnBack(page, hex, 244, 14);
  strands(page, ['134,180 100,240 110,330', '160,170 140,240 142,320'], 16, hex, 8, 0.5);
  bun(page, curve('204,10 186,-20 206,-54 250,-62 290,-46 298,-14 284,10'), hex, twist);
  // A bare wooden bar, drawn directly because pin would make it bronze and add a knob.
  page.form(band(line('140,-8 250,-24 360,-40'), [10, 14, 10]), wood(C.wood, { line: 6 }));
}

/** Long hair on both sides, held by a ribbon round the brow. */
function longRibbon(page: Painting): void {
  strands(page, ['130,100 60,240 70,400 52,470', '190,90 136,230 146,380 138,480'], 60, BLACK, 6);
  strands(page, ['384,100 418,220 410,380 420,460', '404,110 452,240 446,390 462,450'], 36, BLACK, 6);
  // This layer and the next fall from a parting near x 290, one to each side, and cover the tops
  // of the side hair painted before them.
  strands(page, ['290,18 170,34 100,130 96,290', '292,40 200,66 146,150 130,290', '296,64 240,88 176,130 158,260'], 80, BLACK);
  strands(page, ['292,18 366,36 410,110 424,260', '296,40 352,70 394,130 410,250', '298,66 336,84 376,130 396,200'], 60, BLACK);
  page.form(band(line('92,160 170,116 276,100 360,110 416,148'), 26), cloth(C.bone, { line: 9 }));
  ribbon(page, C.bone, '96,158 60,200 48,270 30,320', [18, 22, 22, 10]);
}

function sweptFringe(page: Painting): void {
  const hex = '#43302a';
  strands(page, ['130,110 72,200 84,310 70,350', '180,100 136,210 144,310 134,350'], 44, hex, 6, 0.35);
  drawnBack(page, hex, 200, 20);
  // The fringe must come after drawnBack to lie over the cap. It starts at the right, near x 340,
  // and sweeps across to the left; the last strands fill the shorter right side.
  strands(
    page,
    ['330,20 230,30 140,90 120,220', '342,30 270,60 190,120 150,240', '352,40 310,90 250,140 196,176'],
    76,
    hex,
    4,
    0.3,
  );
  strands(page, ['330,22 390,50 416,120 412,236', '336,36 376,80 394,130 398,210'], 36, hex, 4, 0.35);
}

/** Braids, as the riders of the north wear them. */
function braids(page: Painting): void {
  const hex = '#3a2a20';
  const braid = (path: Shape) => {
    page.form(band(path, [44, 46, 40, 24], false), { ramp: hairRamp(hex), line: 10, bulge: 1 });
    // Marks the plaits at even steps along the path: 0.06, 0.18 and so on up to 0.90, eight in
    // all. The tie follows at 0.94, just beyond the last one.
    for (let t = 0.06; t < 0.95; t += 0.12) {
      const { x, y } = along(path, t);
      page.ink(line([x - 20, y - 10], [x, y + 8], [x + 20, y - 8]), 7);
    }
    const { x, y } = along(path, 0.94);
    page.form(oval(x, y, 20, 14), cloth(C.cinnabar, { line: 7 }));
  };
  // Both braids are painted before the parted hair, which then covers their upper ends.
  braid(line('122,190 92,270 96,360 110,450'));
  braid(line('406,190 430,270 428,350 416,420'));
  const parted = curve(
    `146,250! 104,200 94,118 142,42 240,8 344,30 402,104 412,210! 388,176 356,120 290,70! 220,108 176,160 166,220`,
  );
  page.form(parted, { ramp: hairRamp(hex), line: 11, bulge: 0.7, tone: -0.08 });
  page.inside(parted, () => {
    strands(page, ['286,20 170,50 110,130 120,240', '288,70 220,110 170,170 150,250'], 60, hex);
    strands(page, ['290,20 370,50 410,120 410,210', '292,70 350,110 388,170 404,220'], 40, hex);
  });
  page.contour(parted, 11);
}

/** A trader's cloth, tied over a low knot. */
function lowKnot(page: Painting): void {
  drawnBack(page, BLACK, 150, 90);
  const scarf = curve('108,150! 104,84 156,18 246,-8 344,14 402,88 408,132! 330,96 250,90 170,112');
  page.form(curve('128,96 66,92 44,130 66,172 118,166'), cloth(C.indigo, { line: 10 }));
  page.form(scarf, cloth(C.indigo, { line: 11, round: 80, relief: [{ at: line('120,110 220,40 330,30'), w: 10, h: -9 }] }));
  // Traces the lower edge of the scarf point by point, within 2 units, so the two must be moved
  // together. The knot of cloth was painted before the scarf for a similar reason: its open side
  // is tucked under.
  page.form(band(line('106,148 170,112 250,92 330,98 406,134'), 22), cloth(C.ochre, { line: 7 }));
}

function thinTopknot(page: Painting): void {
  drawnBack(page, '#57504a', 248, 18);
  bun(page, curve('228,8 222,-36 238,-76 262,-80 278,-44 272,8'), '#57504a', twist);
  page.form(band(line('216,0 248,12 284,0'), [18, 20, 18]), cloth(C.hemp, { line: 7 }));
}

/**
 * The keys are what longHairstyles repeats by hand. That list is typed as plain strings, so
 * renaming a key here raises no compile error there. Function names can differ from their keys, as
 * greyElder and gray_elder do.
 */
export const hairstyles = {
  compact_topknot: compactTopknot,
  warrior_bun: warriorBun,
  officer_topknot: officerTopknot,
  compact_knot: compactKnot,
  ribbon_bun: ribbonBun,
  officer_high: officerHigh,
  loose_tail: looseTail,
  bandit_messy: banditMessy,
  cropped_cap: cropped,
  gray_elder: greyElder,
  long_ribbon: longRibbon,
  swept_fringe: sweptFringe,
  braided_tail: braids,
  low_knot: lowKnot,
  thin_topknot: thinTopknot,
};
/** These reach below the chin and need the larger page. */
export const longHairstyles: readonly string[] = ['loose_tail', 'bandit_messy', 'long_ribbon', 'swept_fringe', 'braided_tail'];
