/*
 * Paints a standing man from the neck opening down to his shoes, without a head. Arms and legs are
 * written once for one side and mirrored about x 264, with side 1 painted first and slightly
 * darker as the far one. The trunk then covers the tops of trousers and sleeves, and collar and
 * belt close the figure. collar, nape and belt are exported so that other figures in the same
 * measures can wear them.
 */
import {
  C,
  readPoints,
  band,
  bronze,
  cloth,
  curve,
  leather,
  line,
  mix,
  ridge,
  skin,
  type Mat,
  type Painting,
  type Pt,
  type Relief,
} from '../kit';

/** Clothes of a bare man, in the measures of the torso. */
export interface Clothes {
  /**
   * Colour of trunk, sleeves and nape alike.
   */
  shirt: string;
  trousers: string;
  /**
   * Cloth of the collar itself; its thin edging is bone in body, whatever the trim.
   */
  trim: string;
}

/**
 * With side 1 the offset 112 gives x 376, with side -1 it gives 152.
 */
const mirrored = (side: -1 | 1, x: number) => 264 + side * x;

/**
 * Layers from the trousers down: the hemp wrapping covers the trouser ends, and the shoe covers
 * the lower edge of the wrapping.
 */
function leg(page: Painting, side: -1 | 1, trousers: string): void {
  const x = (offset: number) => mirrored(side, offset);
  const tone = side > 0 ? -0.06 : 0;
  const cloths: Relief[] = [ridge(-9, 7, [x(60), 440], [x(70), 490]), ridge(8, 7, [x(84), 430], [x(90), 500])];
  const outline: Pt[] = [
    [x(8), 380],
    [x(112), 380],
    [x(124), 440],
    [x(106), 506],
    [x(50), 508],
    [x(26), 450],
  ];
  page.form(curve(outline), cloth(trousers, { line: 9, tone, relief: cloths }));
  page.form(
    curve([
      [x(44), 478],
      [x(108), 474],
      [x(106), 520],
      [x(50), 522],
    ]),
    cloth(C.hemp, { line: 7, tone: tone - 0.04 }),
  );
  for (const y of [488, 502]) page.ink(line([x(46), y + 4], [x(78), y + 8], [x(108), y - 2]), 4, { alpha: 0.75 });
  // both feet point to the right, as the man looks
  const heel = x(78) - 36;
  // Built from the heel and not mirrored. The heels come to x 306 and 150, and in both shoes the
  // toe lies 104 further right.
  const shoe: Pt[] = [
    [heel, 514],
    [heel + 40, 506],
    [heel + 72, 514],
    [heel + 104, 532],
    [heel + 100, 548],
    [heel + 4, 548, 1],
    [heel - 6, 530],
  ];
  page.form(curve(shoe), leather(mix(C.leather, C.soot, 0.5), { line: 9, tone }));
}

/**
 * The sleeve material comes in as a function because the folds and the tone depend on the side,
 * while the cloth is the caller's choice.
 */
function arm(page: Painting, side: -1 | 1, shirt: (relief: Relief[], tone: number) => Mat): void {
  const x = (offset: number) => mirrored(side, offset);
  const tone = side > 0 ? -0.05 : 0.02;
  // The far hand hangs 11 higher than the near one, and the wrist follows it at 40 above.
  const hand: Pt = [x(193), side < 0 ? 379 : 368];
  const wrist: Pt = [x(190), hand[1] - 40];
  page.form(band(line([x(196), 290], wrist, hand), [46, 36, 34], false), skin(C.skin, { line: 8, tone }));
  // These offsets are added without mirroring, so the fingers of both hands point the same way.
  const palm = readPoints('-24,-22 16,-24 26,0 18,26 -12,28 -26,8');
  page.form(curve(palm.map(([dx, dy]) => [hand[0] + dx, hand[1] + dy])), skin(C.skin, { line: 8, tone }));
  for (const k of [-8, 4, 15]) page.ink(line([hand[0] - 4, hand[1] + k], [hand[0] + 20, hand[1] + k - 3]), 4, { alpha: 0.7 });
  // Painted after the bare forearm. The arm starts at y 290 and the sleeve hangs to about 328, so
  // the upper end of the arm stays hidden; the cuff then covers the hem.
  const sleeve: Pt[] = [
    [x(76), 126],
    [x(136), 136],
    [x(178), 178],
    [x(204), 246],
    [x(212), 316, 1],
    [x(188), 328],
    [x(160), 320, 1],
    [x(148), 268],
    [x(110), 214],
  ];
  page.form(
    curve(sleeve),
    shirt(
      [ridge(14, 11, [x(140), 168], [x(176), 240], [x(188), 316]), ridge(-12, 9, [x(120), 180], [x(160), 250], [x(168), 320])],
      tone,
    ),
  );
  page.form(band(line([x(214), 312], [x(188), 325], [x(158), 315]), 14), cloth(mix(C.hemp, C.earth, 0.5), { line: 5, tone }));
}

