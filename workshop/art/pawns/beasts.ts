/*
 * Paints a wolf, a boar, a tiger and a bear on a Painting as stacks of overlapping shapes, so the
 * order of the calls is the order of depth. A painter builds a local fur helper on coat, lays
 * limbs with furLimb, ends them in a paw, hoof or clawed hand, and hides the seam at a shoulder or
 * haunch with patchOver. Jaws go down from back to front: lower jaw, mouth, skull, then the upper
 * teeth with the lip line over their roots. tiger stops at the neck, and tigerHead must follow it
 * with the same Cat to finish the animal. Nothing is returned, because the page holds the whole
 * result.
 */
import {
  C,
  band,
  bump,
  cloth,
  curve,
  lerp,
  line,
  mix,
  oval,
  poly,
  readPoints,
  ramp,
  ridge,
  skin,
  type Mat,
  type Painting,
  type Points,
  type Pt,
} from '../kit';

// Beasts face right, with their feet at y 440. Far legs first, then tail, trunk, near legs, head.

export const coat = (hex: string, changes: Partial<Mat> = {}): Mat => ({
  ramp: ramp(hex, mix(hex, '#2a2330', 0.68), mix(hex, C.bone, 0.55)),
  bulge: 0.9,
  speck: 0.08,
  streak: 0.1,
  ...changes,
});

/** A patch of fur without an edge, over the root of a limb. */
export const patchOver = (page: Painting, points: Points, m: Mat, dir: number, len = 32, n = 320) =>
  page.fur(curve(points), { ...m, bulge: 0.4 }, () => dir, { n, len, width: 6.5, edge: 0 });

/**
 * The line is widened into an outline by one width per point, from the root of the limb to its
 * end. Hair runs at a fixed 1.7 radians, a little past straight down (1.57) since y grows
 * downward, so it leans slightly back. The value 170 for n does not grow with the limb; a larger
 * limb is covered through len.
 */
export function furLimb(page: Painting, points: Points, widths: number[], m: Mat, len = 17): void {
  page.fur(band(line(points), widths, false), m, () => 1.7, { n: 170, len, width: 4.5, edge: 4.5 });
}

/**
 * The point given is the ankle, not the sole: the outline reaches 14 times size below it and 44
 * times size to the right. Only the offsets scale; the ink widths stay the same at any size.
 */
export function paw(page: Painting, [x, y]: Pt, m: Mat, size = 1, claws: string = C.soot): void {
  // The corner flag is passed through unscaled, as it marks a sharp point and is no distance.
  const at = (dx: number, dy: number, corner = 0): Pt => [x + dx * size, y + dy * size, corner];
  page.form(curve([at(-15, -14), at(10, -16), at(34, -4), at(44, 10, 1), at(10, 14), at(-16, 12, 1)]), { ...m, line: 8 });
  // Claws come after the body of the paw because they stick out over its front edge. At size 1.4
  // the last claw, d 33, has its tip 70 to the right and 22.4 below the ankle.
  for (const d of [10, 22, 33]) {
    page.ink(line(at(d, -6), at(d + 3, 9)), 4);
    page.form(poly(at(d + 4, 4), at(d + 17, 16), at(d + 3, 14)), cloth(claws, { line: 2.5 }));
  }
}

/**
 * A negative height turns the tooth upward, which is how lower jaws use it. The tip leans with the
 * sign too: height 28 puts it 2.24 to the right, height -26 puts it 2.08 to the left.
 */
const tooth = (page: Painting, x: number, y: number, height: number, half = 6) =>
  page.form(poly([x - half, y], [x + height * 0.08, y + height], [x + half, y]), cloth(C.bone, { line: 3.5 }));

/** A row of teeth along a jaw: x and length of each. */
const teeth = (page: Painting, y: number, row: string) => {
  // The point reader is borrowed for pairs that are not points: '492,28' means a tooth rooted at x
  // 492 that is 28 long.
  for (const [x, height] of readPoints(row)) tooth(page, x, y, height);
};

/**
 * What sets one wolf apart from another; pose and measures are fixed in the painter.
 */
interface Wolf {
  /**
   * Base colour of the coat. Shadows and lights are mixed from it, and so is the leader's darker
   * mane.
   */
  hex: string;
  /** The leader's: a thick ruff, old wounds, a torn ear. */
  leader?: boolean;
}

/**
 * Paints far legs, tail, trunk, near legs, seams, jaws, head and ruff in that order. A leader gets
 * the same wolf with another ear outline, then a mane and wounds on top.
 */
export function wolf(page: Painting, { hex, leader = false }: Wolf): void {
  // Must come before the first stroke. The lowest paw is placed at y 480 and reaches 14 below
  // that, to 494, the height named in the first point; the second point carries the common foot
  // height of 440.
  page.measure([256, 494], [256, 440], 0.92);
  const fur = (tone = 0, changes: Partial<Mat> = {}) => coat(hex, { tone, ...changes });
  // The last point of the path is read again as the place of the paw, so moving a leg moves its
  // foot with it. The path must not be empty, or paw would have no point to take apart.
  const leg = (points: Points, widths: number[], tone: number) => {
    furLimb(page, points, widths, fur(tone));
    paw(page, readPoints(points).at(-1)!, fur(tone));
  };
  // The far pair has a tone of -0.2 against 0 and 0.02 for the near pair, which keeps the four
  // legs apart where they cross.
  leg('170,262 194,340 164,398 178,468', [70, 40, 24, 22], -0.2);
  leg('346,262 372,350 376,410 386,466', [62, 38, 26, 23], -0.2);
  const tail = curve('100,186 56,214 20,282 12,352 24,404! 58,352 80,290 118,246');
  // The hair changes direction at y 260: above it the angle is 2.3, swept back from the rump,
  // below it 1.6, almost straight down towards the tip.
  page.fur(tail, fur(-0.06), (_, y) => 1.9 + (y < 260 ? 0.4 : -0.3), { n: 260, len: 34, width: 7, curl: 0.5 });
  const trunk = curve('352,130 286,118 214,148 140,150 92,180 80,236 106,276 164,276 226,268 290,316 352,316 394,250 396,180');
  // The positive bumps swell the shoulder and the haunch; the negative ridge sinks the flank
  // between them.
  const muscles = [bump(24, 300, 210, 50, 60), bump(22, 130, 220, 44, 50), ridge(-12, 14, '220,160 232,220 216,280')];
  // Hair lies back towards the tail along the spine and hangs more steeply on the belly: the angle
  // is about 2.64 at y 200 and 2.24 at y 300.
  page.fur(trunk, fur(0.02, { round: 70, relief: muscles }), (_, y) => Math.PI - 0.5 - (y - 200) * 0.004, {
    n: 1700,
    len: 32,
    width: 6.5,
  });
  // The near legs cover the trunk, and their upper ends would show as hard edges on it. The two
  // patches of edgeless fur below blend them in, so they have to come after both.
  leg('116,250 132,322 88,390 98,474', [84, 54, 27, 24], 0);
  leg('306,270 318,350 310,410 314,480', [66, 44, 29, 26], 0.02);
  patchOver(page, '270,180 318,186 346,240 336,314 292,318 266,270', fur(0.03), 1.9);
  patchOver(page, '92,190 136,176 172,214 174,268 130,292 82,266', fur(0.04), 2);

  // The far ear goes down before the skull, which then covers its root.
  page.form(curve('392,100 402,40! 438,74 442,116'), fur(-0.16, { line: 9 }));
  page.form(curve('386,190 430,214 474,246 492,262! 474,276 420,268 380,244'), fur(-0.1, { line: 9 }));
  page.form(curve('390,190 440,198 498,202 484,250! 430,232 394,218'), skin('#7a2b2a', { line: 0, bulge: 0.3 }));
  // Lower teeth have their own y because this jaw slopes, while a row made by teeth shares one
  // height. Their negative lengths make them point up.
  for (const [x, y, height] of [
    [478, 254, -26],
    [460, 244, -15],
    [444, 238, -14],
  ])
    tooth(page, x, y, height);
  const head = curve(
    `326,150 344,98 388,80 424,100 450,128 498,146 516,164 510,184 490,206! 444,202 404,214 372,244 326,240 308,190`,
  );
  const bones = [bump(10, 408, 120, 20, 14), ridge(8, 10, '430,130 474,152 506,162'), bump(-10, 424, 144, 14, 9)];
  // The angle depends on x: past 420, on the muzzle, the hair lies nearly flat at about 2.84,
  // while on the back of the head it falls more steeply at about 2.24.
  page.fur(head, fur(0.06, { round: 40, relief: bones }), (x) => Math.PI - (x > 420 ? 0.3 : 0.9), {
    n: 460,
    len: 16,
    width: 4.5,
    vary: 0.35,
  });
  // Upper teeth hang from y 200 over the finished head. The lip line drawn next runs through the
  // same height and hides their flat roots.
  teeth(page, 200, '492,28 472,14 455,16 438,12');
  page.ink(line('498,204 460,199 420,206 388,220'), 8);
  page.form(curve('496,144 518,154 516,174 500,168'), { ramp: ramp(C.ink), bulge: 0.8, line: 5 });
  page.ink(line('396,130 418,134 442,150'), 11);
  page.form(curve('402,142! 420,139 438,152! 418,158'), {
    ramp: ramp(C.gold, C.ochre, '#ffe9a8'),
    tone: 0.1,
    bulge: 0.2,
    line: 4,
  });
  page.form(oval(422, 148, 4.5), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  // Creases of the snarl. Their upper ends drop by 0.3 for each unit to the right (152, 155.3,
  // 158.6) to follow the slope of the muzzle.
  for (const d of [0, 11, 22]) page.ink(line([454 + d, 152 + d * 0.3], [468 + d, 166], [463 + d, 180]), 3.5, { alpha: 0.6 });
  // The leader's outline has an extra dip to 342,62 between two tips, which makes the tear.
  const ear: Points = leader ? '334,118 322,40! 342,62! 350,44! 370,70 388,102' : '334,118 322,34! 366,62 388,102';
  page.form(curve(ear), fur(0, { line: 9 }));
  page.form(curve('346,106 338,66! 360,78 371,100'), skin(mix(C.skinDark, C.plum, 0.4), { line: 0, tone: -0.1 }));
  // Edgeless fur over the back of the head and the front of the trunk, so that the join between
  // the two is lost.
  const ruff = curve('292,140 328,118 344,170 370,230 358,284 312,262 280,200');
  page.fur(ruff, fur(0.05), (_, y) => 2.3 - (y - 200) * 0.003, { n: 420, len: 40, width: 7, edge: 0 });
  // Everything after this point belongs to the leader alone.
  if (!leader) return;
  const mane = curve('372,100 300,92 214,128 240,176 300,200 340,300 376,300 384,220');
  page.fur(mane, coat(mix(hex, C.ink, 0.45), { bulge: 0.5 }), (_, y) => 2.5 - (y - 200) * 0.003, {
    n: 620,
    len: 52,
    width: 8,
    edge: 0,
  });
  // Two strokes on one path: a wide dark one, then a narrow pale one inside it. In the other order
  // the dark stroke would bury the pale one.
  for (const wound of [line('414,104 438,128 452,166'), line('452,112 466,140 470,172')])
    page.ink(wound, 9, { hex: '#7a3a30', head: 0.3 }).ink(wound, 4, { hex: '#e8b8a0', head: 0.3 });
}

/**
 * The point lies 16 above the lowest part of the sole, so a leg that ends at y 424 stands exactly
 * on 440.
 */
function hoof(page: Painting, [x, y]: Pt): void {
  page.form(
    curve([
      [x - 16, y - 12, 1],
      [x + 16, y - 12, 1],
      [x + 26, y + 14, 1],
      [x + 4, y + 16],
      [x - 18, y + 14, 1],
    ]),
    cloth(C.soot, { line: 8 }),
  );
  page.ink(line([x + 6, y - 8], [x + 8, y + 14]), 4);
}

/**
 * Works like the wolf but with hooves, and with the crest of bristles laid in two passes, one
 * behind the trunk and one over it.
 */
export function boar(page: Painting): void {
  const hex = '#5f4a3a';
  const bristle = (tone = 0, changes: Partial<Mat> = {}) => coat(hex, { tone, ...changes });
  const leg = (points: Points, widths: number[], tone: number) => {
    furLimb(page, points, widths, bristle(tone));
    hoof(page, readPoints(points).at(-1)!);
  };
  leg('170,300 184,370 176,424', [62, 38, 28], -0.2);
  leg('370,300 384,370 380,424', [60, 36, 28], -0.2);
  page.lock([line('64,240 34,268 40,320'), line('70,246 46,280 54,330')], 10, 7, '#4a3426');
  // Height of the back at x, as an arc of a sine. It is 190 at x 60 and rises to its peak of 94
  // near x 309, close to the top of the trunk outline at 310,96. If that outline is moved, this
  // curve must move with it or the bristles leave the skin.
  const back = (x: number) => 190 - 96 * Math.sin(((x - 60) / 380) * 2.4);
  const spikes = Array.from({ length: 34 }, (_, i) => 96 + i * 9);
  // First pass, x from 96 to 393 in steps of 9. The roots lie 34 below the back line, so the trunk
  // painted next covers them and only the tips stand out above it.
  for (const x of spikes)
    page.strand(line([x, back(x) + 34], [x - 8, back(x) - 8], [x - 26, back(x) - 44 - page.rnd() * 16]), 17, C.ink);
  const trunk = curve('58,262 84,196 150,146 230,112 310,96 376,122 412,190 408,280 350,344 240,362 130,348 74,312');
  const muscles = [bump(26, 330, 220, 54, 70), bump(24, 120, 260, 48, 54), ridge(-10, 14, '236,170 228,260 250,340')];
  page.fur(trunk, bristle(0.02, { round: 90, relief: muscles }), (_, y) => Math.PI - 0.7 + (y - 240) * 0.003, {
    n: 1900,
    len: 30,
    width: 6,
  });
  // Second pass: thinner strands in two browns whose roots lie on the trunk itself, which ties the
  // dark crest to the coat. Each strand draws its length first and its colour second.
  for (const x of spikes)
    page.strand(
      line([x + 2, back(x) + 44], [x - 4, back(x)], [x - 20, back(x) - 34 - page.rnd() * 16]),
      8,
      page.rnd() < 0.5 ? '#7d6248' : '#3f3028',
    );
  leg('120,300 104,366 116,426', [84, 48, 31], 0);
  leg('322,320 330,376 324,428', [72, 46, 31], 0.02);
  patchOver(page, '86,220 140,214 170,270 150,330 94,330 70,280', bristle(0.03), 1.9);
  patchOver(page, '290,200 346,196 372,260 360,336 304,344 276,270', bristle(0.03), 1.9);

  const head = curve('340,150 386,126 430,158 462,216 500,268 506,296 490,318 440,320 392,326 350,300 328,226');
  const bones = [bump(12, 410, 180, 24, 18), ridge(9, 12, '430,180 466,236 496,280'), bump(-10, 424, 214, 14, 10)];
  page.fur(head, bristle(0.05, { round: 44, relief: bones }), () => Math.PI - 0.7, { n: 520, len: 18, width: 5 });
  page.form(oval(498, 290, 15, 28, -0.35), skin(mix(C.skinDark, C.plum, 0.35), { line: 8 }));
  for (const y of [282, 300]) page.form(oval(500, y, 4.5, 6), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  page.ink(line('486,322 440,322 400,312'), 8);
  // The tusks come after the lip line, as they rise from the mouth over the muzzle. The second is
  // smaller and slightly darker and reads as the one further back.
  page.form(curve('436,318! 450,330 474,316 482,276 476,240! 462,270 452,298'), cloth(C.bone, { line: 7 }));
  page.form(curve('412,314! 424,322 440,308 444,284! 430,296'), cloth(C.bone, { line: 6, tone: -0.08 }));
  page.ink(line('402,192 424,196 444,212'), 10);
  page.form(oval(426, 207, 8, 7), { ramp: ramp(C.cinnabar), line: 4, tone: 0.1 });
  page.form(curve('348,166 326,96! 372,112 398,150'), bristle(-0.02, { line: 9 }));
  page.form(curve('356,152 342,112! 368,122 382,146'), skin(mix(C.skinDark, C.plum, 0.4), { line: 0, tone: -0.1 }));
}

/**
 * Draws tapering strokes in list order without any clipping. Callers keep them on the body, either
 * by their coordinates or by wrapping the call in page.inside.
 */
export const stripes = (page: Painting, hex: string, list: Points[], width = 15) => {
  for (const points of list) page.ink(line(points), width, { hex, head: 0.25, tail: 0.1, rough: 0.5 });
};

/**
 * Shared by tiger and tigerHead; both need the same values or the head will not match the trunk.
 */
export interface Cat {
  hex: string;
  belly: string;
  stripe: string;
}

/** A great cat, walking. */
export function tiger(page: Painting, { hex, belly, stripe }: Cat): void {
  // The ramp replaces the one from coat with warmer shadows and yellower lights. The changes are
  // spread last, so a caller can still override it. tigerHead repeats this recipe, and the two
  // must stay alike.
  const fur = (tone = 0, changes: Partial<Mat> = {}) =>
    coat(hex, { tone, ramp: ramp(hex, mix(hex, '#4a2018', 0.65), mix(hex, '#ffe6a8', 0.5)), ...changes });
  // Needs at least three points: the second is taken as the knee and the last as the foot.
  const leg = (points: Points, widths: number[], tone: number) => {
    furLimb(page, points, widths, fur(tone), 13);
    const [, knee, ...rest] = readPoints(points);
    const foot = rest.at(-1)!;
    // One ring at share t of the way from knee to foot, with its middle sagging. For the near
    // foreleg, knee 328,350 and foot 322,426, t 0.5 gives y 388 and the points 304,382, 324,390
    // and 344,384.
    const ringAt = (t: number): Pt[] => [-6, 2, -4].map((dip, i) => [knee[0] - 24 + i * 20, lerp(knee[1], foot[1], t) + dip]);
    stripes(page, stripe, [0.3, 0.5, 0.7].map(ringAt), 10);
    paw(page, foot, fur(tone), 1.12);
  };
  leg('160,270 186,340 168,380 180,424', [74, 46, 34, 32], -0.2);
  leg('352,270 388,340 392,424', [64, 44, 34], -0.2);
  const tailPath = line('84,220 36,250 22,320 52,372 34,412');
  page.fur(band(tailPath, [34, 30, 28, 28, 18], false), fur(-0.04), () => 1.9, { n: 200, len: 14, width: 5 });
  stripes(
    page,
    stripe,
    ['52,224 60,240 66,254', '22,262 36,272 50,276', '8,306 22,312 36,310', '26,344 36,340 50,336', '36,378 48,384 62,382'],
    12,
  );
  const trunk = curve('74,232 96,176 160,150 240,156 310,132 372,144 404,200 396,280 340,322 250,308 170,312 100,296');
  const muscles = [bump(24, 326, 214, 50, 60), bump(24, 126, 230, 46, 54), ridge(-10, 14, '220,170 232,230 214,300')];
  page.fur(trunk, fur(0.02, { round: 76, relief: muscles }), () => Math.PI - 0.15, { n: 1700, len: 18, width: 5.5 });
  // Clipping to the trunk lets the pale belly and the stripes run up to the outline without
  // spilling over it.
  page.inside(trunk, () => {
    page.glaze(line('90,312 230,324 360,334'), 40, belly, 0.6, 26);
    stripes(
      page,
      stripe,
      [
        '128,146 118,196 132,250',
        '164,142 158,190 172,256',
        '200,146 198,200 210,260',
        '238,146 236,196 244,262',
        '272,140 272,186 282,246',
        '306,126 302,166 312,216',
      ],
      19,
    );
    stripes(page, stripe, ['146,300 150,270 142,236', '226,312 222,286 228,252', '264,316 260,290 264,262'], 11);
  });
  leg('118,262 130,330 98,376 108,424', [88, 58, 38, 34], 0);
  leg('320,280 328,350 322,426', [76, 50, 38], 0.02);
  // Hair length 18 repeats that of the trunk; the default of 32 would stand out as a shaggy patch
  // on a short coat.
  patchOver(page, '84,206 134,196 168,236 162,300 112,310 78,270', fur(0.03), 1.9, 18, 420);
  patchOver(page, '286,190 340,186 366,240 352,318 302,322 276,260', fur(0.03), 1.9, 18, 420);
  // The patches have just covered the stripes on shoulder and haunch, so these are laid again on
  // top.
  stripes(
    page,
    stripe,
    [
      '94,214 110,238 136,246',
      '86,244 106,268 138,276',
      '92,278 112,298 140,302',
      '292,200 312,222 344,224',
      '286,232 308,254 344,254',
      '292,266 312,286 344,284',
    ],
    14,
  );
}

/** The cat's head: broad cheeks, short muzzle, jaws open. Its middle lies at (410, 170). */
export function tigerHead(page: Painting, { hex, belly, stripe }: Cat, eyeHex: string = C.gold): void {
  const fur = (tone = 0, changes: Partial<Mat> = {}) =>
    coat(hex, { tone, ramp: ramp(hex, mix(hex, '#4a2018', 0.65), mix(hex, '#ffe6a8', 0.5)), ...changes });
  // Called twice: the far ear before the skull, which hides its root, and the near ear as the last
  // step, over the skull.
  const ear = (x: number, y: number, tone: number) => {
    page.form(oval(x, y, 20, 21, -0.4), fur(tone, { line: 9 }));
    page.form(oval(x + 3, y + 4, 10, 11), cloth(C.soot, { line: 0 }));
  };
  ear(432, 106, -0.14);
  const ruff = curve('352,168 392,180 414,222 404,268 372,288 340,262 330,210');
  // The hair radiates from 420,190, the middle of the face. At 340,190 the angle is pi, straight
  // back, and below that point it turns downward.
  page.fur(ruff, coat(mix(hex, belly, 0.55), { bulge: 0.6 }), (x, y) => Math.atan2(y - 190, x - 420), {
    n: 380,
    len: 36,
    width: 8,
  });
  page.form(curve('392,222 440,234 486,232 496,254! 466,278 420,274 390,252'), coat(belly, { line: 9, tone: -0.05 }));
  page.form(curve('400,206 450,210 496,204 490,246! 446,252 404,238'), skin('#7a2b2a', { line: 0, bulge: 0.3 }));
  const skull = curve(
    '338,190 350,142 384,112 424,104 454,122 474,146 502,160 510,180 502,206 478,214! 436,210 404,224 372,238 342,226',
  );
  const bones = [
    bump(12, 420, 132, 26, 12),
    bump(10, 482, 184, 22, 18),
    bump(-11, 440, 158, 16, 9),
    ridge(7, 9, '440,136 470,158 500,172'),
  ];
  page.fur(skull, fur(0.04, { round: 40, relief: bones }), () => Math.PI - 0.5, { n: 460, len: 13, width: 4.5, vary: 0.35 });
  // The pale patches go under the stripes, and the clip keeps both off the open jaws.
  page.inside(skull, () => {
    page.glaze(oval(482, 200, 30, 18), 0, belly, 0.9, 8).glaze(oval(442, 136, 16, 6), 0, belly, 0.7, 5);
    const lines = ['386,112 404,124 412,140', '410,104 424,116 428,130', '436,108 440,118 440,128', '346,158 374,160 396,170'];
    stripes(page, stripe, [...lines, '340,188 372,188 398,192', '352,218 378,210 402,208'], 12);
  });
  teeth(page, 208, '492,34 470,14 454,14 430,26');
  teeth(page, 252, '482,-28 462,-12 446,-12');
  page.ink(line('498,208 454,208 414,216 392,236'), 8);
  page.form(curve('490,156 512,160 510,182 494,178'), skin(mix(C.plum, C.soot, 0.4), { line: 6 }));
  page.ink(line('408,138 434,144 462,164'), 13);
  page.form(curve('420,158! 438,154 456,167! 436,172'), { ramp: ramp(eyeHex, C.ochre, '#ffe9a8'), tone: 0.12, line: 4 });
  page.form(oval(441, 162, 4), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  for (const y of [188, 196, 204]) page.ink(line([484, y], [454, y + 4], [428, y - 4]), 2.5, { hex: C.bone, alpha: 0.8 });
  ear(368, 106, 0);
}

/** A hand or forepaw with long claws; `turn` is where the fingers point. */
export function clawedHand(page: Painting, [x, y]: Pt, turn: number, m: Mat, claws: string, size = 1): void {
  // Polar coordinates around the given point: r is scaled by size, and d is an angle added to
  // turn. As y grows downward, a positive d goes clockwise.
  const point = (r: number, d: number): Pt => [x + Math.cos(turn + d) * r * size, y + Math.sin(turn + d) * r * size];
  // The claw is painted before its finger. It starts at 38 while the finger reaches 46, so the
  // fingertip covers the root of the claw.
  for (const d of [-0.75, -0.28, 0.2, 0.68]) {
    page.form(
      band(line(point(38, d * 0.95), point(54, d * 0.8), point(78, d * 0.45)), [14 * size, 10 * size, 2], false),
      cloth(claws, { line: 5 }),
    );
    page.form(band(line(point(6, d), point(28, d), point(46, d * 0.92)), [24 * size, 26 * size, 18 * size], false), {
      ...m,
      line: 8,
    });
  }
  // the back of the hand has no edge, so that it grows out of the arm
  const back = curve([point(20, Math.PI), point(26, -1.7), point(28, -0.8), point(26, 0), point(28, 0.8), point(26, 1.7)]);
  // A material without a tone counts as 0 here; the back of the hand is then 0.07 darker than the
  // fingers.
  page.form(back, { ...m, line: 0, bulge: 0.1, rim: 0, tone: (m.tone ?? 0) - 0.07 });
  for (const d of [-0.5, -0.04, 0.44]) page.ink(line(point(14, d), point(30, d)), 4.5, { alpha: 0.8 });
}

/** A bear on its hind legs. */
export function bear(page: Painting): void {
  const hex = '#4f3a2e';
  const fur = (tone = 0, changes: Partial<Mat> = {}) => coat(hex, { tone, ...changes });
  furLimb(page, '324,330 356,380 344,420', [112, 86, 60], fur(-0.18));
  paw(page, [344, 424], fur(-0.18), 1.4, C.bone);
  // The raised far arm and its hand come before the trunk, which covers the shoulder.
  furLimb(page, '350,200 430,204 470,150', [96, 70, 54], fur(-0.16), 24);
  clawedHand(page, [474, 132], -1.2, fur(-0.14), C.bone, 0.95);
  // The hair on this trunk hangs straight down at x 260 and leans towards the middle on both
  // sides: about 1.37 at x 160 and 1.77 at x 360.
  const trunk = curve('206,110 290,100 360,150 392,250 380,350 300,396 200,392 138,330 132,220 156,150');
  page.fur(
    trunk,
    fur(0.02, { round: 100, relief: [bump(26, 270, 290, 80, 70), bump(20, 200, 180, 50, 50)] }),
    (x) => 1.57 + (x - 260) * 0.002,
    { n: 2000, len: 32, width: 7 },
  );
  page.glaze(oval(290, 290, 66, 84), 0, mix(hex, C.ochre, 0.45), 0.4, 26);
  furLimb(page, '190,340 176,384 182,420', [124, 96, 66], fur(0));
  paw(page, [184, 426], fur(0), 1.5, C.bone);
  // The pale crescent on the chest is fur with no edge, so its hairs mingle with the coat around
  // it.
  const moon = curve('214,196! 262,222 326,196! 300,238 262,250 226,234');
  page.fur(moon, coat(C.silk, { bulge: 0.3 }), () => 1.6, { n: 140, len: 18, width: 5, edge: 0 });

  // Both ears come before the skull, which covers their lower halves.
  for (const [x, y, tone] of [
    [338, 40, -0.12],
    [232, 44, 0],
  ]) {
    page.form(oval(x, y, 24, 24), fur(tone, { line: 9 }));
    page.form(oval(x + 2, y + 4, 12, 12), cloth(C.soot, { line: 0 }));
  }
  page.form(curve('280,146 330,156 388,152 396,176! 366,200 310,196 276,176'), fur(-0.06, { line: 9 }));
  page.form(curve('290,130 340,136 396,128 388,168! 340,176 294,160'), skin('#7a2b2a', { line: 0, bulge: 0.3 }));
  const skull = curve('214,110 224,56 276,28 330,40 356,74 396,92 410,112 396,136! 340,134 300,150 268,190 226,170');
  page.fur(
    skull,
    fur(0.06, { round: 46, relief: [bump(10, 320, 68, 20, 14), ridge(8, 12, '340,84 376,98 400,108')] }),
    () => Math.PI - 0.6,
    { n: 520, len: 18, width: 5 },
  );
  page.glaze(oval(376, 112, 34, 18), 0, mix(hex, C.ochre, 0.6), 0.6, 8);
  teeth(page, 132, '390,30 368,14 350,14 326,22');
  teeth(page, 176, '380,-24 360,-12 342,-12');
  page.ink(line('398,134 352,132 308,144 288,164'), 8);
  page.form(curve('388,84 414,92 412,112 394,108'), { ramp: ramp(C.ink), bulge: 0.8, line: 6 });
  page.ink(line('316,78 336,80 352,92'), 10);
  page.form(oval(336, 90, 8, 7), { ramp: ramp(C.gold), tone: 0.1, line: 4 });
  page.form(oval(338, 90, 3.5), { ramp: ramp(C.ink), bulge: 0, line: 0 });

  // The near arm is the last limb, so that it passes in front of the trunk; the patch then softens
  // its shoulder and the hand closes its end.
  furLimb(page, '190,178 134,258 190,312', [108, 84, 62], fur(0.05), 26);
  patchOver(page, '156,140 210,136 236,180 204,226 150,230 136,180', fur(0.05), 2, 32, 420);
  clawedHand(page, [202, 322], 0.7, fur(0.05), C.bone, 0.95);
}