/** Cross-over collar, wearer's left over right. */
export function collar(page: Painting, hex: string, trim: string, width = 34): void {
  // The two bands cross on the chest, and the one painted second lies on top. Each trim line must
  // follow its own band at once, or the upper band could not cover the lower trim.
  const under = line('212,84 226,128 266,176 310,214');
  const over = line('324,82 312,128 268,180 190,256 146,330');
  page.form(band(under, [width * 0.8, width, width]), cloth(hex));
  page.ink(line('222,90 236,126 272,168'), 3.5, { hex: trim });
  page.form(band(over, [width * 0.8, width, width, width]), cloth(hex));
  page.ink(line('314,90 303,124 261,172 183,250 138,324'), 3.5, { hex: trim, head: 0.8, tail: 0.8 });
}

/** The back of a collar, seen through the neck opening; the neck of the head lies over it. */
export const nape = (page: Painting, hex: string) =>
  page.form(curve('196,122 206,74 266,58 328,74 340,122 304,152 268,162 230,152'), cloth(hex, { tone: -0.2, line: 7 }));

/**
 * The belt sags in the middle: at y 344 it runs from 344 down to 364 at x 264 and up to 342. The
 * buckle stays near x 264, so left and right have to lie on either side of it.
 */
export function belt(page: Painting, y: number, left: number, right: number, m: Mat, height = 34): void {
  page.form(band(line([left, y], [264, y + 20], [right, y - 2]), height), m);
  page.form(
    curve([
      [246, y + 4],
      [274, y + 2],
      [302, y + 10],
      [300, y + 30],
      [270, y + 36],
      [244, y + 32],
    ]),
    bronze({ line: 6 }),
  );
  page.ink(line([256, y + 18], [274, y + 14], [290, y + 22]), 4);
}

/** A lean man in undershirt and trousers. */
export function body(page: Painting, { shirt, trousers, trim }: Clothes): void {
  // The far leg comes before the near one, and both before the trunk, whose hem reaches y 448 and
  // covers the waist of the trousers at 380.
  leg(page, 1, trousers);
  leg(page, -1, trousers);
  nape(page, shirt);
  const linen = (relief: Relief[], tone = 0) => cloth(shirt, { line: 9, relief, tone });
  // The sleeves are finished before the trunk, which covers their upper ends at the shoulders.
  arm(page, 1, linen);
  arm(page, -1, linen);
  const trunk =
    readPoints(`206,108 156,128 126,172 136,250 150,320 146,372 130,430! 196,444 262,448 330,442 398,426! 380,372 376,320
    392,244 402,172 376,128 328,106 300,150 268,164 236,150`);
  const folds = [
    ridge(16, 13, '190,200 206,280 190,350'),
    ridge(-12, 10, '338,190 326,280 340,350'),
    ridge(10, 12, '282,240 274,300 288,350'),
    ridge(-9, 9, '216,376 204,440'),
    ridge(9, 9, '252,376 250,440'),
    ridge(-9, 9, '312,376 326,436'),
  ];
  page.form(curve(trunk), cloth(shirt, { line: 9, round: 80, relief: folds }));
  collar(page, trim, C.bone, 28);
  belt(page, 344, 144, 380, leather(C.leather, { line: 7 }), 30);
}
